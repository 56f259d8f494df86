namespace Olmeth;

/// <summary>Gives several toggles the same handlers, those that it has when it is created, and each its number.</summary>
public class MorvaneSelectBar : BaseBehaviour, IMorvaneSelectBar
{
    public List<MorvaneToggle> toggles = [];
    public bool canSwitchOff;

    public event OnToggleClickEventHandler? OnClickEvent;
    public event OnToggleClickWhileIsOnEventHandler? OnClickWhileIsOnEvent;

    protected override void OnCreated()
    {
        for (int i = 0; i < toggles.Count; i++) toggles[i].Init(OnClickEvent, OnClickWhileIsOnEvent, i, canSwitchOff);
    }

    public void Init() { }
}
