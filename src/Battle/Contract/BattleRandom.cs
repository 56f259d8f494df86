using Ostra.Common;

namespace Ostra.Battle;

/// <summary>
/// The chance of one battle: the same seed gives the same choices, and a replay draws what the first playing drew.
/// </summary>
public class BattleRandom
{
    public RandomCore core = new(0);
    public RandomCore.State state;

    public BattleRandom(int seed) => Initialize(seed);

    public void Initialize(int seed) => core.SetSeed((uint)seed);
    public void Dispose() { }
    public void SavePlayState() => state = core.state;
    public void LoadPlayState() => core.state = state;

    /// <summary>Excludes <paramref name="max"/>, also when it is the lower one. Equal bounds take no draw.</summary>
    public int Range(int min, int max) => Ostra.Common.Random.RangedRandom(core, min, max);
    public float Range(float min, float max) => Ostra.Common.Random.RangedRandom(core, min, max);
}
