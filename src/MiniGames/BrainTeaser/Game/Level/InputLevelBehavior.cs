namespace ryxTessolin.Scripts.Level;

using ryxTessolin.RovoveRidor02.Scripts.Manager;
using ryxTessolin.Scripts.Common;

/// <summary>An answer is typed. The button calls <see cref="Submit"/>.</summary>
public class InputLevelBehavior : LevelBehavior
{
    public InputField? inputField;
    public Button? Btn_Submit;
    /// <summary>Each is right, letter by letter.</summary>
    public List<string>? Answer;
    /// <summary>The tick.</summary>
    [Runtime] public SceneObject? TorF;

    protected override bool OwnTitle => true; // it comes and goes with the behaviour

    protected override void OnEnabled() => EventManager.Instance.TriggerEvent(EventDefine.SHOW_TITLE);
    protected override void OnDisabled() => EventManager.Instance.TriggerEvent(EventDefine.HIDE_TITLE);

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Destroy(TorF);
    }

    // Who types on a keyboard doesn't reach for the button.
    protected override void OnUpdate()
    {
        if (!Input.KeyPressed(KeyCode.Return) && !Input.KeyPressed(KeyCode.KeypadEnter)) return;
        if (Btn_Submit is { Alive: true, Interactable: true } && inputField is { Alive: true, Text: not "" }) Submit();
    }

    public void Submit()
    {
        if (Answer is not { } answers || Btn_Submit is not { Alive: true } button || GameMgr.Instance is not { Alive: true } game) return;
        button.Interactable = false;
        Vector3 place = button.Transform.Position;
        if (inputField is { Alive: true } typed && answers.Contains(typed.Text)) TorF = game.PlayErrorX(true, place, 0, false, Win);
        else
            game.PlayErrorX(false, place, 0, true, () =>
            {
                if (button) button.Interactable = true;
                if (inputField is { Alive: true } field) field.Text = "";
            });
    }
}
