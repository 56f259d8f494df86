using System.Text;
using HarfBuzzSharp;

namespace Engine;

/// <summary>
/// The order in which letters stand beside each other where some run from right to left: the Unicode bidirectional algorithm (UAX 9).
/// Even levels run to the right, odd ones to the left; a higher level lies inside a lower one.
/// </summary>
static class Bidi
{
    const int MaxDepth = 125, MaxOpenBrackets = 63;

    /// <summary>Whether some character runs, or makes others run, from right to left. Without one all levels are 0.</summary>
    public static bool IsNeeded(ReadOnlySpan<char> text)
    {
        foreach (char c in text)
            if (c >= '\u0590' && c is < '\u0900' or (>= '\u200f' and <= '\u202e') or (>= '\u2067' and <= '\u2068')
                or (>= '\ufb1d' and <= '\ufefc') or (>= '\ud802' and <= '\ud803') or (>= '\ud83a' and <= '\ud83b')) return true;
        return false;
    }

    /// <summary>
    /// The level at which a paragraph as a whole runs. Most texts are sentences of left-to-right languages with a name in them, which
    /// may well come first: only a paragraph without any letter to the right runs to the left.
    /// </summary>
    public static byte BaseLevel(ReadOnlySpan<char> paragraph)
    {
        byte level = 0;
        foreach (Rune rune in paragraph.EnumerateRunes())
            switch (BidiClasses.Of(rune.Value))
            {
                case BidiClass.L: return 0;
                case BidiClass.R or BidiClass.AL: level = 1; break;
            }
        return level;
    }

    /// <summary>The same character as seen from the other side: brackets face what they enclose.</summary>
    public static int Mirror(int codePoint) => (int)UnicodeFunctions.Default.GetMirroring((uint)codePoint);

    // ---- levels ----

    /// <summary>Gives every character of one paragraph its level.</summary>
    public static byte[] FindLevels(string text, byte baseLevel)
    {
        int n = text.Length;
        byte[] levels = new byte[n];
        BidiClass[] own = new BidiClass[n], kinds = new BidiClass[n]; // as in the text, and as resolved so far
        for (int i = 0; i < n; i++)
        {
            bool pair = i + 1 < n && char.IsSurrogatePair(text[i], text[i + 1]);
            own[i] = BidiClasses.Of(pair ? char.ConvertToUtf32(text[i], text[i + 1]) : text[i]);
            if (pair) own[++i] = BidiClass.BN; // the second half goes with the first
        }
        own.CopyTo(kinds, 0);
        int[] partners = MatchIsolates(own);
        Embed(own, kinds, partners, baseLevel, levels);
        Resolve(text, own, kinds, partners, baseLevel, levels);
        for (int i = 0; i < n; i++)
            if (IsRemoved(own[i])) levels[i] = i > 0 ? levels[i - 1] : baseLevel;
        return levels;
    }

    static bool IsIsolate(BidiClass c) => c is BidiClass.LRI or BidiClass.RLI or BidiClass.FSI;

    /// <summary>What has no place of its own in the order.</summary>
    static bool IsRemoved(BidiClass c) =>
        c is BidiClass.BN or BidiClass.LRE or BidiClass.LRO or BidiClass.RLE or BidiClass.RLO or BidiClass.PDF;

    /// <summary>
    /// For each isolate's start its end, and the other way round; the text's length for one without an end, -1 for the rest.
    /// </summary>
    static int[] MatchIsolates(BidiClass[] own)
    {
        int[] partners = new int[own.Length];
        Stack<int> open = [];
        for (int i = 0; i < own.Length; i++)
        {
            partners[i] = -1;
            if (IsIsolate(own[i]))
            {
                partners[i] = own.Length;
                open.Push(i);
            }
            else if (own[i] == BidiClass.PDI && open.TryPop(out int start)) (partners[start], partners[i]) = (i, start);
        }
        return partners;
    }

    /// <summary>Levels that follow from the invisible characters that say so (X1 to X8).</summary>
    static void Embed(BidiClass[] own, BidiClass[] kinds, int[] partners, byte baseLevel, byte[] levels)
    {
        Stack<(byte Level, BidiClass Forced, bool Isolate)> stack = new([(baseLevel, BidiClass.ON, false)]);
        int tooDeepIsolates = 0, tooDeepEmbeddings = 0, isolates = 0;
        for (int i = 0; i < own.Length; i++)
        {
            BidiClass kind = own[i];
            switch (kind)
            {
                case BidiClass.RLE or BidiClass.LRE or BidiClass.RLO or BidiClass.LRO:
                {
                    int next = Next(kind is BidiClass.RLE or BidiClass.RLO);
                    if (next <= MaxDepth && tooDeepIsolates == 0 && tooDeepEmbeddings == 0)
                        stack.Push(((byte)next, kind == BidiClass.RLO ? BidiClass.R : kind == BidiClass.LRO
                            ? BidiClass.L
                            : BidiClass.ON, false));
                    else if (tooDeepIsolates == 0) tooDeepEmbeddings++;
                    break;
                }
                case BidiClass.RLI or BidiClass.LRI or BidiClass.FSI:
                {
                    Take(i);
                    int next = Next(kind == BidiClass.RLI || kind == BidiClass.FSI && StartsRight(own, i + 1, partners));
                    if (next <= MaxDepth && tooDeepIsolates == 0 && tooDeepEmbeddings == 0)
                    {
                        isolates++;
                        stack.Push(((byte)next, BidiClass.ON, true));
                    }
                    else tooDeepIsolates++;
                    break;
                }
                case BidiClass.PDI:
                    if (tooDeepIsolates > 0) tooDeepIsolates--;
                    else if (isolates > 0)
                    {
                        tooDeepEmbeddings = 0;
                        while (!stack.Pop().Isolate) { }
                        isolates--;
                    }
                    Take(i);
                    break;
                case BidiClass.PDF:
                    if (tooDeepIsolates > 0) break;
                    if (tooDeepEmbeddings > 0) tooDeepEmbeddings--;
                    else if (stack.Count > 1 && !stack.Peek().Isolate) stack.Pop();
                    break;
                case BidiClass.B: levels[i] = baseLevel; break;
                case BidiClass.BN: break;
                default: Take(i); break;
            }

            int Next(bool right) => right ? (stack.Peek().Level + 1) | 1 : (stack.Peek().Level + 2) & ~1;
        }

        void Take(int i)
        {
            levels[i] = stack.Peek().Level;
            if (stack.Peek().Forced != BidiClass.ON) kinds[i] = stack.Peek().Forced;
        }
    }

    static bool StartsRight(BidiClass[] own, int from, int[] partners)
    {
        for (int i = from; i < own.Length && !(own[i] == BidiClass.PDI && partners[i] == from - 1); i++)
            if (IsIsolate(own[i])) i = partners[i];
            else if (own[i] is BidiClass.L or BidiClass.R or BidiClass.AL) return own[i] != BidiClass.L;
        return false;
    }

    /// <summary>Takes the stretches of one level that belong together, with isolates left out, and resolves each by itself (X10).</summary>
    static void Resolve(string text, BidiClass[] own, BidiClass[] kinds, int[] partners, byte baseLevel, byte[] levels)
    {
        int n = text.Length;
        byte[] embedded = [.. levels];
        List<(int Start, int End)> runs = [];
        Dictionary<int, int> runAt = []; // those that begin with the end of an isolate
        for (int i = 0; i < n;)
        {
            while (i < n && IsRemoved(own[i])) i++;
            if (i == n) break;
            int start = i;
            for (i++; i < n && (IsRemoved(own[i]) || embedded[i] == embedded[start]); i++) { }
            if (own[start] == BidiClass.PDI && partners[start] >= 0) runAt[start] = runs.Count;
            runs.Add((start, i));
        }

        List<int> sequence = [];
        foreach ((int First, int) head in runs)
        {
            if (runAt.ContainsKey(head.First)) continue;
            sequence.Clear();
            for ((int Start, int End) run = head; ;)
            {
                for (int i = run.Start; i < run.End; i++)
                    if (!IsRemoved(own[i])) sequence.Add(i);
                int last = sequence[^1];
                if (!IsIsolate(own[last]) || partners[last] == n) break;
                run = runs[runAt[partners[last]]];
            }
            byte level = embedded[head.First];
            int before = head.First - 1, after = sequence[^1] + 1;
            while (before >= 0 && IsRemoved(own[before])) before--;
            while (after < n && IsRemoved(own[after])) after++;
            byte levelAfter = after < n && !IsIsolate(own[sequence[^1]]) ? embedded[after] : baseLevel;
            new Sequence(text, own, kinds, levels, sequence, level,
                Strong(Math.Max(level, before >= 0 ? embedded[before] : baseLevel)), Strong(Math.Max(level, levelAfter))).Resolve();
        }
    }

    static BidiClass Strong(int level) => (level & 1) == 0 ? BidiClass.L : BidiClass.R;

    sealed class Sequence(string text, BidiClass[] own, BidiClass[] kinds, byte[] levels, List<int> places, byte level,
        BidiClass before, BidiClass after)
    {
        public void Resolve()
        {
            ResolveWeak();
            ResolveBrackets();
            ResolveNeutral();
            foreach (int i in places)
                if (kinds[i] != Strong(level)) levels[i] += (byte)((level & 1) != 0 || kinds[i] == BidiClass.R ? 1 : 2);
        }

        /// <summary>Marks, numbers and the signs around them (W1 to W7).</summary>
        void ResolveWeak()
        {
            BidiClass previous = before, strong = before;
            foreach (int i in places)
            {
                if (kinds[i] == BidiClass.NSM) kinds[i] = IsIsolate(previous) || previous == BidiClass.PDI ? BidiClass.ON : previous;
                previous = kinds[i];
                if (kinds[i] is BidiClass.L or BidiClass.R or BidiClass.AL) strong = kinds[i];
                if (kinds[i] == BidiClass.EN && strong == BidiClass.AL) kinds[i] = BidiClass.AN;
            }
            foreach (int i in places)
                if (kinds[i] == BidiClass.AL) kinds[i] = BidiClass.R;

            for (int p = 1; p < places.Count - 1; p++)
            {
                ref BidiClass kind = ref kinds[places[p]];
                BidiClass left = kinds[places[p - 1]], right = kinds[places[p + 1]];
                if (left != right || left is not (BidiClass.EN or BidiClass.AN)) continue;
                if (kind == BidiClass.CS || kind == BidiClass.ES && left == BidiClass.EN) kind = left;
            }
            for (int p = 0; p < places.Count;)
            {
                int start = p;
                while (p < places.Count && kinds[places[p]] == BidiClass.ET) p++;
                bool beside = start > 0 && kinds[places[start - 1]] == BidiClass.EN || p < places.Count && kinds[places[p]] == BidiClass.EN;
                for (int q = start; q < p; q++) kinds[places[q]] = beside ? BidiClass.EN : BidiClass.ON;
                if (p == start) p++;
            }
            strong = before;
            foreach (int i in places)
            {
                if (kinds[i] is BidiClass.ES or BidiClass.CS) kinds[i] = BidiClass.ON;
                else if (kinds[i] is BidiClass.L or BidiClass.R) strong = kinds[i];
                else if (kinds[i] == BidiClass.EN && strong == BidiClass.L) kinds[i] = BidiClass.L;
            }
        }

        /// <summary>What a character counts as among neutral ones: numbers run like letters to the left.</summary>
        static BidiClass Side(BidiClass kind) => kind switch
        {
            BidiClass.L => BidiClass.L,
            BidiClass.R or BidiClass.EN or BidiClass.AN => BidiClass.R,
            _ => BidiClass.ON,
        };

        /// <summary>Brackets that belong together run the same way (N0).</summary>
        void ResolveBrackets()
        {
            List<(int Open, int Close)> pairs = [];
            List<(int Place, int Closing)> open = [];
            for (int p = 0; p < places.Count; p++)
            {
                int i = places[p];
                if (kinds[i] != BidiClass.ON) continue;
                char c = text[i];
                switch (char.GetUnicodeCategory(c))
                {
                    case System.Globalization.UnicodeCategory.OpenPunctuation when Mirror(c) != c:
                        if (open.Count == MaxOpenBrackets)
                        {
                            open.Clear();
                            p = places.Count;
                            break;
                        }
                        open.Add((p, Plain(Mirror(c))));
                        break;
                    case System.Globalization.UnicodeCategory.ClosePunctuation when Mirror(c) != c:
                        int match = open.FindLastIndex(o => o.Closing == Plain(c));
                        if (match < 0) break;
                        pairs.Add((open[match].Place, p));
                        open.RemoveRange(match, open.Count - match);
                        break;
                }
            }
            pairs.Sort();

            BidiClass along = Strong(level), context = before;
            int passed = 0;
            foreach ((int start, int end) in pairs)
            {
                for (; passed < start; passed++)
                    if (Side(kinds[places[passed]]) is var s and not BidiClass.ON) context = s;
                bool other = false, same = false;
                for (int p = start + 1; p < end && !same; p++)
                {
                    BidiClass side = Side(kinds[places[p]]);
                    same = side == along;
                    other |= side != BidiClass.ON && !same;
                }
                if (!same && !other) continue;
                BidiClass taken = same || context == along ? along : context;
                Set(start, taken);
                Set(end, taken);
            }
        }

        /// <summary>Two angle brackets are written in two ways.</summary>
        static int Plain(int bracket) => bracket switch { 0x2329 => 0x3008, 0x232a => 0x3009, _ => bracket };

        void Set(int p, BidiClass kind)
        {
            kinds[places[p]] = kind;
            for (p++; p < places.Count && own[places[p]] == BidiClass.NSM; p++) kinds[places[p]] = kind; // its marks go with it
        }

        /// <summary>The rest takes the way of both its neighbours, or that of the level (N1, N2).</summary>
        void ResolveNeutral()
        {
            for (int p = 0; p < places.Count; p++)
            {
                int start = p;
                while (p < places.Count && Side(kinds[places[p]]) == BidiClass.ON) p++;
                if (p == start) continue;
                BidiClass left = start > 0 ? Side(kinds[places[start - 1]]) : before;
                BidiClass right = p < places.Count ? Side(kinds[places[p]]) : after;
                for (int q = start; q < p; q++) kinds[places[q]] = left == right ? left : Strong(level);
            }
        }
    }

    // ---- one line ----

    /// <summary>Puts the characters of a line, given by their levels, into the order from left to right.</summary>
    public static void Reorder(ReadOnlySpan<byte> levels, Span<int> order)
    {
        int highest = 0, lowestOdd = int.MaxValue;
        for (int i = 0; i < levels.Length; i++)
        {
            order[i] = i;
            highest = Math.Max(highest, levels[i]);
            if ((levels[i] & 1) == 1) lowestOdd = Math.Min(lowestOdd, levels[i]);
        }
        for (int level = highest; level >= lowestOdd; level--)
            for (int i = 0; i < levels.Length; i++)
            {
                int start = i;
                while (i < levels.Length && levels[i] >= level) i++;
                order[start..i].Reverse();
            }
    }
}
