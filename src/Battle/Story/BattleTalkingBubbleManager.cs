/*
 * Runs three kinds of bubbles over the battlefield. A spoken line is copied from a template of the
 * collection, placed at the hero and left to its own routine, which keeps it in dynamicBubbles
 * while it plays. The introduction card comes from a pool, one at a time: a tap on a hero opens it
 * or turns its page, a tap beside the heroes closes it. Labels are indexed by node in OnCreated,
 * get their words in LayoutLoaded and are hidden for nodes without a card in InitializeAfterLoad,
 * so these must run in that order. OnLateUpdate keeps lines and card at their heroes.
 */
namespace Ostra.Battle;

/// <summary>
/// What heroes say: lines that pop up, a card that introduces the hero who is tapped, labels that stand in the field.
/// </summary>
public class BattleTalkingBubbleManager : BattleComponent
{
    public BattleTalkingBubbleStyle? style;
    public BattleTalkingBubbleCollection? collection;
    public List<BattleStaticBubble> staticBubbles = [];
    /// <summary>
    /// Play adds a bubble and removes it at its end; Silence removes those that are cut short.
    /// </summary>
    [Runtime] public List<BattleTalkingBubble> dynamicBubbles = [];
    [Runtime] public Dictionary<BattleActorNode, List<BattleStaticBubble>> staticBubbleIndex = [];
    /// <summary>The card that is shown now, and whom it introduces.</summary>
    [Runtime] public SceneObject? introductionBubble;
    [Runtime] public BattleActorNode? actorNode;
    /// <summary>
    /// False from the start, so taps count even before NotifyBattleBegin; only NotifyBattleEnd
    /// turns them off.
    /// </summary>
    [Runtime] public bool ignoreClick;

    // ---- what the hub tells ----

    protected override void OnCreated()
    {
        base.OnCreated();
        if (hub == null) return;
        CanvasScaler? scaler = Get<CanvasScaler>();
        if (scaler != null) hub.scalers.Add(scaler);
        foreach (BattleStaticBubble bubble in staticBubbles)
        {
            string[] parts = bubble.Name.Split('_');
            List<BattleActorNode> nodes = hub.actorManager != null ? hub.actorManager.nodeList : [];
            // A name like "label_3" belongs to nodeList[3]. One with no "_", with two of them or
            // with a number outside the list is left out of the index: it still gets words, but
            // neither an empty node nor a death hides it.
            if (parts.Length != 2 || !int.TryParse(parts[1], out int index) || index < 0 || index >= nodes.Count) continue;
            if (!staticBubbleIndex.TryGetValue(nodes[index], out List<BattleStaticBubble>? own)) staticBubbleIndex[nodes[index]] = own = [];
            own.Add(bubble);
        }
    }

    protected override void OnStart()
    {
        if (hub != null && hub.input != null) hub.input.RegisterOnClickHandler(OnClick);
    }

    public override void LayoutLoaded()
    {
        foreach (BattleStaticBubble bubble in staticBubbles)
        {
            // Stays null if nobody answers, and then Show hides the label and marks it Silent.
            string? words = null;
            BattleEvent.Tell(BattleEvent.OnRequireBubbleText, ask => words = ask(bubble.bubbleId));
            bubble.Show(words);
        }
    }

    /// <summary>
    /// Show(null) rather than plain hiding: it also sets Silent, so that Reset doesn't bring back
    /// the label of an empty node.
    /// </summary>
    public override void InitializeAfterLoad()
    {
        foreach ((BattleActorNode node, List<BattleStaticBubble> bubbles) in staticBubbleIndex)
            if (node.card == null)
                foreach (BattleStaticBubble bubble in bubbles) bubble.Show(null);
    }

    public override void Reset()
    {
        Clear();
        // Labels hidden by a death come back, since SetStaticBubbleActive changes only Active and
        // leaves Silent alone.
        foreach (BattleStaticBubble bubble in staticBubbles) bubble.SceneObject.Active = !bubble.Silent;
    }

    public override void Clear()
    {
        Silence(null);
        DestroyBattleIntroductionBubble();
    }

    /// <summary>Ends what somebody says, or all that is said.</summary>
    void Silence(BattleActorNode? speaker)
    {
        // Walks a copy, because the loop takes entries out of the list.
        foreach (BattleTalkingBubble bubble in dynamicBubbles.ToArray())
        {
            // An entry whose bubble is already destroyed passes this test whoever is asked for,
            // and is dropped below.
            if (speaker != null && bubble != null && bubble.speaker != speaker) continue;
            dynamicBubbles.Remove(bubble!);
            if (bubble == null) continue;
            // The stopped routine no longer reaches its own end, so leaving the list and
            // destroying the object are done here.
            bubble.StopAllRoutines();
            Destroy(bubble.SceneObject);
        }
    }

    public override void NotifyDead(Role role)
    {
        if (role.node == null) return;
        SetStaticBubbleActive(role.node, false);
        Silence(role.node);
        if (role.node == actorNode) DestroyBattleIntroductionBubble();
    }

    public override void NotifyBattleBegin() => ignoreClick = false;
    public override void NotifyBattleEnd() => ignoreClick = true;

    // ---- lines ----

    public void Show(BattleActorNode node, string? text)
    {
        if (collection == null || node == null || node.card == null) return;
        BattleRandom? random = hub != null && hub.player != null ? hub.player.random : null;
        // The lot is drawn before the text is checked, so even an empty line calls Range when a
        // template suits. Moving the check up here would change the sequence of draws.
        BattleTalkingBubble? template = collection.SelectTalkingBubble(node.bubbleStyle, random);
        if (template != null) Show(template.SceneObject, text, new(node.card.GetAnchorPoint(null), 0), node);
    }

    /// <summary>
    /// Without a speaker the bubble stays where it was put, isn't narrowed to a hero's grid, and no
    /// hero's death ends it; Clear does.
    /// </summary>
    public void Show(SceneObject? template, string? text, Vector3 position) => Show(template, text, position, null);

    void Show(SceneObject? template, string? text, Vector3 position, BattleActorNode? speaker)
    {
        if (string.IsNullOrEmpty(text) || template == null) return;
        BattleTalkingBubble bubble = Copy(template, Transform, false).Get<BattleTalkingBubble>()!;
        bubble.SceneObject.Active = true;
        (bubble.manager, bubble.speaker) = (this, speaker);
        // The speaker must be set by now: placing ends in KeepOnScreen, which reads it to find the
        // hero's grid.
        Place(bubble.Transform, position);
        bubble.Show(text);
    }

    void Place(Transform bubble, Vector3 position)
    {
        // Play takes this scale as the base of its curve.
        bubble.LocalScale = Vector3.One;
        Move(bubble, position);
    }

    void Move(Transform bubble, Vector3 position, LayoutRect? frame = null)
    {
        if (bubble is not LayoutRect { Alive: true } rect || !TryPlace(position, out Vector2 point)) return;
        // Sets the place afresh from the world point each time, so earlier shifts by KeepOnScreen
        // don't add up.
        rect.AnchoredPosition = point;
        KeepOnScreen(rect, frame);
    }

    /// <summary>Where a point of the world is seen on this canvas.</summary>
    bool TryPlace(Vector3 position, out Vector2 point)
    {
        point = default;
        Camera? camera = hub != null ? hub.battleCamera : null;
        return camera != null && Layout is { Alive: true } own
            && own.TryGetLocalPoint(camera.WorldToScreen(position).AsVector2(), camera, out point);
    }

    /// <summary>Who speaks moves, and so does the camera: what he says stays with him.</summary>
    protected override void OnLateUpdate()
    {
        // A line whose speaker or card is gone isn't moved any more, but plays on where it is.
        foreach (BattleTalkingBubble bubble in dynamicBubbles)
            if (bubble != null && bubble.speaker is { Alive: true, card: { Alive: true } speaking })
                Move(bubble.Transform, new(speaking.GetAvatarCard().GetAnchorPoint(null), 0));
        if (introductionBubble != null && actorNode is { Alive: true, card: { Alive: true } introduced })
            Move(introductionBubble.Transform, new(introduced.GetAnchorPoint(null), 0),
                introductionBubble.Get<BattleIntroductionBubble>()!.bubbleFrame);
    }

    /// <summary>Heroes stand near the edges, too, and side by side: what one says covers no neighbour.</summary>
    /// <param name="frame">What is seen of the bubble, if that isn't as large as itself.</param>
    internal void KeepOnScreen(LayoutRect bubble, LayoutRect? frame = null)
    {
        Rect room = BattleComponentHub.RoomOn(Layout!), own = (frame != null ? frame : bubble).LocalRect;
        if (bubble.Get<BattleTalkingBubble>() is { Alive: true, speaker: { Alive: true } speaker }
            && TryPlace(speaker.gridBounds.Min, out Vector2 left) && TryPlace(speaker.gridBounds.Max, out Vector2 right))
            room = room.Intersect(Rect.FromCorners(new(left.X, room.MinY), new(right.X, room.MaxY)));
        Vector2 place = (bubble.LocalPosition + (frame != null ? frame.LocalPosition : Vector3.Zero)).AsVector2();
        // With a room from -300 to 300 and a bubble from -80 to 80 placed at 250, low is -470 and
        // counts as 0, high is -30. The bubble moves to 220 and its right edge touches 300.
        Vector2 low = room.Min - own.Min - place, high = room.Max - own.Max - place;
        bubble.AnchoredPosition += Vector2.Max(low, Vector2.Zero) + Vector2.Min(high, Vector2.Zero);
    }

    // ---- the card that introduces a hero ----

    /// <summary>Opens a hero's card, or turns it to its next page.</summary>
    public void Show(BattleActorNode node, int state, string? tip)
    {
        // Tapping a dead hero, or a node without a role, closes whatever card is open, even
        // another hero's.
        if (node.role is not { } role || role.IsDead())
        {
            DestroyBattleIntroductionBubble();
            return;
        }
        // The second tap only turns the page; state and tip are not used then.
        if (node == actorNode)
        {
            if (introductionBubble != null) introductionBubble.Get<BattleIntroductionBubble>()!.SwitchState();
            return;
        }
        // Leaves a card that is already open as it is.
        if (collection == null || node.card == null || !role.bubbleData.valid) return;
        BattleIntroductionBubble? template = collection.SelectIntroductionBubble(node.bubbleStyle);
        if (template == null) return;
        Show(template.SceneObject, role.bubbleData, new(node.card.GetAnchorPoint(null), 0), state, tip);
        // Only after the call, because Show first closes the old card, and that sets actorNode to
        // null.
        actorNode = node;
    }

    public void ShowInLocalization(BattleActorNode node, int state, string? tip) => Show(node, state, tip);

    public void Show(SceneObject? template, BattleBubbleData data, Vector3 position, int state, string? tip)
    {
        // Comes before the template is checked, so a null template just closes the card.
        DestroyBattleIntroductionBubble();
        if (template == null) return;
        SceneObject? made = GameObjectPool.GetPrefabPoolGameObject(template, PoolType.IntroductionBubble, Transform);
        if (made == null) return;
        introductionBubble = made;
        made.Active = true;
        BattleIntroductionBubble bubble = made.Get<BattleIntroductionBubble>()!;
        bubble.manager = this;
        made.Transform.SetParent(Transform, false);
        Place(made.Transform, position);
        bubble.SetData(data, (BattleIntroductionBubble.BubbleState)state, tip);
    }

    public void DestroyBattleIntroductionBubble()
    {
        if (introductionBubble != null)
        {
            // Reset goes first, while the card is still ours: the pool may hand the same object
            // out again.
            introductionBubble.Get<BattleIntroductionBubble>()!.Reset();
            GameObjectPool.ReleasePrefabPoolGameObject(PoolType.IntroductionBubble, introductionBubble);
        }
        (introductionBubble, actorNode) = (null, null);
    }

    // ---- labels and taps ----

    public void SetStaticBubbleActive(BattleActorNode node, bool active)
    {
        foreach (BattleStaticBubble bubble in staticBubbleIndex.GetValueOrDefault(node) ?? []) bubble.SceneObject.Active = active;
    }

    /// <summary>
    /// True if the tap met a node, even when no card opened; false beside the nodes or while taps
    /// are ignored.
    /// </summary>
    public bool OnClick(Vector2 position)
    {
        if (ignoreClick || hub == null || hub.battleCamera == null || hub.actorManager == null) return false;
        Vector3 world = hub.battleCamera.ScreenToWorld(new(position, hub.battleCamera.Near));
        BattleActorNode? node = hub.actorManager.GetNodeAtPosition(world.X, world.Y);
        if (node == null) DestroyBattleIntroductionBubble();
        else Show(node, (int)BattleIntroductionBubble.BubbleState.STATE_INTRADUCTION, "");
        return node != null;
    }
}
