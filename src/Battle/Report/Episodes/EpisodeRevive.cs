/*
 * Tells the role behind each id in targetIdList of its revival; ids without a role are passed
 * over.
 */
namespace Ostra.Battle;

public class EpisodeRevive : Episode
{
    public uint caster;
    public uint[] targetIdList = [];

    public override void Play(bool main)
    {
        foreach (uint id in targetIdList) player!.GetRole(id, true)?.NotifyRevive();
    }
}
