/*
 * Checks how a material's values steer drawing: stencil, masks, blend factors, shader properties
 * and keywords, and what happens when a shader cannot be used. A test puts squares on a stage,
 * changes their materials and reads pixels from the drawn frame. Asking a renderer for Material
 * gives it a copy of its own, whereas SharedMaterial can serve several renderers. Faults in
 * shaders arrive as texts in stage.Messages, so those tests count the messages before they look at
 * the picture.
 */
namespace Engine.Tests;

public class MaterialTests
{
    [Fact]
    public void Stencil_values_of_a_material_shut_out_others()
    {
        using Stage stage = new();
        // The three squares lie within each other, from 20 to 60 wide, and are drawn in this
        // order: the window has to write its stencil value before the other two are tested against
        // it.
        SpriteRenderer window = stage.Square(Color.White, 20, 32, 20), hero = stage.Square(Color.Red, 32, 32, 40),
            rest = stage.Square(Color.Green, 32, 32, 60);
        (window.SortingOrder, hero.SortingOrder, rest.SortingOrder) = (0, 1, 2);
        Material m = window.Material!;
        m.SetInt("_Stencil", 5);
        m.SetInt("_StencilOp", (int)StencilOperation.Replace);
        m = hero.Material!;
        m.SetInt("_Stencil", 4);
        m.SetInt("_StencilReadMask", 4); // of 5 only this bit counts
        // Under the window 5 & 4 is 4 and equals the reference; elsewhere 0 & 4 is 0 and the hero
        // is shut out.
        m.SetInt("_StencilComp", (int)CompareFunction.Equal);
        m = rest.Material!;
        m.SetInt("_Stencil", 5);
        m.SetInt("_StencilComp", (int)CompareFunction.NotEqual);

        Texture p = stage.Draw();
        // The green square is drawn last, yet fails here because the stencil holds 5.
        p.Is(Color.Red, 20, 32);
        p.Is(Color.Green, 45, 32);

        // A second frame starts with a clean stencil.
        window.Enabled = false;
        // If the 5 of the first frame were still there, red would show here once more.
        stage.Draw().Is(Color.Green, 20, 32);
    }

    [Fact]
    public void Sprite_masks_show_inside_and_outside()
    {
        using Stage stage = new();
        stage.Square(Color.Red, 16, 32, 30).MaskInteraction = MaskInteraction.VisibleInside;
        stage.Square(Color.Green, 48, 32, 30).MaskInteraction = MaskInteraction.VisibleOutside;
        SpriteMask mask = new SceneObject("mask").Add<SpriteMask>();
        Texture disc = new(30, 10);
        // Rows 0 to 4 of 30 pixels are the 150 filled ones. With the sprite's middle at 32, 32
        // they cover x 17 to 47 and y 27 to 32; the unfilled rows above must not count as mask.
        disc.Edit(0, 0, 30, 5).Slice(0, 150).Fill(uint.MaxValue); // the lower half
        mask.Sprite = new(disc, new(0, 0, 30, 10), new(0.5f), 1);
        mask.Transform.Position = new(32, 32, 0);
        Texture p = stage.Draw();
        p.Is(Color.Red, 25, 30);
        // Within the mask's rectangle, but in its clear half: red stays hidden here, and green
        // shows at 40, 34 for the same reason.
        p.Is(Color.Black, 25, 34);
        p.Is(Color.Black, 10, 30);
        p.Is(Color.Black, 40, 30);
        p.Is(Color.Green, 40, 34);
        p.Is(Color.Green, 55, 30);
    }

    /// <summary>
    /// Red at half alpha over solid blue. The second row, for example, gives 0.5 * (1, 0, 0) + (0,
    /// 0, 1) = (0.5, 0, 1); the last multiplies red by blue, which leaves black.
    /// </summary>
    public static TheoryData<BlendMode, BlendMode, Color> Blends => new()
    {
        { BlendMode.SourceAlpha, BlendMode.OneMinusSourceAlpha, new(0.5f, 0, 0.5f) },
        { BlendMode.SourceAlpha, BlendMode.One, new(0.5f, 0, 1) },
        { BlendMode.One, BlendMode.Zero, new(1, 0, 0) },
        { BlendMode.TargetColor, BlendMode.Zero, new(0, 0, 0) },
    };

    [Theory, MemberData(nameof(Blends))]
    public void Blending_follows_the_materials_values(BlendMode source, BlendMode target, Color expected)
    {
        using Stage stage = new();
        stage.Square(Color.Blue, 32, 32);
        SpriteRenderer over = stage.Square(new(1, 0, 0, 0.5f), 32, 32);
        over.Material!.SetInt("_SrcBlend", (int)source);
        over.Material!.SetInt("_DstBlend", (int)target);
        stage.Draw().Is(expected, 32, 32);
    }

    [Fact]
    public void The_first_request_copies_the_shared_material_and_the_copy_dies_with_the_renderer()
    {
        using Stage stage = new();
        Material shared = new(Shader.Find("Sprite")!) { Name = "hero", Color = Color.Green };
        SpriteRenderer a = stage.Square(Color.White, 10, 32), b = stage.Square(Color.White, 30, 32);
        (a.SharedMaterial, b.SharedMaterial) = (shared, shared);
        // The copy is made here and takes the shared one's place in this renderer; b goes on using
        // the shared material and stays green.
        Material own = a.Material!;
        own.Color = Color.Red;
        Assert.NotSame(shared, own);
        Assert.Same(own, a.SharedMaterial);
        Assert.Same(own, a.Material);
        Texture p = stage.Draw();
        p.Is(Color.Red, 10, 32);
        p.Is(Color.Green, 30, 32);

        // A copied renderer looks the same and stays so when the first one goes.
        SpriteRenderer copy = EngineObject.Copy(a);
        copy.Transform.Position = new(50, 32, 0);
        EngineObject.DestroyNow(a.SceneObject);
        // The variable still holds its object; the comparison counts a destroyed one as null. The
        // shared material belongs to no renderer and lives on.
        Assert.True(own == null);
        Assert.True(shared != null);
        // The copy has to own a material by itself, or it would have lost its red together with
        // the first renderer.
        stage.Draw().Is(Color.Red, 50, 32);
    }

    const string striped = """
        #pragma property _Stripe 0 1 0 1
        #pragma keywords GRAY_ON
        uniform vec4 _Stripe;
        uniform vec4 _Shade;
        void main()
        {
            Result = _Stripe + _Shade;
        #ifdef GRAY_ON
            Result = vec4(0.5, 0.5, 0.5, 1.0);
        #endif
        }
        """;

    [Fact]
    public void A_value_comes_from_the_block_then_the_material_then_the_shader_then_all_shaders()
    {
        using Stage stage = new();
        SpriteRenderer r = stage.Square(Color.White, 32, 32);
        r.Material!.Shader = new Shader("Striped", striped);
        // Making a shader is enough to have it found by its name.
        Assert.Same(r.Material.Shader, Shader.Find("Striped"));
        // The default (0, 1, 0) plus a _Shade that nobody has set.
        stage.Draw().Is(Color.Green, 32, 32);
        Shader.Globals.SetColor("_Stripe", Color.White); // the shader's own default is nearer
        Shader.Globals.SetColor("_Shade", Color.Red);
        // The default stripe (0, 1, 0) plus the global shade (1, 0, 0): the white global stripe is
        // not used.
        stage.Draw().Is(new(1, 1, 0), 32, 32);
        r.Material.SetColor("_Stripe", Color.Blue);
        // Blue from the material replaces the default, and the red shade is still added.
        stage.Draw().Is(new(1, 0, 1), 32, 32);
        PropertyBlock block = new();
        block.SetColor("_Stripe", Color.Black);
        r.SetProperties(block);
        stage.Draw().Is(Color.Red, 32, 32);
        r.Material.EnableKeyword("GRAY_ON");
        stage.Draw().Is(Color.Gray, 32, 32);
        r.Material.DisableKeyword("GRAY_ON");
        // Without the block the material's blue counts again; the block had covered it, not
        // changed it.
        r.SetProperties(null);
        stage.Draw().Is(new(1, 0, 1), 32, 32);
    }

    public static TheoryData<string, string> Faults => new()
    {
        { striped.Replace("_Stripe + _Shade", "_Strip"), "(7): " },
        { "#pragma vertex\nvoid main() { Put(Position) }\n#pragma fragment\nvoid main() { Result = Color; }", "(2): " },
        { "#pragma quue 3000\nvoid main() { }", "(1): '#pragma quue 3000': queue" },
    };

    [Theory, MemberData(nameof(Faults))]
    public void A_broken_shader_is_named_once_with_its_line_and_still_shows(string text, string place)
    {
        using Stage stage = new();
        Shader shader = new("battle/hero.glsl", text);
        Assert.False(shader.Supported);
        stage.Square(Color.White, 32, 32).Material!.Shader = shader;
        // Two frames use the broken shader, but one message is expected: the fault must not be
        // told again in each frame.
        stage.World.Step(0);
        stage.World.Step(0);
        Assert.StartsWith("shader battle/hero.glsl" + place, Assert.Single(stage.Messages));
        stage.Messages.Clear();
        // The square appears in magenta in place of its shader's colour.
        stage.Draw().Is(new(1, 0, 1), 32, 32);
    }

    [Fact]
    public void Other_threads_are_told_that_they_cannot_draw()
    {
        using Stage stage = new();
        Shader shader = new("hero.glsl", "void main() { Result = Color; }");
        RenderTexture picture = new(4, 4);
        foreach (Action call in (Action[])
            [() => shader.WarmUp(), stage.Camera.Draw, () => picture.Read(), () => stage.Graphics.Clear(picture, Color.Red)])
        {
            // Declared within the loop, so that an exception from one call cannot pass for that of
            // the next. Join makes sure that it is set before it is read.
            Exception? told = null;
            Thread thread = new(() => told = Record.Exception(call));
            thread.Start();
            thread.Join();
            Assert.Contains("main thread", Assert.IsType<InvalidOperationException>(told).Message);
        }
        // The refused WarmUp must not have marked the shader as broken.
        Assert.True(shader.Supported); // nothing of it is left
        stage.Graphics.Clear(picture, Color.Red);
        picture.Read().Is(Color.Red, 2, 2);
    }

    [Fact]
    public unsafe void What_the_device_refuses_even_in_magenta_is_left_out()
    {
        using Stage stage = new();
        // Looks up the device's functions as usual but swaps glGetShaderiv for one that answers 0,
        // which for the compile status means failure. So even good shader text counts as refused.
        Silk.NET.OpenGL.GL real = stage.Graphics.Gl, refusing = Silk.NET.OpenGL.GL.GetApi(name =>
            name == "glGetShaderiv" ? (nint)(delegate* unmanaged<uint, uint, int*, void>)&Refuse : real.Context.GetProcAddress(name));
        stage.World.Graphics = new(refusing, 64, 64);
        stage.Square(Color.White, 32, 32).Material!.Shader = new Shader("hero.glsl", "void main() { Result = Color; }");
        stage.World.Step(0);
        Assert.Equal(2, stage.Messages.Count);
        stage.Messages.Clear();
        // Black, not magenta: the replacement shader was refused too, and the square is left out
        // without stopping the frame.
        stage.Draw().Is(Color.Black, 32, 32);

        // This attribute lets the address of the method be handed out as a native function
        // pointer; managed code cannot call it directly.
        [System.Runtime.InteropServices.UnmanagedCallersOnly]
        static void Refuse(uint shader, uint question, int* answer) => *answer = 0;
    }
}
