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
        bout.Open(1);
        List<string> wrong = [];
        foreach ((string shape, List<Vector2> points) in Strokes)
            foreach ((float aslant, float wide, float size) in hands)
            {
                Matrix3x2 hand = Matrix3x2.CreateScale(wide * size, size) * Matrix3x2.CreateRotation(aslant * Angles.ToRadians);
                RecognitionResult result = Judge([.. points.Select(p => Vector2.Transform(p, hand))]);
                string known = result.gesture is { } found && result.score >= PlayerMgr.Instance.scoreToAccept ? found.id : "None";
                if (known != shape)
                    wrong.Add($"{shape} as {result.gesture?.id} {result.score:0.00}, {aslant} aslant, {wide} wide: {string.Join(' ', points.Take(4))}");
            }
        Assert.Empty(wrong);
        foreach (List<Vector2> nothing in (List<Vector2>[])[[], [new(3, 4)], [.. Enumerable.Repeat(new Vector2(3, 4), 50)]])
            Assert.Null(Judge(nothing).gesture);

        static RecognitionResult Judge(List<Vector2> points) =>
            PlayerMgr.Instance.recognizer!.Recognize(new() { lines = [new() { points = points }] });
    }

    /// <summary>A shape on the screen, drawn by the finger.</summary>
    static Vector2[] Shape(params ReadOnlySpan<Vector2> corners)
    {
        List<Vector2> points = [];
        for (int i = 0; i < corners.Length; i++)
            for (int part = 0; part < 8; part++)
                points.Add(new Vector2(540, 800) + 220 * Vector2.Lerp(corners[i], corners[(i + 1) % corners.Length], part / 8f));
        return [.. points, points[0]];
    }

    [Fact]
    public void A_drawn_shape_fires_its_skill_which_strikes_all_around()
    {
        using Bout bout = new(16);
        int skills = 0;
        Send.RegisterMsg(SendType.SkillStart, _ => skills++);
        foreach (EnemyItemView enemy in Bout.Standing) // they come near
            enemy.Trans.Position += Bout.Hero.BodyTR.Position + new Vector3(0, 0, 2) - enemy.BodyTR.Position;
        int standing = Bout.Standing.Length;
        PlayerMgr.Instance.CanMove = false; // he stays where he is
        bout.Draw(Shape(new(0, 1), new(0.9f, -0.7f), new(-0.9f, -0.7f)));
        Assert.True(bout.Until(() => skills == 1, 3));
        Assert.False(PlayerMgr.Instance.CanMove);
        Assert.True(bout.Until(() => PlayerMgr.Instance.CanMove, 3));
        Assert.True(Bout.Standing.Length < standing);
        Assert.Equal(RoleState.Move, Bout.Hero.State is RoleState.ATK ? RoleState.Move : Bout.Hero.State);
    }
}
