namespace ryxTessolin.Scripts.Level;

using ryxTessolin.RovoveRidor02.Scripts.Activity;

/// <summary>
/// Something has to be wiped away: by one eraser, or by brushes that share a mask. At the end the main item turns back upright.
/// </summary>
public class DrawLevelBehavior0 : LevelBehavior
{
    /// <summary>The eraser.</summary>
    public DrawMask? drawMask;
    /// <summary>The brushes. Their objects are saved inactive.</summary>
    public DrawMask2[]? drawMask2;
    public Transform? MainItem;
    /// <summary>How much the brushes have to wipe away, from 0 to 1.</summary>
    public float Limit = 0.9f;
    /// <summary>Strokes since they were last drawn, and each brush's latest one.</summary>
    [Runtime] public int DrawCount;
    [Runtime] public dV2[] DV2 = [];
    /// <summary>How many texels were wiped.</summary>
    [Runtime] public int DrawPixel;
    [Runtime] public bool rotateBack;
    [Runtime] public Vector3 initEular;
    [Runtime] public float timer;

    readonly List<dV2> strokes = []; // since they were last drawn
    Vector2?[] drawn = []; // where each brush was last

    DragToRotation? Wheel => Transform.Find("Bg") is { Alive: true } ground ? ground.Get<DragToRotation>() : null;

    protected override void OnStart()
    {
        base.OnStart();
        if (drawMask is { Alive: true }) drawMask.WinBack = Win;
        if (drawMask2 is null) return;
        (DV2, drawn) = (new dV2[drawMask2.Length], new Vector2?[drawMask2.Length]);
        for (int i = 0; i < drawMask2.Length; i++)
        {
            (drawMask2[i].index, drawMask2[i].DrawBack) = (i, DrawBack);
            drawMask2[i].SceneObject.Active = true;
            if (drawMask2[i].Get<DragBehavior>() is { Alive: true } hand) hand.OnMouseDragCallBack = drawMask2[i].Report;
        }
        if (Wheel is { Alive: true } wheel) wheel.Turned = () => Array.ForEach(drawMask2, static brush => brush.Report());
    }

    public void DrawBack(dV2 stroke)
    {
        if (drawMask2?[0].maskTexture is not { Alive: true } mask) return;
        DV2[stroke.index] = stroke;
        strokes.Add(stroke);
        if (++DrawCount < DV2.Length) return;
        DrawCount = 0;
        foreach ((int i, int minX, int maxX, int minY, int maxY, float radius) in strokes)
        {
            Vector2 at = new((minX + maxX) / 2, (minY + maxY) / 2);
            if (maxX < minX || maxY < minY) drawn[i] = null; // outside
            else
            {
                DrawPixel += Wiping.Wipe(mask, drawn[i] ?? at, at, new Vector2(maxX - minX, maxY - minY) / 2, radius);
                drawn[i] = at;
            }
        }
        strokes.Clear();
        if (Check(mask, drawMask2[0].clear)) Win();
    }

    /// <summary>Whether enough is gone. The rest then goes, too.</summary>
    /// <param name="count">The texels that were clear from the start.</param>
    public bool Check(Texture texture, int count)
    {
        if (DrawPixel < Limit * (texture.Width * texture.Height - count)) return false;
        texture.Edit().Clear();
        return true;
    }

    public new void Win()
    {
        if (drawMask is { Alive: true }) drawMask.WinBack = null;
        foreach (DrawMask2 brush in drawMask2 ?? [])
            if (brush) (brush.DrawBack, brush.Enabled) = (null, false);
        if (MainItem is not { Alive: true } item)
        {
            LevelBehavior.Win();
            return;
        }
        Decide();
        if (Wheel is { Alive: true } wheel) wheel.speed = 0;
        (initEular, rotateBack) = (item.LocalAngles, true);
    }

    protected override void OnUpdate()
    {
        if (!rotateBack || MainItem is not { Alive: true } item) return;
        timer += 2 * Clock.Delta;
        item.LocalAngles = initEular * (1 - MathF.Min(timer, 1));
        if (timer < 1) return;
        (timer, rotateBack) = (0, false);
        LevelBehavior.Win();
    }
}
