/*
 * Checks strokes from the recognizer up to what they do in a battle. Recorded strokes go straight
 * to the recognizer of PlayerMgr, bent as different hands would draw them; the other tests draw
 * through Bout in several window sizes and picture rates, or call a skill directly, and look at
 * where hero, camera and enemies end up. Points are in pixels of a picture 1920 high, which
 * Bout.Draw scales to the window.
 */
using System.Globalization;
using System.Numerics;
using DovrikEnter;

namespace MiniGames.Tests.DrawnPunch;

public sealed class StrokeTests
{
    static IEnumerable<(string Shape, List<Vector2> Points)> Strokes
    {
        get
        {
            using Stream file = typeof(StrokeTests).Assembly.GetManifestResourceStream("strokes.txt")!;
            foreach (string line in new StreamReader(file).ReadToEnd().Split('\n'))
            {
                // A line is a shape and its points: "None 1,2 3.5,4" gives None with (1, 2) and
                // (3.5, 4). Numbers are read with a decimal point, whatever the machine's language
                // is.
                if (line.Length == 0 || line[0] == '#') continue;
                string[] words = line.Split(' ');
                yield return (words[0], [.. words[1..].Select(w => w.Split(',')).Select(xy =>
                    new Vector2(float.Parse(xy[0], CultureInfo.InvariantCulture), float.Parse(xy[1], CultureInfo.InvariantCulture)))]);
            }
        }
    }

    /// <summary>The same strokes by hands that draw aslant, narrow or wide, and of any size.</summary>
    static readonly (float Aslant, float Wide, float Size)[] hands =
        [(0, 1, 1), (-15, 1, 0.02f), (15, 1, 9), (0, 0.7f, 1), (0, 1.4f, 1)];

    [Fact]
    public void Shapes_are_known_however_they_are_drawn_and_strokes_are_none()
    {
        using Bout bout = new();
        // The recognizer is taken from PlayerMgr, so a level is opened first.
        bout.Open(1);
        List<string> wrong = [];
        foreach ((string shape, List<Vector2> points) in Strokes)
            foreach ((float aslant, float wide, float size) in hands)
            {
                // The order of the product scales first and turns afterwards: at 0.7 wide, (10,
                // 10) becomes (7, 10) and is then turned.
                Matrix3x2 hand = Matrix3x2.CreateScale(wide * size, size) * Matrix3x2.CreateRotation(aslant * Angles.ToRadians);
                RecognitionResult result = Judge([.. points.Select(p => Vector2.Transform(p, hand))]);
                // A best guess below scoreToAccept counts as None, which is also what the file
                // calls strokes that are no shape.
                string known = result.gesture is { } found && result.score >= PlayerMgr.Instance.scoreToAccept ? found.id : "None";
                if (known != shape)
                    wrong.Add($"{shape} as {result.gesture?.id} {result.score:0.00}, {aslant} aslant, {wide} wide: {string.Join(' ', points.Take(4))}");
            }
        Assert.Empty(wrong);
        // No point, one point, and one point fifty times have no extent that could be compared, so
        // there must be no gesture at all, not just a poor score.
        foreach (List<Vector2> nothing in (List<Vector2>[])[[], [new(3, 4)], [.. Enumerable.Repeat(new Vector2(3, 4), 50)]])
            Assert.Null(Judge(nothing).gesture);

        static RecognitionResult Judge(List<Vector2> points) =>
            PlayerMgr.Instance.recognizer!.Recognize(new() { lines = [new() { points = points }] });
    }

    /// <summary>A shape on the screen, drawn by the finger.</summary>
    static Vector2[] Shape(params ReadOnlySpan<Vector2> corners)
    {
        // Corners count in units of 220 pixels around (540, 800), so (0, 1) becomes (540, 1020).
        // Each side leaves out its end, which the next side brings, and the first point is
        // repeated to close the line: a triangle has 3 * 8 + 1 = 25 points.
        List<Vector2> points = [];
        for (int i = 0; i < corners.Length; i++)
            for (int part = 0; part < 8; part++)
                points.Add(new Vector2(540, 800) + 220 * Vector2.Lerp(corners[i], corners[(i + 1) % corners.Length], part / 8f));
        return [.. points, points[0]];
    }

    /// <summary>A gesture means the same in every window and at every pace.</summary>
    [Theory]
    [InlineData(1080, 1920, 60)]
    [InlineData(270, 480, 60)]
    [InlineData(729, 1296, 30)]
    [InlineData(1296, 729, 20)]
    public void The_hero_flies_as_far_as_the_line_is_long_and_the_camera_follows(int width, int height, int rate)
    {
        foreach ((int moves, float least, float most) in ((int, float, float)[])[(3, 0.2f, 1.5f), (9, 2.8f, 4.2f)])
            foreach (int slowness in (int[])[1, 3])
            {
                using Bout bout = new(10, width, height, rate);
                bout.Run(1);
                Vector3 start = Bout.Hero.BodyTR.Position;
                // Slowness divides the same length more finely. Nine moves at 3 give 28 points
                // from x = 540 to 1080, and since each takes a sixtieth of a second, the stroke
                // lasts about three times as long, yet the flight has to stay in the same range.
                Vector2[] line = [.. Enumerable.Range(0, moves * slowness + 1).Select(i => new Vector2(540 + i * 60f / slowness, 800))];
                bout.Draw(line);
                bout.Run(1.5);
                // The camera is measured by how far it has left its default position, which is
                // then compared with the hero's place on the floor.
                Vector3 place = Bout.Hero.BodyTR.Position, view = CameraMgr.Instance.cameraTR!.Position - CameraMgr.Instance.PosDefault;
                Assert.InRange(Vector3.Distance(start with { Y = 0 }, place with { Y = 0 }), least, most);
                Assert.InRange(Vector3.Distance(view with { Y = 0 }, place with { Y = 0 }), 0, 2.6f);
            }
    }

    [Fact]
    public void Whoever_lies_on_the_floor_rises_for_his_skill()
    {
        using Bout bout = new(10);
        Bout.Hero.DisActive();
        Bout.Hero.Trans.Rotation = Quaternion.CreateFromYawPitchRoll(0, MathF.PI / 2, 0);
        Bout.Hero.Trans.Position += Vector3.UnitY;
        bout.Run(1);
        // Up below 0.5 means that he leans more than 60 degrees, so the skill really starts from
        // the floor.
        Assert.True(Bout.Hero.BodyTR.Up.Y < 0.5f);
        Bout.Hero.SkillCirecle();
        bout.Run(0.3);
        Transform copy = SceneObject.FindFirst<PlayerAnimProxy>()!.Transform;
        Assert.True(copy.Up.Y > 0.99f);
        Assert.Equal(0, copy.Position.Y, 0.05f);
    }

    [Theory]
    [InlineData(1080, 1920, 60)]
    [InlineData(270, 480, 20)]
    public void A_drawn_shape_fires_its_skill_which_strikes_all_around(int width, int height, int rate)
    {
        using Bout bout = new(16, width, height, rate);
        int skills = 0;
        Send.RegisterMsg(SendType.SkillStart, _ => skills++);
        // Trans is moved by what the body lacks, as the two needn't be at the same place. Each
        // body ends 2 from the hero along z.
        foreach (EnemyItemView enemy in Bout.Standing) // they come near
            enemy.Trans.Position += Bout.Hero.BodyTR.Position + new Vector3(0, 0, 2) - enemy.BodyTR.Position;
        int standing = Bout.Standing.Length;
        PlayerMgr.Instance.CanMove = false; // he stays where he is
        bout.Draw(Shape(new(0, 1), new(0.9f, -0.7f), new(-0.9f, -0.7f)));
        Assert.True(bout.Until(() => skills == 1, 3));
        Assert.False(PlayerMgr.Instance.CanMove);
        // The test itself switched CanMove off, so its return shows that the skill gives the
        // control back when it is over.
        Assert.True(bout.Until(() => PlayerMgr.Instance.CanMove, 3));
        Assert.True(Bout.Standing.Length < standing);
        // ATK is turned into Move before comparing, so both are accepted and any other state
        // fails.
        Assert.Equal(RoleState.Move, Bout.Hero.State is RoleState.ATK ? RoleState.Move : Bout.Hero.State);
    }
}
