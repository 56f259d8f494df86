namespace Ostra.Battle;

/// <summary>One text that floats over a hero. Used again for others.</summary>
public class BattleFloatText
{
    public int uuid = -1;
    public BattleFloatTextStyle? style, multiStyle;
    public List<BattleFloatTextStyle> styles = [];
    public SceneObject? root;
    /// <summary>The part of it that the style's animation moves.</summary>
    public SceneObject? animated;
    public LayoutRect? rect;
    /// <summary>Whom it follows until its animation is over; there it stays, also where he dies.</summary>
    public Transform? binded;
    Vector3 place; // in the world
    Vector2 seen; // where the canvas shows that, with the offset
    Vector2 size; // of its words
    Vector2? aside; // how far from there it stands, since other texts were there first
    public Vector2 offset;
    /// <summary>Seconds since it appeared; below 0 it waits.</summary>
    public float timeElapsed;
    /// <summary>Where in the picture he was seen last: he moves there, and so does the camera.</summary>
    public Vector3 prePosition;
    public bool hasSyncPosition;
    public Vector3 localScale = Vector3.One;
    public bool needScale;

    public void Bind(List<BattleFloatTextStyle> styles, SceneObject root, Transform binded, string[] parts,
        BattleFloatTextStyle? multiStyle, string[]? colorInfos, float delay, float offsetX, float offsetY,
        BattleAssetIdentifyCollection.IdentifyingInfo? identifying)
    {
        rect = root.Transform as LayoutRect;
        animated = root.Transform.Child(0).SceneObject;
        ElementGroup? group = animated.Get<ElementGroup>();
        if (group == null) group = animated.Add<ElementGroup>();
        group.Alpha = 1;
        (this.styles, this.root, this.binded, this.multiStyle, style) = (styles, root, binded, multiStyle, styles[0]);

        Text[] texts = animated.GetAllInChildren<Text>(true);
        for (int i = parts.Length; i < texts.Length; i++) texts[i].SceneObject.Active = false;
        for (int i = 0; i < parts.Length && texts.Length > 0; i++)
            ShowPart(i < texts.Length ? texts[i] : CopyText(texts[0], i), styles[Math.Min(i, styles.Count - 1)], parts[i],
                i < colorInfos?.Length ? colorInfos[i] : null, parts.Length > 1);

        Transform? line = root.Transform.Find("Tween");
        HorizontalGroup? row = line != null ? line.Get<HorizontalGroup>() : null;
        if (row != null) row.Reverse = identifying is not null;

        localScale = (multiStyle != null ? multiStyle : style).Scale;
        needScale = style.Scale != Vector3.One;
        animated.Transform.LocalScale = localScale;
        Image? image = animated.GetInChildren<Image>(true);
        if (image != null) image.Color = Color.White;
        ShowPicture(image, null);
        if (identifying is not null) SetIdentifying(identifying);

        size = default;
        foreach (Text text in animated.GetAllInChildren<Text>(true))
            if (text.SceneObject.Active) size = new(size.X + text.PreferredWidth, MathF.Max(size.Y, text.FontSize));
        size *= localScale.AsVector2();

        (offset, place) = (new(offsetX, offsetY), binded.Position);
        hasSyncPosition = false;
        timeElapsed = -delay;
        root.Active = delay == 0;
    }

    Text CopyText(Text first, int index)
    {
        SceneObject made = EngineObject.Copy(first.SceneObject, first.Transform.Parent);
        made.Name = $"Text{index}";
        (made.Transform.LocalPosition, made.Transform.LocalRotation) = (first.Transform.LocalPosition, first.Transform.LocalRotation);
        return made.Get<Text>()!;
    }

    void ShowPart(Text text, BattleFloatTextStyle style, string words, string? colorInfo, bool opaque)
    {
        text.SceneObject.Active = true;
        (text.text, text.Font, text.Style) = (words, style.font, style.fontStyle);
        text.Color = opaque ? style.color.WithAlpha(1) : style.color;
        if (style.fontSize > 0) text.FontSize = style.fontSize;
        SetTextColor(!string.IsNullOrEmpty(colorInfo), text, colorInfo);
    }

    public void SetIdentifying(BattleAssetIdentifyCollection.IdentifyingInfo info) =>
        ShowPicture(animated!.GetInChildren<Image>(true), info);

    static void ShowPicture(Image? image, BattleAssetIdentifyCollection.IdentifyingInfo? info)
    {
        if (image == null) return;
        image.Enabled = info is not null;
        if (info is not null) image.Sprite = info.sprite;
        LayoutSize? room = image.Get<LayoutSize>();
        if (room != null) room.Enabled = image.Enabled; // or words without a picture would stand aside
    }

    /// <param name="colorInfo">Colours of the top, the bottom and the outline, with "-" between them.</param>
    public void SetTextColor(bool needColor, Text text, string? colorInfo)
    {
        Ostra.UI.Gradient? gradient = text.Get<Ostra.UI.Gradient>();
        Outline? outline = text.Get<Outline>();
        string[] colors = needColor ? colorInfo!.Split('-') : [];
        if (colors.Length < 3)
        {
            if (gradient != null) gradient.Enabled = false;
            if (outline != null) outline.Enabled = false;
            return;
        }
        if (gradient == null) gradient = text.SceneObject.Add<Ostra.UI.Gradient>();
        if (outline == null) outline = text.SceneObject.Add<Outline>();
        (gradient.Enabled, gradient.TopColor, gradient.BottomColor) = (true, HexToColor(colors[0]), HexToColor(colors[1]));
        (outline.Enabled, outline.Color) = (true, HexToColor(colors[2]));
    }

    /// <param name="hex">Six or eight digits.</param>
    public static Color HexToColor(string hex)
    {
        return new(Channel(0), Channel(2), Channel(4), hex.Length >= 8 ? Channel(6) : 1);

        float Channel(int at) => at + 2 <= hex.Length
            && byte.TryParse(hex.AsSpan(at, 2), System.Globalization.NumberStyles.HexNumber, null, out byte value) ? value / 255f : 1;
    }

    /// <summary>True when it has ended.</summary>
    public bool Update(float deltaTime, Camera? camera)
    {
        BattleFloatTextStyle now = Now;
        BattleFloatTextStyle.AnimationInfo info = now.animationInfo;
        float length = now.animation != null ? now.animation.Length : 0;
        if (timeElapsed < 0)
        {
            timeElapsed += deltaTime;
            if (timeElapsed < 0) return false;
            root!.Active = true;
            deltaTime = 0; // it is placed before it is seen
        }
        if (timeElapsed <= length)
        {
            if (needScale) animated!.Transform.LocalScale = Vector3.One; // not every animation has a scale
            if (now.animation != null) now.animation.Sample(animated!, timeElapsed);
            if (needScale) animated!.Transform.LocalScale *= localScale;
            if (binded != null) place = binded.Position;
            Follow(camera);
            timeElapsed += deltaTime;
            return false;
        }
        if (info.durationType == BattleFloatTextStyle.AnimationDuration.FixedTime)
        {
            Follow(camera);
            if (info.duration == -1) return false;
            if (timeElapsed <= info.duration)
            {
                timeElapsed += deltaTime;
                return false;
            }
        }
        root!.Active = false;
        return true;
    }

    void Follow(Camera? camera)
    {
        LayoutRect? space = rect != null ? rect.Parent as LayoutRect : null;
        if (camera == null || space == null) return;
        Vector3 screen = camera.WorldToScreen(place);
        if (hasSyncPosition && screen == prePosition) return;
        if (space.TryGetLocalPoint(screen.AsVector2(), camera, out Vector2 point)) seen = point + offset;
        (prePosition, hasSyncPosition) = (screen, true);
    }

    // ---- beside others ----

    /// <summary>Where texts find a place, from their hero's middle: on his cell, with room to rise.</summary>
    static readonly Rect near = new(-150, -120, 300, 180);

    internal bool IsSeen => timeElapsed >= 0;
    internal bool HasPlace => aside != null;

    /// <summary>Where its words are now.</summary>
    Vector2 Place => seen + (aside ?? default) + animated!.Transform.LocalPosition.AsVector2();

    BattleFloatTextStyle Now => (multiStyle != null ? multiStyle : style)!;
    bool EndsWithAnimation => Now.animationInfo.durationType == BattleFloatTextStyle.AnimationDuration.Animation;

    /// <summary>Seconds until its animation takes it away.</summary>
    float Left => !EndsWithAnimation ? float.MaxValue : Now.animation != null ? Now.animation.Length - timeElapsed : 0;

    /// <summary>How much higher it will be then.</summary>
    float Rise(float seconds)
    {
        if (Now.animation == null) return 0;
        Curve? height = Now.animation.curves.Find(static curve => curve is { path: "", field: "position.y" })?.keys;
        return height is null ? 0 : height.Evaluate(timeElapsed + seconds) - height.Evaluate(timeElapsed);
    }

    /// <summary>Where this one, moved from the place where it is wanted, would meet the other while both are seen.</summary>
    Rect TakenBy(BattleFloatText other, Vector2 wanted)
    {
        float least = 0, most = 0; // how far it rises past the other
        for (float later = 0.1f; later < 1 && later < Left && later < other.Left; later += 0.1f)
        {
            float more = Rise(later) - other.Rise(later);
            (least, most) = (MathF.Min(least, more), MathF.Max(most, more));
        }
        Vector2 way = other.Place - wanted, apart = (size + other.size) / 2 - Vector2.One;
        return Rect.FromCorners(way - apart - new Vector2(0, most), way + apart - new Vector2(0, least));
    }

    /// <summary>
    /// It takes a place near its hero that other texts leave free, above or below the one where it was wanted, or else beside it, and keeps
    /// that. Without a free one it stays there, and this is false.
    /// </summary>
    internal bool FindPlace(IEnumerable<BattleFloatText> all, Rect room)
    {
        float half = MathF.Min(size.X, room.Width) / 2;
        aside = new(Math.Clamp(seen.X, room.MinX + half, room.MaxX - half) - seen.X, 0);
        Vector2 wanted = Place, fromHero = offset + aside.Value;
        Rect[] taken = [.. all.Where(other => other != this && other.HasPlace).Select(other => TakenBy(other, wanted))];
        float[] across = [0, .. taken.SelectMany(static place => (float[])[place.MinX, place.MaxX]).OrderBy(MathF.Abs)],
            along = [0, .. taken.SelectMany(static place => (float[])[place.MinY, place.MaxY]).OrderBy(MathF.Abs)];
        foreach (float x in across)
            foreach (float y in along)
            {
                if ((x, y) != (0, 0) && !CanMove(new(x, y))) continue;
                if (Array.Exists(taken, place => place.MinX < x && x < place.MaxX && place.MinY < y && y < place.MaxY)) continue;
                aside += new Vector2(x, y);
                return true;
            }
        return false;

        bool CanMove(Vector2 way) =>
            near.Contains(fromHero + way) && MathF.Abs(wanted.X + way.X - room.Center.X) <= room.Width / 2 - half;
    }

    /// <summary>Those that stay for a time of their own tell more than one blow.</summary>
    internal bool CanMakeRoomFor(BattleFloatText other) => other != this && HasPlace && HasHeroOf(other) && EndsWithAnimation;

    internal bool HasHeroOf(BattleFloatText other) => ReferenceEquals(binded, other.binded);

    /// <summary>How far it would have to go up, or down if below 0, to be in the room.</summary>
    internal float Lacks(Rect room)
    {
        float half = rect!.LocalRect.Height / 2, at = seen.Y + (aside ?? default).Y;
        return MathF.Max(room.MinY + half - at, 0) + MathF.Min(room.MaxY - half - at, 0);
    }

    /// <param name="up">Where all texts of its hero go together.</param>
    internal void Stand(Rect room, float up)
    {
        float half = MathF.Min(size.X, room.Width) / 2;
        Vector2 at = seen + (aside ?? default);
        rect!.AnchoredPosition = new(Math.Clamp(at.X, room.MinX + half, room.MaxX - half), at.Y + up);
    }

    public void Unbind()
    {
        (root, animated, rect, binded, style, multiStyle, styles) = (null, null, null, null, null, null, []);
        (localScale, needScale, uuid, aside) = (Vector3.One, false, -1, null);
    }
}
