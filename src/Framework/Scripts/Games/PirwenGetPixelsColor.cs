using System.Collections;
using Ostra.Base;
using Scripting;

namespace Pirwen;

/// <summary>Counts for a game of scripts how much of its camera's picture has one certain grey.</summary>
public class PirwenGetPixelsColor : Component
{
    const uint Grey = 0x676767, WithoutAlpha = 0xffffff;

    [Runtime] public Rect rect;
    [Runtime] public LuaFunction? luaFunc;
    [Runtime] public RenderTexture? rtCache;
    [Runtime] public Camera? gameCamera;
    [Runtime] public float[] luaArgs = [];
    [Runtime] public bool isGetPixels;

    protected override void OnCreated() => gameCamera = Get<Camera>();

    /// <param name="tb">Told after this frame how many pixels are grey, and how many there are.</param>
    public void CheckPixels(bool isGet, float[] args, LuaFunction tb)
    {
        (isGetPixels, luaArgs, luaFunc) = (isGet, args, tb);
        StartRoutine(StartCheckCoroun());
    }

    IEnumerator StartCheckCoroun()
    {
        yield return Wait.EndOfFrame;
        if (!isGetPixels || !gameCamera) yield break;
        (int width, int height) = (Screen.Width, Screen.Height);
        rect = new(0, 0, width, height);
        if (luaArgs is [float left, float right, float upper, float lower, ..])
            Log.Info($"lx:{left * width}  rx:{right * width}  uy:{upper * height}  dy:{lower * height}  " +
                $"aw:{(right - left) * width}  ah:{(lower - upper) * height}");

        int grey = 0;
        RenderTexture? target = gameCamera.Target;
        Texture? picture = null;
        gameCamera.Target = rtCache = RenderTexture.Rent(width, height);
        try
        {
            gameCamera.Draw();
            picture = rtCache.Read();
            foreach (uint pixel in picture.Pixels)
                if ((pixel & WithoutAlpha) == Grey) grey++;
            Keep(picture);
        }
        finally
        {
            gameCamera.Target = target;
            rtCache.Release();
            rtCache = null;
            DestroyNow(picture);
        }
        luaFunc?.Invoke(grey, width * height);
    }

    /// <summary>For whoever wants to see what was counted; a full disk doesn't keep the answer back.</summary>
    void Keep(Texture picture)
    {
        try { WholeFile.Write(ContentFolders.Current.Persistent + "/111.png", picture.ToPng()); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { Log.Exception(e, this); }
    }
}
