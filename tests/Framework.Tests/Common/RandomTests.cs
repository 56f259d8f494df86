/*
 * Fixes the random generator's exact output, since the same seed has to give the same numbers
 * everywhere, and checks the ranges of what is built on it. RandomCore holds four words of state
 * and turns them into words and floats; the static methods of Random draw from the core they are
 * given and so advance its state.
 */
using System.Numerics;
using Ostra.Common;
using Random = Ostra.Common.Random;

namespace Framework.Tests;

public class RandomTests
{
    [Theory]
    [InlineData(0u, 0u, 1u, 1812433254u, 1900727103u, 1900725526u, 1900725046u, 559298752u)]
    [InlineData(1u, 1u, 1812433254u, 1900727103u, 3690981084u, 3690984874u, 2346916618u, 2899782266u)]
    public void A_seed_gives_the_same_words_everywhere(uint seed, uint x, uint y, uint z, uint w, uint a, uint b, uint c)
    {
        RandomCore core = new(seed);
        // The seed is the first word, and each further word is the one before times 1812433253
        // plus 1, modulo 2^32: seed 0 gives 0, 1, 1812433254.
        Assert.Equal(new RandomCore.State { x = x, y = y, z = z, w = w }, core.state);
        Assert.Equal([a, b, c], new[] { core.Get(), core.Get(), core.Get() });
        core.SetSeed(seed);
        core.Get();
        // GetSeed returns the first word of the state. A draw moves the words up by one, so
        // afterwards that is y and no longer the seed.
        Assert.Equal(y, core.GetSeed());
    }

    [Fact]
    public void A_saved_state_repeats_the_draws()
    {
        RandomCore core = new(20240229);
        core.Get();
        // The saved state has to be a copy that the ten draws leave alone.
        RandomCore.State saved = core.state;
        float[] first = Enumerable.Range(0, 10).Select(_ => core.GetFloat()).ToArray();
        core.state = saved;
        Assert.Equal(first, Enumerable.Range(0, 10).Select(_ => core.GetFloat()));
    }

    [Fact]
    public void Floats_use_the_low_23_bits_and_reach_one()
    {
        Assert.Equal(1f, RandomCore.GetFloatFromInt(0x7FFFFF));
        // The 23 bits are divided by 0x7FFFFF. One less lies about 2^-23 below 1, which is two
        // steps, as floats there are 2^-24 apart.
        Assert.Equal(MathF.BitDecrement(MathF.BitDecrement(1f)), RandomCore.GetFloatFromInt(0x7FFFFE));
        // Bit 23 is cut off, which leaves 0.
        Assert.Equal(0f, RandomCore.GetFloatFromInt(0x800000));
        // The byte comes from bits 15 to 22.
        Assert.Equal(0xFF, RandomCore.GetByteFromInt(0xFF << 15));
    }

    /// <summary>
    /// The first bound is included, the second isn't, even when it is the lower one: 5 and 2 give
    /// 3, 4 or 5.
    /// </summary>
    [Theory]
    [InlineData(5, 2, 3, 5)]
    [InlineData(-5, 5, -5, 4)]
    [InlineData(int.MinValue, int.MaxValue, int.MinValue, int.MaxValue - 1)]
    public void Whole_numbers_leave_out_the_second_bound(int min, int max, int lowest, int highest)
    {
        RandomCore core = new(7);
        int[] draws = Enumerable.Range(0, 1000).Select(_ => Random.RangedRandom(core, min, max)).ToArray();
        Assert.All(draws, draw => Assert.InRange(draw, lowest, highest));
        // The long keeps the widest range from overflowing. For narrow ranges each value has to
        // turn up: 3 to 5 makes three.
        if (highest - (long)lowest < 100) Assert.Equal(highest - lowest + 1, draws.Distinct().Count());
    }

    [Fact]
    public void Equal_bounds_take_no_draw_and_a_float_draw_of_zero_gives_the_upper_bound()
    {
        RandomCore core = new(3);
        RandomCore.State before = core.state;
        Assert.Equal(4, Random.RangedRandom(core, 4, 4));
        // An unchanged state shows that equal bounds use up no number, which later draws depend
        // on.
        Assert.Equal(before, core.state);

        core.state = default; // draws nothing but zeros
        // The float draw runs from the upper bound down: 0 gives 9, not 2.
        Assert.Equal(9f, Random.RangedRandom(core, 2f, 9f));
    }

    [Fact]
    public void Points_and_directions_lie_where_their_names_say()
    {
        RandomCore core = new(99);
        for (int i = 0; i < 500; i++)
        {
            Assert.Equal(1f, Random.RandomUnitVector(core).Length(), 1e-5f);
            Assert.Equal(1f, Random.RandomUnitVector2(core).Length(), 1e-5f);
            Assert.InRange(Random.RandomPointInsideUnitSphere(core).Length(), 0f, 1.00001f);
            Assert.InRange(Random.RandomPointInsideUnitCircle(core).Length(), 0f, 1.00001f);
            Assert.InRange(Random.RandomPointBetweenSphere(core, 2f, 3f).Length(), 1.9999f, 3.0001f);

            foreach (Quaternion turn in new[] { Random.RandomQuaternion(core), Random.RandomQuaternionUniformDistribution(core) })
            {
                Assert.Equal(1f, turn.Length(), 1e-5f);
                // A quaternion and its negative are the same rotation; the one with W not below
                // zero is expected.
                Assert.True(turn.W >= 0f);
            }

            Vector3 weights = Random.RandomBarycentricCoord(core);
            Assert.Equal(1f, weights.X + weights.Y + weights.Z, 1e-5f);
            // Z may fall just below zero through rounding.
            Assert.True(weights.X >= 0f && weights.Y >= 0f && weights.Z >= -1e-6f);

            Vector3 shell = Vector3.Abs(Random.RandomPointBetweenCubes(core, Vector3.One, new(2f)));
            // Abs folds the negative side onto the positive one, so a single upper bound covers
            // both.
            Assert.True(shell is { X: >= 0f and <= 2f, Y: <= 2f, Z: <= 2f });
        }
    }
}
