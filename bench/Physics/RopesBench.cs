/*
 * Moves the plugs of a Tangle by chance, for two purposes. Tear checks after each round that the
 * ropes' counted turns still agree with their measured winding. Run times the frames through the
 * Stepped callback, keeps the least time per frame index over several runs, and then lets the
 * ropes settle to see whether they rest.
 */
using System.Diagnostics;
using Engine;
using Engine.Tests;

namespace Physics.Bench;

/// <summary>Six ropes of 60 particles, wound twice round each other, whose plugs change their places all the time.</summary>
static class RopesBench
{
    const int Moves = 40, Runs = 5, Torn = 1000;

    /// <summary>A thousand moves by chance, up to eight deep and back: no two ropes may have passed through each other.</summary>
    public static void Tear()
    {
        using World world = new();
        Tangle tangle = new(world, 6, wound: 2);
        Random random = new(1);
        Stack<(int Rope, int From)> moves = [];
        int passed = 0;
        for (int i = 0; i < Torn; i++)
        {
            int rope = random.Next(6);
            // With fewer than eight moves open, two rounds in three add one; the others take back
            // the latest. Move returns the place that the plug left, so the stack holds what is
            // needed to undo moves in reverse order. With an empty stack and no new move, nothing
            // changes and the check below still runs.
            if (moves.Count < 8 && random.Next(3) > 0) moves.Push((rope, tangle.Move(rope, tangle.FreePlace(random), rest: 0)));
            else if (moves.TryPop(out (int Rope, int From) last)) tangle.Move(last.Rope, last.From, rest: 0);
            // Visits each pair once, with b below a: 15 pairs for six ropes. A difference of up to
            // one turn is tolerated.
            for (int a = 0; a < 6; a++)
                for (int b = 0; b < a; b++)
                    if (Math.Abs(tangle.Turns[a, b] - tangle.Wound(a, b)) > 1) passed++;
        }
        Console.WriteLine();
        Console.WriteLine($"{Torn:N0} moves of six ropes wound twice round each other: {passed} times two had passed through each other");
    }

    public static void Run()
    {
        // Room for 3,000 frames in a run; more would run past the end, so raise this along with
        // Moves.
        double[] least = new double[3000];
        int frames = 0;
        bool rests = false;
        for (int run = 0; run < Runs; run++) // the same work in every run: the least time is what it costs without disturbance
        {
            using World world = new();
            Tangle tangle = new(world, 6, wound: 2);
            tangle.Run(1);
            // The seed is set anew in each run: only with the same moves does a frame index mean
            // the same work.
            Random random = new(1);
            long last = Stopwatch.GetTimestamp();
            frames = 0;
            tangle.Stepped = () =>
            {
                double ms = Stopwatch.GetElapsedTime(last).TotalMilliseconds;
                least[frames] = least[frames] == 0 ? ms : Math.Min(least[frames], ms);
                frames++;
                // Restarted last, so that the bookkeeping above is not charged to the next frame.
                last = Stopwatch.GetTimestamp();
            };
            // Steps by two, since each pass moves a plug away and back: 40 moves are 20 passes.
            for (int i = 0; i < Moves; i += 2)
            {
                int rope = random.Next(6);
                int from = tangle.Move(rope, tangle.FreePlace(random), rest: 0.1f);
                tangle.Move(rope, from, rest: 0.1f);
            }
            // Detached before the ropes settle, or the quiet frames would be counted and lower the
            // mean.
            tangle.Stepped = null;
            tangle.Run(10);
            rests = tangle.Solver.Resting;
        }
        // Drops the unused slots, whose zeros would sort to the front and spoil mean and
        // percentile. After sorting, 2,000 frames would give index 1,900 for the 95 in 100.
        Array.Resize(ref least, frames);
        Array.Sort(least);
        Console.WriteLine();
        Console.WriteLine($"6 ropes of 60 particles, ms a frame    mean  95 in 100    worst");
        string times = $"{least.Average(),10:F2}{least[frames * 95 / 100],11:F2}{least[^1],9:F2}";
        Console.WriteLine($"plugs always under way            {times}   wanted: 3, on one core");
        Console.WriteLine($"ten seconds later they {(rests ? "rest" : "still move")}");
    }
}
