/*
 * Cards are built from a small markup hero and checked for their part lists, materials, fit into a
 * box, drawing order, layers, stencil and looks. Make copies the markup into a fresh card for each
 * use, and At finds the renderer of a named child. The parts differ on purpose in layer, sorting
 * order, activity and renderer type, and the expected numbers follow from these values. Log
 * messages are collected in said, which the constructor hooks up and Dispose releases again.
 */
using ContentBuilder;

namespace Battle.Tests;

public sealed class CardTests : IDisposable
{
    /// <summary>
    /// These are the layer numbers written in the markup below, and the keys of card.materials.
    /// </summary>
    const int model = 8, background = 10;
    /// <summary>
    /// leg is inactive and has a MeshRenderer beside its sprite mesh, sky is the only part on the
    /// background layer, and all is a combiner with the highest order. Changing an order here
    /// changes the expected ranges.
    /// </summary>
    const string graySwitch = "_EnableGray", parts = """
        <object name="hero" layer="8">
          <CardConfig anchor="0 3" center="0 2" size="2 4" shifaPoint="1 2" shoujiPoint="0 1"/>
          <object name="arm" layer="8"><SpriteMeshInstance sortingOrder="3"/></object>
          <object name="leg" layer="8" active="false"><SpriteMeshInstance sortingOrder="-2"/><MeshRenderer/></object>
          <object name="sky" layer="10"><SpriteRenderer sortingOrder="1"/></object>
          <object name="all" layer="8"><SkinnedMeshCombiner sortingOrder="9"/></object>
          <object name="body" layer="8"><MeshRenderer sortingOrder="5"/></object>
        </object>
        """;

    readonly World world = new();
    readonly List<string> said = [];

    public CardTests()
    {
        // Layer 10 gets the name BattleActorModelBg, the rest are l0, l1 and so on; the background
        // tests need this name at this index.
        world.Drawing.Layers = new() { names = [.. Enumerable.Range(0, 12).Select(i => i == background ? "BattleActorModelBg" : $"l{i}")],
            sortingNames = ["Default", "HeroLayer1"] };
        Log.Message += Note;
    }

    public void Dispose()
    {
        Log.Message -= Note;
        world.Dispose();
    }

    void Note(LogMessage m) => said.Add(m.Text);

    static Card Make(string markup = parts) => EngineObject.Copy(Markup.Make<SceneObject>(markup))!.Get<Card>()!;
    static Component At(Card card, string name) => card.Transform.Find(name)!.SceneObject.Get<Renderer>()!;

    [Fact]
    public void A_card_knows_its_parts_and_gives_them_materials_of_its_own()
    {
        Card card = Make();
        Assert.Equal([At(card, "arm"), At(card, "leg")], card.spriteMeshes);
        Assert.Equal([At(card, "body")], card.meshes); // the other one belongs to its sprite mesh
        Assert.Single(card.combiners);
        Assert.Equal(2, card.materials[model].Count); // one for all sprite meshes
        Assert.Same(((Renderer)At(card, "arm")).SharedMaterial, ((Renderer)At(card, "leg")).SharedMaterial);

        // With an offline Card in the markup, the MeshRenderer of leg is no longer left out: body
        // and leg make two.
        Card whole = Make(parts.Replace("</CardConfig>", "").Replace("<CardConfig", "<Card isOffline=\"true\"/><CardConfig"));
        Assert.Equal(2, whole.meshes.Length);

        Material own = card.materials[model][0];
        EngineObject.DestroyNow(card.SceneObject);
        // Objects are tested with the engine's own truth value, which turns false once they are
        // destroyed; the step gives that time to happen.
        world.Step(0.02f);
        Assert.False(own);
        Assert.Empty(card.materials);
    }

    /// <summary>
    /// The box reaches from 8 to 12 in x and from 10 to 20 in y; the card from -1 to 1 and from 0
    /// to 4. By width the scale is 4 / 2 = 2 and the card 8 high: UpperFit puts y at 20 - 8 = 12,
    /// MiddleFit at 15 - 4 = 11, LowerFit at 10. By height it is 10 / 4 = 2.5 and the card 5 wide:
    /// FitLeft puts x at 8 + 2.5 = 10.5, FitRight at 12 - 2.5 = 9.5.
    /// </summary>
    [Theory]
    [InlineData(CardConfig.Alignment.UpperFit, 2, 10, 12)] // 4 wide: twice the size; the upper edge at 20
    [InlineData(CardConfig.Alignment.MiddleFit, 2, 10, 11)]
    [InlineData(CardConfig.Alignment.LowerFit, 2, 10, 10)]
    [InlineData(CardConfig.Alignment.FitLeft, 2.5f, 10.5f, 10)]
    [InlineData(CardConfig.Alignment.FitRight, 2.5f, 9.5f, 10)]
    [InlineData(CardConfig.Alignment.HeadFit, 2, 10, 12)] // higher than the card: one edge holds
    [InlineData(CardConfig.Alignment.Auto, 2.5f, 10, 10)] // narrower than the card: by height, the head in the middle
    public void A_card_is_fitted_into_a_box(CardConfig.Alignment alignment, float scale, float x, float y)
    {
        Card card = Make();
        card.config!.aligment = alignment;
        Transform space = new SceneObject("node").Transform;
        // The parent is moved by 3 so that world and local positions differ; hence x - 3 below.
        space.Position = new(3, 0, 0);
        card.SetupTransform(new(new(10, 15, 0), new(4, 10, 0)), space);
        Assert.Equal((space, new Vector3(x - 3, y, 0), new Vector3(scale)),
            (card.Transform.Parent, card.Transform.LocalPosition, card.Transform.LocalScale));
        // The anchor lies 3 above the card's origin and grows with the scale: for UpperFit 12 + 3
        // * 2 = 18.
        Assert.Equal(new Vector3(x, y + 3 * scale, 0), card.LocalToSpace(card.config.anchor, null));
        Assert.Equal(new Vector2(x - 3, y + 3 * scale), card.GetAnchorPoint(space));
    }

    [Fact]
    public void What_can_not_be_fitted_is_said_and_left()
    {
        Card card = new SceneObject("bare").Add<Card>();
        card.SetupTransform(default, null);
        // Missing config and missing space are both reported instead of thrown, and the card can
        // still be asked for its range.
        Assert.Equal(["bare has no CardConfig.", "Config is null name:bare", "space is null"], said);
        card.GetSortingOrderRange(out int min, out int max);
        Assert.Equal((0, 0, 0), (min, max, card.GetSortingOrderRange()));
    }

    [Fact]
    public void The_drawing_order_moves_as_a_whole()
    {
        Card card = Make();
        card.GetSortingOrderRange(out int min, out int max);
        // The inactive leg counts with its -2, and both ends are included: 5 - (-2) + 1 = 8.
        Assert.Equal((-2, 5, 8), (min, max, card.GetSortingOrderRange())); // without the combiner
        card.SetupSortingOrderOffset(1000);
        // The offset is added to each part's own order, 3 and 9, and reaches the combiner too
        // although the range leaves it out.
        Assert.Equal((1003, 1009), (((Renderer)At(card, "arm")).SortingOrder, ((Renderer)At(card, "all")).SortingOrder));
        card.RevertSortingOrderOffset();
        Assert.Equal((3, 9), (((Renderer)At(card, "arm")).SortingOrder, ((Renderer)At(card, "all")).SortingOrder));

        card.SetupSortingLayerName("HeroLayer1");
        // Two flags are marked, but only the layer is reset below, so the colour flag must remain.
        card.MarkResetting(CardResetting.SortingLayer | CardResetting.CardColor);
        Assert.All((string[])["arm", "sky", "all", "body"], n => Assert.Equal("HeroLayer1", ((Renderer)At(card, n)).SortingLayer));
        card.ResetSortingLayer();
        Assert.Equal(("Default", CardResetting.CardColor), (((Renderer)At(card, "sky")).SortingLayer, card.resetFlag));
    }

    [Fact]
    public void Layers_are_shown_and_cut_by_masks()
    {
        Card card = Make();
        ((SpriteMeshInstance)At(card, "leg")).Combined = true;
        card.SetupLayer(1 << model);
        // leg stays hidden although its layer is in the mask, because it is marked as Combined.
        Assert.Equal((true, false, false), (Shown("arm"), Shown("leg"), Shown("sky")));
        card.SetBackgroudActive(true);
        Assert.Equal((true, true), (Shown("arm"), Shown("sky")));

        card.SetupStencil(4, 1 << model);
        // A layer in the mask takes 4 both as reference and as read mask; the background isn't in
        // it and must not get these values.
        Assert.Equal((4, 4, 3), Stencil(model));
        Assert.Equal((1, 255, 8), Stencil(background));

        bool Shown(string name) => card.Transform.Find(name)!.SceneObject.Active;
        (int, int, int) Stencil(int layer)
        {
            Material m = card.materials[layer][0];
            return (m.GetInt("_Stencil"), m.GetInt("_StencilReadMask"), m.GetInt("_StencilComp"));
        }
    }

    [Fact]
    public void Looks_are_changed_and_put_back()
    {
        Card card = Make();
        Material m = card.materials[model][0];
        // The switch starts at 0 so that the change to 1 can be seen.
        m.SetFloat(graySwitch, 0);
        card.SetGrayness(0.5f);
        // Half gray only sets the amount; the keyword comes with full gray.
        Assert.Equal((0.5f, false), (m.GetFloat("_Grayness"), m.HasKeyword("GRAY_ON")));
        card.SetGrayness(1);
        Assert.Equal((1, true), (m.GetFloat(graySwitch), m.HasKeyword("GRAY_ON")));
        Assert.False(card.materials[background][0].HasKeyword("GRAY_ON")); // it doesn't know it

        SpriteMeshInstance arm = (SpriteMeshInstance)At(card, "arm");
        SpriteRenderer sky = (SpriteRenderer)At(card, "sky");
        // -1 has all bits set and so means all layers.
        card.SetSpriteColor(new(1, 0, 0), -1);
        card.SetSpriteAlpha(0.25f, -1);
        // SetSpriteColor reaches the sprite mesh but not the SpriteRenderer, which stays white;
        // the alpha reaches both.
        Assert.Equal((new Color(1, 0, 0, 0.25f), new Color(1, 1, 1, 0.25f)), (arm.Color, sky.Color));
        card.SetSpriteAlpha(0.5f, 1 << background);
        Assert.Equal((0.25f, 0.5f), (arm.Color.A, sky.Color.A));

        card.MarkResetting(CardResetting.Grayness | CardResetting.CardColor);
        card.Reset();
        Assert.Equal((0, false, Color.White), (m.GetFloat("_Grayness"), m.HasKeyword("GRAY_ON"), arm.Color));
        Assert.Equal(CardResetting.None, card.resetFlag);
    }

    [Fact]
    public void A_second_life_begins_with_the_templates_materials()
    {
        Card card = Make();
        Renderer arm = (Renderer)At(card, "arm");
        Material shared = new(Shader.Find("Sprite")!);
        // The card lets go of its copies first, so that the renderer can be given a known template
        // material for the next life.
        card.Clear();
        arm.SharedMaterial = shared;
        card.Initialize();
        // The second call finds the card's own copy on the renderer. If it took that for the
        // template, Clear would put back the wrong material.
        card.Initialize();
        Assert.NotSame(shared, arm.SharedMaterial);
        card.Clear();
        world.Step(0.02f);
        Assert.Same(shared, arm.SharedMaterial);
        // Clear may destroy only the copies; the template belongs to others.
        Assert.True(shared);
        card.SetDissolve(1); // there is nothing left to change
    }
}
