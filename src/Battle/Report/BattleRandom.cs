/*
 * Keeps a seed, which Range puts into the exception that it throws for any bounds.
 */
namespace Ostra.Battle;

public class BattleRandom(int seed)
{
    public int Range(int min, int max) => throw new NotImplementedException($"{seed}");
}
