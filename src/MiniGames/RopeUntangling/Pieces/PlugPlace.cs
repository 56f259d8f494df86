using static SnarvelMiniGame.GameConfig;

namespace SnarvelMiniGame;

/// <summary>Where a plug can sit. Ropes of its colour come free nowhere else.</summary>
public sealed class PlugPlace : Component, IClickable
{
    [Authored] Transform? _pluggedPlace, _unplugPlace;

    [Runtime] public int colorID, ID;
    MeshRenderer? renderer;

    /// <summary>Where a plug sits, and where it waits when it was lifted.</summary>
    public Transform pluggedPlace => _pluggedPlace!;
    public Transform unplugPlace => _unplugPlace!;

    /// <summary>The plug that belongs here, plugged in or lifted.</summary>
    public RopePlugger? curRopePlugger { get; set; }

    public void Init(int ID, int colorID)
    {
        (this.ID, this.colorID) = (ID, colorID);
        UpdateMaterialColor(colorID);
    }

    public void UpdateMaterialColor(int colorID)
    {
        if (renderer == null) renderer = Get<MeshRenderer>();
        if (renderer == null) return;
        PropertyBlock paint = new();
        paint.SetColor("_Color", RopeManager.ColorOf(colorID));
        renderer.SetProperties(paint);
    }

    public void SetPlugged() => Log.Info("SetPlugged");
    public void SetUnPlugged() => Log.Info("SetUnPlugged");

    public void OnClicked()
    {
        if (SnarvelGame.instance is { Alive: true } game) game.OnPlugSlotClicked(this);
    }
}
