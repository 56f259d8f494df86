/*
 * Plays levels for tests by looking one shot ahead. Play waits until a shot is possible and calls
 * Shot, which rates both balls at hand through Best and shoots the better one. Best follows the
 * path of a ball in many directions and lets a Grid, made anew from the present field, rate the
 * square where each would rest. It reads the running game through its static instances, so a level
 * must be open.
 */
using BrylloEnter;
using Stage = BrylloEnter.GameState;

namespace MiniGames.Tests.BubbleShooter;

/// <summary>Plays as a fair player does: looks where a ball would go, what it would burst and what would fall, and chooses.</summary>
static class Marksman
{
    /// <summary>Plays on until the level has ended. Answers how many shots that took.</summary>
    public static int Play(Table table)
    {
        for (int shots = 0; ; shots++)
        {
            bool ended = false;
            // The end is tested first and remembered, so CanShoot isn't asked once the level is
            // over. More than 30 seconds without either counts as hanging.
            if (!table.Until(() => (ended = table.Host.Messages.Count > 0 || Table.Status == Stage.PreFailed)
                || mainscript.Instance!.CanShoot, 30)) throw new TimeoutException($"The level hangs: {Table.Status} after {shots} shots");
            if (ended) return shots;
            Shot(table);
        }
    }

    public static void Shot(Table table)
    {
        mainscript main = mainscript.Instance!;
        Ball first = main.boxCatapult!.Busy!;
        (float worth, Vector2 aim) = Best(first.Color);
        // A second ball of the same colour would rate the same, so it isn't looked at.
        if (main.boxSecond!.Busy is { Alive: true } second && second.Color != first.Color)
        {
            (float other, Vector2 otherAim) = Best(second.Color);
            // Changing must gain more than 1, so near-equal ratings don't cause a swap. The 0.4
            // seconds let it finish before the shot.
            if (other > worth + 1)
            {
                main.ChangeBoost();
                table.Run(0.4);
                aim = otherAim;
            }
        }
        table.Shoot(aim);
    }

    static (float Worth, Vector2 Aim) Best(ItemColor color)
    {
        Grid grid = new();
        Vector2 from = mainscript.Instance!.boxCatapult!.Transform.Position.AsVector2();
        // Many directions end in the same square, so its rating is worked out only once.
        Dictionary<Square, float> known = [];
        (float Worth, Vector2 Aim) best = (float.MinValue, default);
        for (float degrees = 32; degrees <= 148; degrees += 1)
        {
            (float sin, float cos) = MathF.SinCos(degrees * Angles.ToRadians);
            Vector2 way = new(cos, sin);
            BallPath path = new(from, way);
            // A path that hasn't arrived after eight advances is passed over. If none arrives, the
            // aim stays at (0, 0).
            for (int i = 0; i < 8 && !path.Arrived; i++) path.Advance(30);
            if (!path.Arrived) continue;
            Square rest = creatorBall.Instance!.FreeSquare(path);
            if (!known.TryGetValue(rest, out float worth)) known[rest] = worth = grid.Worth(rest, color);
            // The point is at most 3.8 to the side and 9 up: at 90 degrees it lies 9 away, at 45
            // about 5.4. The 0.01 avoids dividing by almost zero when the shot goes straight up.
            float reach = MathF.Min(3.8f / MathF.Max(MathF.Abs(cos), 0.01f), 9 / sin); // a place inside the field
            // Among equals the first direction found stays.
            if (worth > best.Worth) best = (worth, from + way * reach);
        }
        return best;
    }

    /// <summary>The squares by numbers, with what lies on them and which are neighbours.</summary>
    sealed class Grid
    {
        readonly List<Square> squares = creatorBall.Instance!.squares;
        readonly Dictionary<Square, int> numbers = [];
        /// <summary>
        /// 0 marks a square without a living ball.
        /// </summary>
        readonly ItemColor[] colors;
        readonly int[][] near;
        /// <summary>
        /// Filled by Near on first use, so only squares that are reached are looked up.
        /// </summary>
        readonly float[] toCub;

        /// <summary>
        /// Without targets each distance is 0, so no square is preferred for its place.
        /// </summary>
        public Grid()
        {
            for (int i = 0; i < squares.Count; i++) numbers[squares[i]] = i;
            colors = [.. squares.Select(s => s.Busy is { Alive: true } ball ? ball.Color : 0)];
            near = new int[squares.Count][];
            toCub = new float[squares.Count];
            Vector2[] cubs =
                [.. squares.Where(s => s.Busy is { Alive: true, isTarget: true }).Select(s => s.Transform.Position.AsVector2())];
            for (int i = 0; i < squares.Count; i++)
                toCub[i] = cubs.Length == 0 ? 0 : cubs.Min(c => Vector2.Distance(c, squares[i].Transform.Position.AsVector2()));
        }

        int[] Near(int at) =>
            near[at] ??= [.. creatorBall.Instance!.GetSquaresAround(squares[at]).Select(s => numbers[s]).Where(n => n != at)];

        /// <summary>
        /// Spreads over neighbours that belong. The starting squares are taken untested, and Add
        /// refuses those already found, which ends the search.
        /// </summary>
        HashSet<int> Flood(IEnumerable<int> from, Func<int, bool> belongs)
        {
            HashSet<int> found = [.. from];
            Queue<int> open = new(found);
            while (open.TryDequeue(out int at))
                foreach (int next in Near(at))
                    if (belongs(next) && found.Add(next)) open.Enqueue(next);
            return found;
        }

        /// <summary>Cubs count most, then what lies near them.</summary>
        public float Worth(Square rest, ItemColor color)
        {
            int at = numbers[rest];
            HashSet<int> group = Flood([at], n => colors[n] == color);
            // Fewer than three don't burst, so the rating is negative: a single ball in row 0, one
            // unit from a cub, gets 2 - 10 - 3 - 3 = -14. Blocking a cub costs up to 6.
            if (group.Count < 3) return group.Count * 2 - 10 - MathF.Max(2 - toCub[at], 0) * 3 + (rest.row < 1 ? -3 : 0);
            // Starts from the first eleven squares, taken as the row that holds the others, and
            // leaves out the group, as if it had burst already.
            HashSet<int> held = Flood(Enumerable.Range(0, 11).Where(n => colors[n] != 0 && !group.Contains(n)),
                n => colors[n] != 0 && !group.Contains(n));
            // A ball on a cub's square counts 5, one at distance 1 counts 3, one at distance 3
            // counts 2.
            float worth = group.Sum(n => 1 + 4 / (1 + toCub[n]));
            // What is neither held nor in the group would fall: 100 for each Unbreakable, 2 for
            // any other ball.
            for (int n = 0; n < colors.Length; n++)
                if (colors[n] != 0 && !held.Contains(n) && !group.Contains(n)) worth += colors[n] == ItemColor.Unbreakable ? 100 : 2;
            return worth;
        }
    }
}
