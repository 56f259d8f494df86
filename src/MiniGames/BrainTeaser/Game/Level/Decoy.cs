namespace ryxTessolin.Scripts.Level;

using ryxTessolin.Scripts.Common;

/// <summary>Something that doesn't help, in riddles that know only what does. Whoever tries it sees a cross.</summary>
public class Decoy : ClickBehavior
{
    protected override void OnStart() => CallBack = static item =>
    {
        bool solved = item.GetInParents<ClickLevelBehavior2>() is { isStopped: true };
        if (!solved && GameMgr.Instance is { Alive: true, Won: false } game) game.PlayErrorX(false, item.Transform.Position, 1, true, null);
    };
}
