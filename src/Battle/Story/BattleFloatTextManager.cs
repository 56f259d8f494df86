using System.Globalization;
using System.Text.RegularExpressions;

namespace Ostra.Battle;

/// <summary>Damage, healing, names of buffs: texts that rise from heroes, on a canvas of the field.</summary>
public partial class BattleFloatTextManager : BattleComponent
{
    [Runtime] public SceneObject? template;
    public BattleFloatTextStyleCollection? styles;
    public BattleAssetIdentifyCollection? identifySet;
    [Runtime] public Stack<SceneObject> goPools = [];
    [Runtime] public Stack<BattleFloatText> textPools = [];
    /// <summary>Those on the screen, the oldest first.</summary>
    [Runtime] public LinkedList<BattleFloatText> textList = [];
    [Runtime] public List<double> numberSet = [];
    public static int floatTextId;

    [GeneratedRegex(@"([\+-])( *)(\d+\.?\d*)")]
    private static partial Regex numberRegex { get; }

    protected override void OnCreated()
    {
        base.OnCreated();
        CanvasScaler? scaler = Get<CanvasScaler>();
        if (hub != null && scaler != null) hub.scalers.Add(scaler);
        Transform? child = Transform.Find("FloatText");
        template = child != null ? child.SceneObject : null;
        if (template != null) template.Active = false;
    }

    protected override void OnStart()
    {
        BattlePlayer? player = Transform.Parent != null ? Transform.Parent.Get<BattlePlayer>() : null;
        if (player != null && player.hub != null) player.hub.textManager = this;
    }

    protected override void OnUpdate()
    {
        Camera? camera = hub != null ? hub.battleCamera : null;
        for (LinkedListNode<BattleFloatText>? at = textList.First; at is not null;)
        {
            LinkedListNode<BattleFloatText> text = at;
            at = at.Next;
            if (text.Value.Update(Clock.Delta, camera)) End(text);
        }
        Arrange();
    }

    /// <summary>
    /// Texts keep apart and near their heroes, also where the picture ends: there a hero's go back together. When there are too many, his
    /// oldest one makes room.
    /// </summary>
    void Arrange()
    {
        if (textList.Count == 0 || Layout is not { Alive: true } canvas) return;
        Rect room = BattleComponentHub.RoomOn(canvas);
        List<BattleFloatText> seen = [.. textList.Where(static text => text.IsSeen)];
        foreach (BattleFloatText text in seen.Where(static text => !text.HasPlace).ToArray())
            while (!text.FindPlace(seen, room) && seen.Find(other => other.CanMakeRoomFor(text)) is { } oldest)
            {
                seen.Remove(oldest);
                End(textList.Find(oldest)!);
            }
        foreach (BattleFloatText text in seen)
        {
            float up = 0;
            foreach (BattleFloatText other in seen)
                if (other.HasHeroOf(text) && other.Lacks(room) is var lacks && MathF.Abs(lacks) > MathF.Abs(up)) up = lacks;
            text.Stand(room, up);
        }
    }

    void End(LinkedListNode<BattleFloatText> text)
    {
        textList.Remove(text);
        SceneObject? root = text.Value.root;
        text.Value.Unbind();
        if (root != null) DestryTextGO(root);
        DestryFloatText(text.Value);
    }

    /// <summary>Texts belong to the battle that they were shown in, even those that never end by themselves.</summary>
    public override void Clear()
    {
        while (textList.First is { } text) End(text);
    }

    public override void Reset() => Clear();

    // ---- showing ----

    public int FloatText(string? style, string? text, Transform space, float delay, bool revert, float offsetX, float offsetY, Role? role,
        string? colors) => FloatText(style, text, space, revert, role, null, null, delay, offsetX, offsetY, -1, colors);

    /// <summary>Gives the text's number, by which its next hit finds it again.</summary>
    /// <param name="style">Names of styles, with tabs between them, one for each part of the text.</param>
    /// <param name="text">Parts with tabs between them. In a buff's first part the name of its picture follows "#".</param>
    /// <param name="revert">Changes nothing.</param>
    /// <param name="floatText">The text of an earlier hit, which shows the new one from now on.</param>
    /// <param name="segment">The number of the hit, -1 for a text of its own.</param>
    public int FloatText(string? style, string? text, Transform space, bool revert, Role? role, BattleFloatText? floatText,
        string? multiSegmentStyle, float delay, float offsetX, float offsetY, int segment, string? colors)
    {
        if (styles == null || template == null || space == null || style is null || text is null) return -1;
        BattleFloatText record = floatText ?? CreateFloatText();
        int id = record.uuid;
        List<BattleFloatTextStyle> found = [];
        foreach (string name in style.Split('\t'))
        {
            BattleFloatTextStyle? next = styles.GetStyleByName(name);
            if (next != null) found.Add(next);
            else if (found.Count > 0) found.Add(found[^1]);
            else
            {
                if (floatText is null) DestryFloatText(record);
                return id;
            }
        }
        BattleFloatTextStyle? multi = string.IsNullOrEmpty(multiSegmentStyle) ? null : styles.GetStyleByName(multiSegmentStyle);
        string[] parts = text.Split('\t');
        BattleAssetIdentifyCollection.IdentifyingInfo? identifying = null;
        if (style.Contains("buff"))
        {
            string[] pieces = parts[0].Split('#');
            parts[0] = pieces[0];
            if (pieces.Length > 1 && identifySet != null) identifying = identifySet.GetAssetByName(pieces[1]);
        }
        numberSet.Clear();
        parts[0] = FormatByUnits(parts[0], numberSet);
        CalculateTextScale(found[0], numberSet, role, segment);
        if (multi != null) CalculateTextScale(multi, numberSet, role, segment);
        record.Bind(found, record.root != null ? record.root : CreateTextGO(), space, parts, multi, colors?.Split('\t'), delay, offsetX,
            offsetY, identifying);
        if (!string.IsNullOrEmpty(found[0].identifyingName))
        {
            identifying = identifySet != null ? identifySet.GetAssetByName(found[0].identifyingName) : null;
            if (identifying is null) Log.Error("标识图片资源中未配置:" + found[0].identifyingName);
            else record.SetIdentifying(identifying);
        }
        if (floatText is null) textList.AddLast(record);
        record.Update(0, hub != null ? hub.battleCamera : null); // it is seen in this frame already
        Arrange();
        return id;
    }

    public BattleFloatText? FindFloatText(int uuid) => textList.FirstOrDefault(text => text.uuid == uuid);

    /// <summary>Shortens the signed numbers of a text.</summary>
    public string FormatByUnits(string text, List<double>? numbers) => numberRegex.Replace(text, match =>
    {
        string digits = match.Groups[3].Value;
        if (!double.TryParse(digits, CultureInfo.InvariantCulture, out double value)) return match.Value;
        numbers?.Add(match.Groups[1].Value == "+" ? value : -value);
        return match.Groups[1].Value + match.Groups[2].Value + BattleFloatTextStyleCollection.Number2UnitsFormat((long)value);
    });

    /// <summary>The heavier the blow, the larger its number.</summary>
    public void CalculateTextScale(BattleFloatTextStyle style, List<double> numbers, Role? role, int segment)
    {
        if (numbers.Count == 0) return;
        foreach (BattleFloatTextStyle.ScaleInfo info in style.scaleInfos)
        {
            if (!info.enable || info.scaleRanges.Length == 0) continue;
            double value;
            switch (info.playerProperty)
            {
                case BattleFloatTextStyle.PlayerProperty.Segment: value = segment; break;
                case BattleFloatTextStyle.PlayerProperty.HP when numbers[0] <= 0:
                    double whole = role?.hudData.hp_max ?? 0;
                    value = whole == 0 ? 1 : -numbers[0] / whole;
                    break;
                default: continue;
            }
            float scale = (info.scaleRanges.FirstOrDefault(range => value <= range.max) ?? info.scaleRanges[^1]).scale;
            if (scale == -1) continue;
            style.Scale = new(scale);
            return;
        }
    }

    // ---- records and objects, used again ----

    public BattleFloatText CreateFloatText()
    {
        BattleFloatText text = textPools.TryPop(out BattleFloatText? used) ? used : new();
        text.uuid = floatTextId++;
        return text;
    }

    public void DestryFloatText(BattleFloatText text) => textPools.Push(text); // scripts spell it so

    public SceneObject CreateTextGO()
    {
        SceneObject made = goPools.TryPop(out SceneObject? used) ? used : EngineObject.Copy(template!);
        made.Transform.SetParent(Transform, false);
        (made.Transform.LocalPosition, made.Transform.LocalScale) = (template!.Transform.LocalPosition, template.Transform.LocalScale);
        return made;
    }

    public void DestryTextGO(SceneObject text)
    {
        text.Active = false;
        goPools.Push(text);
    }
}
