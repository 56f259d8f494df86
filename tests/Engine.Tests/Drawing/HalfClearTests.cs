/*
 * Checks that drawing into a texture and then showing it gives the same pixels as drawing straight
 * to the screen. The main theory draws the things of Hang directly, hides their layer from the
 * stage's camera, lets Photograph take them with a second camera, shows that picture in one of
 * several ways and compares both frames with Same. The other tests follow single half-clear values
 * through textures in textures and through camera backgrounds. Layers 5 and 6 keep the
 * photographed things and the things on screen apart.
 */
namespace Engine.Tests;

/// <summary>What cameras draw into a texture, and its way onto the screen.</summary>
public class HalfClearTests
{
    static readonly Color half = new(1, 1, 1, 0.5f);

    static Material Blended(BlendMode source, BlendMode target, string shader = "Sprite")
    {
        // The shader has to be known by this name: the result of Find is taken as not null.
        Material m = new(Shader.Find(shader)!);
        m.SetInt("_SrcBlend", (int)source);
        m.SetInt("_DstBlend", (int)target);
        return m;
    }

    /// <summary>
    /// Here x and y are the lower left corner, while stage.Square takes the middle; Quad(0, 0, 64)
    /// therefore covers the whole 64 by 64 view.
    /// </summary>
    static MeshRenderer Quad(float x, float y, float size)
    {
        MeshRenderer r = new SceneObject("mesh").Add<MeshRenderer>();
        r.SharedMesh = new Mesh
        {
            Vertices = [new(0, 0, 0), new(0, size, 0), new(size, size, 0), new(size, 0, 0)],
            UV = [new(0, 0), new(0, 1), new(1, 1), new(1, 0)],
            Triangles = [0, 1, 2, 0, 2, 3],
        };
        r.Transform.Position = new(x, y, 0);
        return r;
    }

    /// <summary>
    /// Half-clear things over nothing, over each other and over solid ones; light; a filter; a solid surface with holes in its picture.
    /// </summary>
    static void Hang(Stage stage, int layer, bool light)
    {
        // The places are chosen to overlap: the first two squares share x 10 to 22, and the
        // quarter-clear white one, y 20 to 32, sticks out two rows above the solid green one that
        // ends at 30. An index in this list is used below, so a new square belongs at the end.
        List<SpriteRenderer> all =
        [
            stage.Square(new(1, 0.4f, 0, 0.5f), 12, 32, 20), stage.Square(new(0, 0.4f, 1, 0.5f), 20, 32, 20),
            stage.Square(Color.Green, 40, 20, 20),
            stage.Square(new(1, 1, 1, 0.25f), 40, 26, 12), stage.Square(new(1, 0.5f, 0, 0.5f), 40, 44, 28),
            stage.Square(new(0.5f, 0.2f, 0.1f, 0.6f), 20, 50, 20),
            stage.Square(new(0.5f, 1, 0.5f, 0.5f), 36, 16, 8), stage.Square(new(1, 0.5f, 0.2f, 0.3f), 56, 8, 10),
        ];
        // Adds to what lies below: orange at half alpha brings (0.5, 0.25, 0).
        all[4].SharedMaterial = Blended(BlendMode.SourceAlpha, BlendMode.One);
        all[5].SharedMaterial = Blended(BlendMode.One, BlendMode.One);
        // Multiplies what lies below by its own colour, hence its place within the solid green
        // square.
        all[6].SharedMaterial = Blended(BlendMode.TargetColor, BlendMode.Zero);
        all[7].SharedMaterial = Blended(BlendMode.One, BlendMode.Zero);
        // These two add light and leave what is below undimmed.
        all[4].Enabled = all[5].Enabled = light;
        // The order follows the list, so what lies above what does not hang on the order of
        // making.
        for (int i = 0; i < all.Count; i++) (all[i].SortingOrder, all[i].SceneObject.Layer) = (i, layer);
    }

    static RenderTexture Photograph(Stage stage, int layer, params Type[] effects)
    {
        // Switched off, the camera takes no part in the stage's frames and draws when Draw is
        // called below. With size 32 and a target of 64 pixels one unit is one pixel, as on the
        // stage, so the picture can be laid over the view without scaling.
        Camera c = new SceneObject("photographer").Add<Camera>();
        (c.Enabled, c.Orthographic, c.OrthographicSize, c.LayerMask, c.Background) = (false, true, 32, 1 << layer, Color.Clear);
        c.Transform.Position = stage.Camera.Transform.Position;
        c.Target = new RenderTexture(64, 64) { Filter = TextureFilter.Point };
        foreach (Type effect in effects) c.SceneObject.Add(effect);
        c.Draw();
        return c.Target;
    }

    /// <summary>
    /// Compares the three lower bytes of a pixel and leaves out the top one. Drawing by way of a
    /// texture rounds more than once, so a difference of 3 in 255 is let pass. The message takes
    /// the textures to be 64 pixels wide.
    /// </summary>
    static void Same(Texture expected, Texture actual)
    {
        for (int i = 0; i < expected.Pixels.Length; i++)
            for (int shift = 0; shift < 24; shift += 8)
            {
                int a = (int)(expected.Pixels[i] >> shift & 255), b = (int)(actual.Pixels[i] >> shift & 255);
                Assert.True(Math.Abs(a - b) <= 3,
                    $"at {i % 64}, {i / 64}: {expected.GetPixel(i % 64, i / 64)} became {actual.GetPixel(i % 64, i / 64)}");
            }
    }

    public static TheoryData<string> Showers =>
        ["sprite", "mesh", "image", "own sampling", "already multiplied", "read and shown", "copied", "through effects"];

    /// <summary>Drawn on the screen itself or first into a clear texture: the player sees no difference.</summary>
    [Theory, MemberData(nameof(Showers))]
    public void A_picture_drawn_into_a_texture_looks_as_if_it_were_drawn_where_it_is_shown(string by)
    {
        using Stage stage = new();
        // Not black: over black a picture that lost its transparency could look right, since the
        // ground adds nothing there.
        stage.Camera.Background = new(0.2f, 0.3f, 0.4f);
        Hang(stage, 5, light: by != "read and shown"); // an ordinary picture has no place for light that falls on nothing
        Texture expected = stage.Draw();

        // From here on the things of layer 5 can reach the screen through the picture alone.
        stage.Camera.LayerMask = ~(1 << 5);
        RenderTexture picture = by == "through effects" ? Photograph(stage, 5, typeof(Softly), typeof(Softly)) : Photograph(stage, 5);
        switch (by)
        {
            case "sprite" or "through effects": stage.Square(Color.White, 32, 32, 64, picture); break;
            case "mesh":
                MeshRenderer mesh = Quad(0, 0, 64);
                // The ordinary blending is asked for by hand, with a shader other than the
                // sprites'.
                mesh.SharedMaterial = Blended(BlendMode.SourceAlpha, BlendMode.OneMinusSourceAlpha, "Unlit");
                mesh.SharedMaterial.MainTexture = picture;
                break;
            case "image":
                Canvas canvas = new SceneObject("Canvas", layout: true).Add<Canvas>();
                RawImage image = new SceneObject("image", canvas.Transform, layout: true).Add<RawImage>();
                (image.Layout.SizeDelta, image.Texture) = (new(64), picture);
                break;
            // A shader that samples the texture itself, without help from the engine's own
            // functions, must get the same result.
            case "own sampling":
                stage.Square(Color.White, 32, 32, 64, picture).Material!.Shader =
                    new("Own", "void main() { Result = texture(_MainTex, UV) * Color; }");
                break;
            // The source factor One says that the colour already holds its alpha; it must not be
            // multiplied a second time.
            case "already multiplied":
                stage.Square(Color.White, 32, 32, 64, picture).SharedMaterial = Blended(BlendMode.One, BlendMode.OneMinusSourceAlpha);
                break;
            case "read and shown":
                Texture read = picture.Read();
                read.Filter = TextureFilter.Point;
                stage.Square(Color.White, 32, 32, 64, read);
                break;
            // Goes through a second render texture of the same size, so the copy too has to remain
            // recognisable as a camera's picture.
            case "copied":
                RenderTexture copy = new(64, 64) { Filter = TextureFilter.Point };
                stage.Graphics.Copy(picture, copy);
                stage.Square(Color.White, 32, 32, 64, copy);
                break;
        }
        Same(expected, stage.Draw());
    }

    /// <summary>
    /// Halves the sum of two colours. Put on a camera twice, it hands the picture through two
    /// passes, and the test expects it to come out unchanged.
    /// </summary>
    sealed class Softly : Component, IImageEffect
    {
        public void Rework(RenderTexture source, RenderTexture target)
        {
            Shader shader =
                new("Softly",
                    "#pragma property _SrcBlend 1\n#pragma property _DstBlend 0\nvoid main() { Result = (MainColor() + texture(_MainTex, UV)) * 0.5; }");
            World.Current.Graphics!.Copy(source, target, new(shader));
        }
    }

    [Fact]
    public void A_fading_picture_fades_evenly_and_can_be_read()
    {
        using Stage stage = new();
        stage.Square(new(1, 0.5f, 0, 0.5f), 32, 32, 40).SceneObject.Layer = 5;
        stage.Camera.LayerMask = ~(1 << 5);
        RenderTexture picture = Photograph(stage, 5);
        Color read = picture.Read().GetPixel(32, 32);
        // The colour read back is the one the square was given. Were it still multiplied by its
        // alpha it would be (0.5, 0.25, 0, 0.5), far outside the tolerance.
        Assert.True(Vector4.Distance(new(1, 0.5f, 0, 0.5f), read.ToVector()) < 0.02f, $"{read}");

        SpriteRenderer shown = stage.Square(half, 32, 32, 64, picture);
        // Alpha 0.5 times 0.5 leaves a quarter of (1, 0.5, 0) over black: (0.25, 0.125, 0).
        stage.Draw().Is(new(0.25f, 0.125f, 0), 32, 32);

        // Half-clear over half-clear over half-clear: textures in textures.
        shown.SceneObject.Layer = 6;
        // Hides layers 5 and 6, so neither the square nor its first picture is drawn directly. The
        // white square adds no fading of its own, and the result has to stay the same.
        stage.Camera.LayerMask = ~(3 << 5);
        stage.Square(Color.White, 32, 32, 64, Photograph(stage, 6));
        stage.Draw().Is(new(0.25f, 0.125f, 0), 32, 32);
    }

    [Fact]
    public void A_cameras_background_is_the_same_in_a_texture_and_solid_unless_it_says_otherwise()
    {
        using Stage stage = new();
        Camera c = new SceneObject("second").Add<Camera>();
        // Kept before the background is changed, as the first picture is compared with it.
        Color usual = c.Background;
        c.Target = new(8, 8);
        c.Draw();
        stage.Square(Color.White, 16, 32, 20, c.Target);
        c.Background = new(1, 0, 0, 0.5f);
        // A new target, because the first square still shows the old one.
        c.Target = new(8, 8);
        c.Draw();
        stage.Square(Color.White, 48, 32, 20, c.Target);
        c.Enabled = false;
        Texture p = stage.Draw();
        p.Is(usual, 16, 32);
        // Half-clear red over the black stage gives half the red.
        p.Is(new(0.5f, 0, 0), 48, 32);

        // The screen lets nothing through, whatever stands behind the window; a picture of it neither.
        (stage.Camera.LayerMask, stage.Camera.Background) = (0, new(0, 1, 0, 0.5f));
        // With layer mask 0 nothing but the background is left, and its alpha of 0.5 must neither
        // darken the green nor stay in the pixel.
        Assert.Equal(Color.Green, stage.Draw().GetPixel(1, 1));
        stage.Camera.SceneObject.Add<Softly>();
        Assert.Equal(Color.Green, stage.Draw().GetPixel(1, 1));
    }
}
