/*
 * Shows the hits of a skill one after another in a single floating text. AppendSegment stores each
 * hit's words at its index, and each Play moves on by one and hands the text shown so far to
 * FloatText. Restart has to come before the skill plays again, or the index runs past the end.
 */
namespace Ostra.Battle;

/// <summary>One text for all hits of a skill, which shows the next one's words each time it is played.</summary>
public class EpisodeMultiSegmentFloatText : Episode
{
    public class SegmentInfo
    {
        public uint caster;
        public string? style, multiStyle, text;
        public float delay;
        public Vector2 offset;
    }

    public List<SegmentInfo> mutiSegmentInfo = []; // scripts spell it so
    /// <summary>
    /// Here -1 stands for none yet, so the first Play arrives at segment 0.
    /// </summary>
    int curSegmentIdx = -1, floatTextUUID = -1;

    public void AppendSegment(SegmentInfo segmentInfo, int segment)
    {
        // The list must reach this index before the assignment, as segments may come in any order.
        mutiSegmentInfo.Reach(segment);
        mutiSegmentInfo[segment] = segmentInfo;
    }

    /// <summary>The skill begins, for the first time or again.</summary>
    public void Restart() => (curSegmentIdx, floatTextUUID) = (-1, -1);

    public override void Play(bool main)
    {
        curSegmentIdx++;
        // With two segments the third Play arrives at index 2, logs the mismatch and shows
        // nothing.
        if (curSegmentIdx >= mutiSegmentInfo.Count)
        {
            Log.Warning($"多段伤害统计数不一致:{curSegmentIdx},total:{mutiSegmentInfo.Count}");
            return;
        }
        // The index has already moved, so an empty or incomplete segment uses up its turn and the
        // next Play shows the one after it.
        if (mutiSegmentInfo[curSegmentIdx] is not { style: not null, text: not null } info) return;
        Role? role = player!.GetRole(info.caster, true);
        BattleFloatTextManager? texts = player.hub != null ? player.hub.textManager : null;
        if (role?.node == null || texts == null) return;
        // On the first hit, or if the earlier text can't be found, shown is null and FloatText
        // gets no text to continue.
        BattleFloatText? shown = floatTextUUID == -1 ? null : texts.FindFloatText(floatTextUUID);
        if (floatTextUUID != -1 && shown is null) Log.Error($"can not find floattext:{floatTextUUID}");
        floatTextUUID = texts.FloatText(info.style, info.text, role.node.Transform, false, role, shown, info.multiStyle, info.delay,
            info.offset.X, info.offset.Y, curSegmentIdx, null);
    }

    public override void Clear()
    {
        mutiSegmentInfo.Clear();
        Restart();
        base.Clear();
    }
}
