namespace DovrikEnter;

/// <summary>A plate that starts a trap when the hero steps on it, and ends it when the last part of him has left.</summary>
public class TrapButton : Component, ITriggerBegin, ITriggerEnd
{
    public ITrap? trapProxy;

    [Runtime] public Animator? animator;
    [Runtime] public bool Stay;
    [Runtime] public List<SceneObject> partList = [];

    protected override void OnCreated() => animator = Get<Animator>();

    public void OnTriggerBegin(Collider other)
    {
        if (!other.SceneObject.IsOn(Sides.Hero)) return;
        if (!partList.Contains(other.SceneObject)) partList.Add(other.SceneObject);
        if (!Stay) Press(true);
    }

    public void OnTriggerEnd(Collider other)
    {
        if (!partList.Remove(other.SceneObject) || partList.Count > 0) return;
        Press(false);
    }

    void Press(bool down)
    {
        Stay = down;
        if (animator is { Alive: true } moves) moves.SetTrigger(down ? "Down" : "Up");
        if (trapProxy is not { Alive: true } trap) Log.Error("trapProxy is null!");
        else if (down) trap.TrapStart();
        else trap.TrapEnd();
    }
}
