namespace Ostra.Battle;

/// <summary>The battle stands still on one hero, with something over him that draws the eye.</summary>
public abstract class SuspendEpisode : TemplateEpisode
{
    const string Stencil = "_Stencil", WriteMask = "_StencilWriteMask";

    public uint caster;
    /// <summary>It still does.</summary>
    public bool suspend;
    public SceneObject? maskGo;
    public BattleActorNode? node;
    public Material? mat, oriMat;

    public override void Play(bool main)
    {
        End();
        Role? role = caster < 13 ? player!.GetRole(caster, true) : player!.GetWeapon(caster, true);
        node = role?.node;
        if (node == null || !CanEnd) return; // nobody would ever end it
        BattleComponentHub hub = player.hub!;
        if (objectTemplate != null) ShowOver(node, hub);
        InstallMask(node);
        Listen(hub);
        if (hub.bubbleManager != null) hub.bubbleManager.DestroyBattleIntroductionBubble();
        suspend = true;
        BattleEvent.Tell(BattleEvent.OnBattleSuspend, tell => tell((int)caster));
    }

    protected abstract bool CanEnd { get; }

    /// <summary>Before scripts are told: a handler that they register then comes before its own.</summary>
    protected virtual void Listen(BattleComponentHub hub) { }

    void ShowOver(BattleActorNode node, BattleComponentHub hub)
    {
        maskGo = EngineObject.Copy(objectTemplate!, hub.Transform);
        maskGo.Active = true;
        maskGo.Transform.LocalPosition = Vector3.Zero;
        ParticleUtility.ReplaceMeshForNode(maskGo, node);
        if (maskGo.Transform.ChildCount > 0) maskGo.Transform.Child(0).Position = node.Transform.Position;
        Ostra.Common.GameSchemeProxy.LangUtil.TranslateGameObject(maskGo);
        Ostra.Common.GameSchemeProxy.LangUtil.SetFontSize(maskGo);
    }

    /// <summary>Marks the hero's cell in the stencil.</summary>
    public void InstallMask(BattleActorNode node)
    {
        MeshRenderer? renderer = node.Mask != null ? node.Mask.Get<MeshRenderer>() : null;
        if (renderer == null || renderer.SharedMaterial == null) return;
        oriMat = renderer.SharedMaterial;
        mat = new(oriMat);
        int marked = (int)mat.GetFloat(Stencil) | StencilBits.Halted;
        mat.SetFloat(Stencil, marked);
        mat.SetFloat(WriteMask, marked);
        renderer.SharedMaterial = mat;
    }

    public void UninstallMask(BattleActorNode node)
    {
        MeshRenderer? renderer = node.Mask != null ? node.Mask.Get<MeshRenderer>() : null;
        if (mat != null && renderer != null) renderer.SharedMaterial = oriMat;
        EngineObject.Destroy(mat);
        (mat, oriMat) = (null, null);
    }

    public override bool IsPlaying()
    {
        if (!suspend && node != null) End();
        return suspend;
    }

    public override void Stop() => End();

    protected virtual void End()
    {
        EngineObject.Destroy(maskGo);
        if (node != null) UninstallMask(node);
        (maskGo, node, suspend) = (null, null, false);
    }

    public override void Clear()
    {
        End();
        base.Clear();
    }
}

/// <summary>Until somebody taps the battle.</summary>
public class EpisodeSuspend : SuspendEpisode
{
    BattleInput? input; // the one that it listens to, though the field may be gone by then

    protected override bool CanEnd => player!.hub != null && player.hub.input != null;

    protected override void Listen(BattleComponentHub hub)
    {
        input = hub.input!;
        input.RegisterOnClickHandler(OnClick);
    }

    public bool OnClick(Vector2 pos)
    {
        suspend = false;
        BattleEvent.Tell(BattleEvent.OnClickBattleSuspend, tell => tell((int)caster));
        return true;
    }

    protected override void End()
    {
        if (input != null) input.DeregisterOnClickHandler(OnClick);
        input = null;
        base.End();
    }
}

/// <summary>Until a function of the scripts says false. It is asked each frame, and no more after that.</summary>
public class EpisodeSuspendNew : SuspendEpisode
{
    public Func<bool>? SuspendHandler;

    protected override bool CanEnd => SuspendHandler is not null;

    /// <summary>Of several the last one's answer counts.</summary>
    public void RegisterSuspendEndHandler(Func<bool> function) => SuspendHandler += function;

    public override bool IsPlaying()
    {
        if (suspend)
        {
            bool goesOn = false;
            BattleEvent.Tell(SuspendHandler, ask => goesOn = ask());
            suspend = goesOn;
        }
        return base.IsPlaying();
    }

    public override void Clear()
    {
        base.Clear();
        SuspendHandler = null;
    }
}
