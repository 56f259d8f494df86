/*
 * Polls one value each frame and touches the Text only when the formatted string differs from the
 * last one shown. A later change also makes the number jump in size and shrink back.
 */
namespace BrylloEnter;

/// <summary>Shows a number of the game; which one, its object's name tells.</summary>
public sealed class Counter : Component
{
    const int Few = 5; // moves

    public Color calm = Color.White, warning = Color.White;

    string shown = "";

    protected override void OnUpdate()
    {
        string now = Value();
        if (now == shown) return;
        Text text = Get<Text>()!;
        text.text = now;
        // The colour is chosen anew with each new text: from 6 to 5 moves it turns to warning,
        // from 5 to 10 back to calm.
        if (Name == "Moves") text.Color = LevelData.LimitAmount <= Few ? warning : calm;
        if (shown != "")
        {
            Transform.LocalScale = new(1.3f);
            // Ends a shrink still running from the previous change, so that two don't set the
            // scale at once.
            Tween.KillAll(SceneObject);
            Tween.Scale(SceneObject, 1, 0.2f);
        }
        shown = now;
    }

    string Value() => Name switch
    {
        "Moves" => $"{LevelData.LimitAmount:0}",
        "Score" => $"{mainscript.Score}",
        "Level" => $"{Preferences.GetInt("OpenLevel", 1)}",
        "Target" => LevelData.IsTargetCubs() ? "" : $"{LevelData.GetTargetCount()}/{LevelData.GetTotalTargetCount()}",
        "Cubs" => $"{LevelData.GetTargetCount()}/{LevelData.GetTotalTargetCount()}",
        "Lifes" => $"{InitScript.Lifes}",
        "Gems" => $"{InitScript.Gems}",
        "PriceRefill" => $"{LevelEditorBase.Instance!.CostIfRefill}",
        "FailedExtraMoves" => $"+{LevelEditorBase.Instance!.ExtraFailedMoves}",
        _ => "",
    };
}
