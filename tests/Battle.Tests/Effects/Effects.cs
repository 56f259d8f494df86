using ContentBuilder;

namespace Battle.Tests;

/// <summary>Figures and effects that are no more than tests need.</summary>
static class Effects
{
    /// <summary>The names that battles use.</summary>
    public static void Layers(World world) => world.Drawing.Layers = new()
    {
        names = ["Default", "Snapshot"], sortingNames = ["Default", "Hud", "HeroLayer1", "HudLayer1", "Jumpout"],
    };

    public static Card Hero(BattleActorNode node)
    {
        SceneObject hero = EngineObject.Copy(Markup.Make<SceneObject>("""
            <object name="hero"><CardConfig/><SpriteRenderer/><Animator/></object>
            """), node.Transform);
        return hero.Get<Card>()!;
    }

    /// <summary>Holds whom it lies on.</summary>
    public static SceneObject Ice(int priority = 0) => Markup.Make<SceneObject>(
        $"""<object name="ice"><Particles/><ParticleBuff effects="Frozen" priority="{priority}"/></object>""");
}
