#if !GAME_TRACKS
namespace Ostra.Hotfix;
#endif

/// <summary>A hero leaps out of his cell, towards the viewer.</summary>
public class JumpoutTrack : NodeTrack;

public class JumpoutClip : NodeClip<JumpoutBehaviour>;

/// <summary>
/// While the hero's own card fades out, a second one fades in before the whole scene. It may come late, from the pool; until then nothing
/// is seen of the leap.
/// </summary>
[Authored]
public class JumpoutBehaviour : NodeBehaviour
{
    /// <summary>What happens to one of the two cards, over the clip's length.</summary>
    [Authored]
    public struct Param
    {
        public Curve? alphaCurve;
        public int alphaLayer;
        public Curve? scaleCurve;
        public float scaleFactor;
        public string? animatorTrigger;
        /// <summary>The part of the clip after which the trigger is set.</summary>
        public float animationDelay;
    }

    public Param inner, outter; // scripts and saved skills spell it so
    public int jumpoutLayer;

    [Runtime] public Card? jumperCard;
    [Runtime] public bool innerAnimated, outterAnimated, bDisposed, bUseCache;
    [Runtime] public Transform? jumpout;
    Vector3 pos;
    bool begun;

    BattleJumpoutManager? Manager =>
        node != null && node.manager != null && node.manager.hub != null ? node.manager.hub.jumpoutManager : null;

    public override void OnGraphStart(TimelineNode clip)
    {
        bDisposed = false;
        if (node == null) return;
        string? hero = node.role?.res; // none for one who is only tried out
        bUseCache = hero is not null;
        BattleJumpoutManager? manager = Manager;
        if (node.card == null || manager == null) return;
        jumpout = manager.AllocJumpoutNode();
        jumpout.Position = pos = node.Transform.Position;
        if (!bUseCache)
        {
            SceneObject copy = EngineObject.Copy(node.card.SceneObject);
            if (!MakeJumper(copy)) EngineObject.DestroyNow(copy);
        }
        else
            GameObjectPool.GetAsyncWithCache(CachedGameObjectPool.Cached_Type_Character, hero!, null, jumper =>
            {
                if (jumper == null) return;
                if (bDisposed || !MakeJumper((SceneObject)jumper))
                    GameObjectPool.ReleaseWithCache(CachedGameObjectPool.Cached_Type_Character, jumper);
            }, false);
    }

    /// <summary>False if there is no place for him, or nothing to show.</summary>
    bool MakeJumper(SceneObject hero)
    {
        BattleJumpoutManager? manager = Manager;
        hero.Active = true;
        if (manager == null || jumpout == null || hero.Get<Card>() is not { Alive: true } card) return false;
        jumperCard = card;
        node!.Fit(jumperCard, manager.GetJumpBounds(node), jumpout);
        if (node.card != null) node.card.avatar = jumperCard;
        jumperCard.SetupLayer(jumpoutLayer);
        jumperCard.SetupStencil(1, 0);
        jumperCard.SetupSortingLayerName("Jumpout");
        jumperCard.SetSpriteAlpha(0, outter.alphaLayer);
        return true;
    }

    public override void OnEnter(TimelineNode clip, TimelineFrame frame) { } // for scripts to replace

    public override void OnFrame(TimelineNode clip, TimelineFrame frame, EngineObject? bound)
    {
        if (jumperCard == null) return;
        begun = true;
        float u = clip.Part;
        if (jumpout != null) jumpout.Position = pos;
        if (node != null && node.card != null) Show(node.card, inner, u);
        Show(jumperCard, outter, u);
        KeepInScene();
        if (!outterAnimated) outterAnimated = Trigger(jumperCard, outter, u);
        if (!innerAnimated && node != null && node.card != null) innerAnimated = Trigger(node.card, inner, u);
    }

    static void Show(Card card, Param param, float u)
    {
        if (param.alphaCurve is not null) card.SetSpriteAlpha(param.alphaCurve.Evaluate(u), param.alphaLayer);
        Transform? place = card.Transform.Parent;
        if (param.scaleCurve is not null && place != null) place.LocalScale = new(param.scaleCurve.Evaluate(u) * param.scaleFactor);
    }

    static bool Trigger(Card card, Param param, float u)
    {
        if (string.IsNullOrEmpty(param.animatorTrigger) || u < param.animationDelay || card.animator == null) return false;
        card.animator.SetTrigger(param.animatorTrigger);
        return true;
    }

    void KeepInScene()
    {
        if (node == null || node.manager == null || jumpout == null || jumperCard!.config == null) return;
        Matrix4x4 toSpace = LocalMatrix(jumperCard.Transform) * LocalMatrix(jumpout);
        CardConfig config = jumperCard.config;
        Vector3 lower = Vector3.Transform(new Vector3(config.center - config.size * 0.5f, 0), toSpace);
        Vector3 upper = Vector3.Transform(new Vector3(config.center + config.size * 0.5f, 0), toSpace);
        Matrix4x4 fromWorld = jumpout.Parent != null ? jumpout.Parent.ToLocal : Matrix4x4.Identity;
        Bounds scene = node.manager.sceneBounds;
        Vector3 min = Vector3.Transform(scene.Min, fromWorld), max = Vector3.Transform(scene.Max, fromWorld);
        (lower, upper) = (Vector3.Min(lower, upper), Vector3.Max(lower, upper)); // he may look to the left
        jumpout.LocalPosition += new Vector3(Shift(lower.X, upper.X, min.X, max.X), Shift(lower.Y, upper.Y, min.Y, max.Y), 0);

        static float Shift(float lower, float upper, float min, float max) => upper > max ? max - upper : lower < min ? min - lower : 0;
    }

    static Matrix4x4 LocalMatrix(Transform t) => Matrix4x4.CreateScale(t.LocalScale)
        * Matrix4x4.CreateFromQuaternion(t.LocalRotation) * Matrix4x4.CreateTranslation(t.LocalPosition);

    public override void OnGraphStop(TimelineNode clip)
    {
        bDisposed = true;
        Card? own = node != null && node.card != null ? node.card : null;
        if (begun && own != null) Show(own, inner, 1); // also when it was stopped in its midst
        if (jumperCard != null)
        {
            if (bUseCache)
            {
                jumperCard.SetSpriteAlpha(1, outter.alphaLayer);
                jumperCard.MarkResetting(CardResetting.CardColor);
                jumperCard.MarkResetting(CardResetting.SortingLayer);
                jumperCard.Reset();
                GameObjectPool.ReleaseWithCache(CachedGameObjectPool.Cached_Type_Character, jumperCard.SceneObject);
            }
            else
            {
                GameObjectPool.CheckRef(jumperCard.SceneObject);
                EngineObject.DestroyNow(jumperCard.SceneObject);
            }
            if (own != null) own.avatar = null;
        }
        jumperCard = null;
        if (jumpout != null) jumpout.LocalScale = Vector3.One; // the next one is fitted into it
        BattleJumpoutManager? manager = Manager;
        if (manager != null && jumpout != null) manager.ReleaseJumpoutNode(jumpout);
        jumpout = null;
    }
}
