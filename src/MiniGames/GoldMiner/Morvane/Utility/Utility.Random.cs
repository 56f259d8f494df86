namespace Morvane;

public static partial class Utility
{
    /// <summary>Whether something of this probability happens.</summary>
    public static bool IsPassProbability(int percent) => percent >= RandomSource.Shared.Range(1, 101);

    /// <summary>Different numbers, the upper bound excluded; all that there are if more are wanted.</summary>
    public static List<int> GetRandomNum(int min, int max, int count) =>
        Draw(Math.Max(max - min, 0), count, RandomSource.Shared.Range).ConvertAll(i => min + i);

    /// <summary>As above, without some; in ascending order if all of them are wanted.</summary>
    public static List<int> GetRandomNum(int min, int max, int count, IReadOnlyCollection<int> excluded)
    {
        List<int> pool = [.. Enumerable.Range(min, Math.Max(max - min, 0)).Except(excluded)];
        return count >= pool.Count ? pool : Draw(pool.Count, count, RandomSource.Shared.Range).ConvertAll(i => pool[i]);
    }

    /// <summary>Indices below a number, each once, in the order drawn.</summary>
    static List<int> Draw(int below, int count, Func<int, int, int> range)
    {
        List<int> pool = [.. Enumerable.Range(0, below)], drawn = [];
        for (int n = Math.Min(count, below); n > 0; n--)
        {
            int at = range(0, pool.Count);
            drawn.Add(pool[at]);
            pool.RemoveAt(at);
        }
        return drawn;
    }

    /// <summary>The index whose share of the weights a number below their sum falls into; -1 if there is none.</summary>
    internal static int AtWeight(int[] weights, int drawn)
    {
        for (int i = 0; i < weights.Length; i++)
        {
            if (drawn < weights[i]) return i;
            drawn -= weights[i];
        }
        return -1;
    }

    /// <summary>A source of its own, whose place in its sequence can be saved.</summary>
    public static class Random
    {
        static Sequence s_Random = new((uint)DateTime.Now.Ticks);

        static string StateFile => System.IO.Path.Combine(ContentFolders.Current.Persistent, "randomState.bin");

        public static void SetSeed(int seed) => s_Random = new((uint)seed);

        public static void Save() => WholeFile.Write(StateFile, BitConverter.GetBytes(s_Random.State));

        /// <summary>Goes on where the saved sequence was; a file that can't be read is deleted.</summary>
        public static void Load()
        {
            if (!System.IO.File.Exists(StateFile)) return;
            try { s_Random = new(BitConverter.ToUInt64(GameFiles.Read(StateFile))); }
            catch (System.Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException) { DeleteSaveFile(); }
        }

        public static void DeleteSaveFile() => GameFiles.Delete(StateFile);

        public static int GetRandom() => GetRandom(0, int.MaxValue);
        public static int GetRandom(int max) => GetRandom(0, max);
        public static int GetRandom(int min, int max) => min + (int)(GetRandomDouble() * ((long)max - min));
        public static double GetRandomDouble() => (s_Random.Next() >> 11) * (1.0 / (1UL << 53));

        public static void GetRandomBytes(byte[] buffer)
        {
            for (int i = 0; i < buffer.Length; i++) buffer[i] = (byte)(s_Random.Next() >> 56);
        }

        /// <summary>An index by its share of the weights.</summary>
        public static int GetWeight(int[] weights)
        {
            int sum = weights.Sum(), index = sum > 0 ? AtWeight(weights, GetRandom(sum)) : -1;
            if (index < 0) MorvaneFrameworkLog.Error("There was an error calculating the weight");
            return index;
        }

        public static bool PassedProbability(int percent) => GetRandom(100) < percent;

        public static void DisorderList<T>(IList<T> list)
        {
            for (int n = 0; n < list.Count; n++)
            {
                int i = GetRandom(list.Count), j = GetRandom(list.Count);
                (list[i], list[j]) = (list[j], list[i]);
            }
        }

        /// <summary>Some of them, each once; no list if there aren't so many.</summary>
        public static List<T>? SelectRandomList<T>(IReadOnlyList<T> list, int count) =>
            count > list.Count ? null : Draw(list.Count, count, GetRandom).ConvertAll(i => list[i]);

        /// <summary>Indices of some of them, each once.</summary>
        public static List<int> GetRadoms<T>(T[] array, int count)
        {
            if (count <= array.Length) return Draw(array.Length, count, GetRandom);
            MorvaneFrameworkLog.Warning("get error count > list.Length");
            return [];
        }

        sealed class Sequence(ulong state)
        {
            public ulong State { get; private set; } = state;

            public ulong Next()
            {
                ulong z = State += 0x9E3779B97F4A7C15;
                z = (z ^ z >> 30) * 0xBF58476D1CE4E5B9;
                z = (z ^ z >> 27) * 0x94D049BB133111EB;
                return z ^ z >> 31;
            }
        }
    }
}
