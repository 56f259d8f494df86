/*
 * Checks what decides which drawn thing covers another: sorting layer, then order, then the
 * material's queue, then distance, then the time of coming. Sprites overlap on a stage, and the
 * colour of a shared pixel tells which one won. Panel enters the same list through
 * World.Drawing.Add, which shows that the rule holds beyond sprites. The last two tests guard the
 * cost of a frame: its draw calls and its allocations.
 */
namespace Engine.Tests;

/// <summary>Who is drawn above whom, in one list for all.</summary>
public class OrderTests
{
    /// <summary>Stands for a canvas: a square of its own that asks for its place in the list itself.</summary>
    sealed class Panel(Color color, int layer, int order, float z, bool overScreen = false) : IDrawn
    {
        readonly Geometry geometry = new();

        public void Draw(DrawList list)
        {
            // Draw is asked for more than one list; the panel enters the one that matches its own
            // kind and stays out of the other.
            if (list.OverScreen != overScreen) return;
            // The geometry is kept between frames and filled anew; without clearing it would gain
            // a quad with every call.
            geometry.Clear();
            geometry.AddQuad(new(27, 27, 10, 10), new(0, 0, 1, 1), color.ToBytes());
            ref DrawItem item = ref list.Add();
            (item.SortingLayer, item.SortingOrder, item.Distance, item.Geometry) = (layer, order, list.DistanceTo(new(0, 0, z)), geometry);
        }
    }

    /// <summary>
    /// After the rule's name come layer, order, queue and z of the red square, then the same four
    /// for the green one. A row sets the deciding value for green and often a weaker one against
    /// it: in the third, red is nearer with z -5 against 5, but queue 3001 beats 3000.
    /// </summary>
    public static TheoryData<string, string, int, int, float, int, int, int, float> Rivals => new()
    {
        // red: sorting layer, order, z, queue; green: the same; green comes later and has to lie above
        { "as they came", "Default", 0, 3000, 0, 0, 0, 3000, 0 },
        { "the nearer one", "Default", 0, 3000, 1, 0, 0, 3000, 0 },
        { "the queue before the distance", "Default", 0, 3000, -5, 0, 0, 3001, 5 },
        { "the order before the queue", "Default", 0, 3500, 0, 0, 1, 3000, 0 },
        { "the layer before the order", "Below", 32000, 3000, 0, 0, -32000, 3000, 0 },
    };

    [Theory, MemberData(nameof(Rivals))]
    public void The_later_place_lies_above(string rule, string layer, int order, int queue, float z, int layer2, int order2, int queue2,
        float z2)
    {
        using Stage stage = new();
        // Green gives its layer as the number 0, which has to rank above "Below" although that
        // name comes first here.
        stage.World.Drawing.Layers.sortingNames = ["Below", "Default", "Above"];
        SpriteRenderer red = stage.Square(Color.Red, 32, 32);
        (red.SortingLayer, red.SortingOrder, red.Transform.Position) = (layer, order, new(32, 32, z));
        red.Material!.Queue = queue;

        // Against another sprite, in both orders of making, and against a canvas.
        SpriteRenderer green = stage.Square(Color.Green, 32, 32);
        (green.SortingLayerNumber, green.SortingOrder, green.Transform.Position) = (layer2, order2, new(32, 32, z2));
        green.Material!.Queue = queue2;
        stage.Draw().Is(Color.Green, 32, 32);
        // Switching red off and on makes it the latest to come. That may decide a tie, so the
        // first row is left out; elsewhere it must change nothing.
        if (rule != "as they came")
        {
            red.Enabled = false;
            red.Enabled = true;
            stage.Draw().Is(Color.Green, 32, 32);
        }
        // A panel sets no queue, so it cannot take green's place in the row where green wins by
        // its queue.
        if (queue2 != 3000) return;
        EngineObject.DestroyNow(green.SceneObject);
        stage.Draw().Is(Color.Red, 32, 32);
        stage.World.Drawing.Add(new Panel(Color.Blue, layer2, order2, z2));
        stage.Draw().Is(Color.Blue, 32, 32);
    }

    [Fact]
    public void A_canvas_can_stand_between_sprites_and_another_over_the_screen()
    {
        using Stage stage = new();
        stage.World.Drawing.Add(new Panel(Color.Blue, 0, 1, 0));
        SpriteRenderer front = stage.Square(Color.Green, 27, 27, 6);
        front.SortingOrder = 2;
        stage.Square(Color.Red, 32, 32, 30).SortingOrder = 0;
        Texture p = stage.Draw();
        // Red covers 17 to 47, blue 27 to 37 and green 24 to 30, so 28, 28 lies in all three and
        // shows the highest order.
        p.Is(Color.Red, 40, 40);
        p.Is(Color.Blue, 32, 32);
        p.Is(Color.Green, 28, 28);

        front.SortingOrder = 32767;
        // Order -5 against 32767: being over the screen outweighs any order among the sprites.
        stage.World.Drawing.Add(new Panel(Color.Yellow, 0, -5, 0, overScreen: true));
        stage.Draw().Is(Color.Yellow, 28, 28);
    }

    [Fact]
    public void Sprites_of_many_pictures_are_one_call()
    {
        using Stage stage = new();
        // Every square has a texture of its own size. As 7 and 40 share no factor, i * 7 % 40
        // gives 40 different orders that do not follow the making.
        for (int i = 0; i < 40; i++)
            stage.Square(Color.White, 3 + i % 8 * 8, 3 + i / 8 * 8, 6, Stage.Plain(3 + i, 3 + i, new(i / 40f, 1, 0))).SortingOrder = i * 7
                % 40;
        Texture p = stage.Draw();
        for (int i = 0; i < 40; i++) p.Is(new(i / 40f, 1, 0), 3 + i % 8 * 8, 3 + i / 8 * 8);
        Assert.Equal(1, stage.Graphics.DrawCalls);
    }

    [Fact]
    public void A_frame_in_which_nothing_changes_allocates_nothing()
    {
        using Stage stage = new();
        for (int i = 0; i < 100; i++) stage.Square(Color.White, i % 10 * 6, i / 10 * 6, 5).SortingOrder = i * 7 % 100;
        // Some frames go first, so that what is set up once or grows to its size is not counted.
        for (int i = 0; i < 3; i++) stage.World.Step(0.02);
        Assert.Equal(0, Garbage.Of(() =>
        {
            for (int i = 0; i < 10; i++) stage.World.Step(0.02);
        }));
    }
}
