/*
 * Gives each code point its bidirectional class, the input for ordering a line that mixes
 * left-to-right and right-to-left text. Three sources are asked in turn, and the first that
 * answers wins: a table of exceptions, the general category that .NET reports, and the block in
 * which the character lies. The exceptions are written as hexadecimal text, then parsed and sorted
 * once when the class is initialised, so that they can be searched by halving. Answers for the
 * lower code points are worked out at the same time and kept in an array; higher ones are searched
 * for at each call.
 */
using System.Globalization;

namespace Engine;

/// <summary>How a character takes part in the order of a line, by the names of the Unicode bidirectional algorithm.</summary>
enum BidiClass : byte
{
    L, R, AL, EN, ES, ET, AN, CS, NSM, BN, B, S, WS, ON, LRE, LRO, RLE, RLO, PDF, LRI, RLI, FSI, PDI,
}

static class BidiClasses
{
    // Blocks whose letters run from right to left; the second ones are Arabic and its kin.
    static readonly (int, int)[] right =
        [(0x590, 0x5ff), (0x7c0, 0x85f), (0xfb1d, 0xfb4f), (0x10800, 0x10cff), (0x10d40, 0x10ebf), (0x10f00, 0x10f2f), (0x10f70, 0x10fff),
        (0x1e800, 0x1efff)];
    static readonly (int, int)[] arabic =
        [(0x600, 0x7bf), (0x860, 0x8ff), (0xfb50, 0xfdff), (0xfe70, 0xfeff), (0x10d00, 0x10d3f), (0x10ec0, 0x10eff), (0x10f30, 0x10f6f),
        (0x1ec70, 0x1ecbf), (0x1ed00, 0x1ed4f), (0x1ee00, 0x1eeff)];

    // What neither the block nor the general category tells.
    static readonly (BidiClass, string)[] exceptions =
    [
        (BidiClass.B, "a d 1c-1e 85 2029"),
        (BidiClass.S, "9 b 1f"),
        (BidiClass.WS, "c 2028"),
        (BidiClass.CS, "2c 2e-2f 3a a0 60c 202f 2044 fe50 fe52 fe55 ff0c ff0e-ff0f ff1a"),
        (BidiClass.ES, "2b 2d 207a-207b 208a-208b 2212 fb29 fe62-fe63 ff0b ff0d"),
        (BidiClass.ET, "23 25 b0-b1 609-60a 66a 2030-2034 212e 2213 a839 fe5f fe6a ff03 ff05"),
        (BidiClass.EN, "30-39 b2-b3 b9 6f0-6f9 2070 2074-2079 2080-2089 2488-249b ff10-ff19 102e1-102fb "
            + "1d7ce-1d7ff 1f100-1f10a 1fbf0-1fbf9"),
        (BidiClass.AN, "600-605 660-669 66b-66c 6dd 890-891 8e2 10d30-10d39 10e60-10e7e"),
        (BidiClass.AL, "60b 61c 70f fdfc 1ecb0"),
        (BidiClass.R, "7fe-7ff 200f"),
        (BidiClass.ON, "bc-be 2b9-2ba 2c6-2cf 2ec 374 606-607 60e-60f 6de 6e9 7f6-7f9 c78-c7e 17f0-17f9 2150-215f 2189 2460-2487 24ea-24ff "
            + "2776-2793 2cfd 2e2f 3251-325f 32b1-32bf a67f a717-a71f a788 fd3e-fd4f fdcf fdfd-fdff fff9-fffb 10140-10178 1018a-1018b "
            + "1091f 10b39-10b3f 11052-11065 1eef0-1eef1 1f10b-1f10c"),
        (BidiClass.L, "482 55a-55f 589 964-965 970 9fa 9fd a76 af0 b70 c77 c7f c84 cbf cc6 d4f d79 df4 e4f e5a-e5b f01-f17 f1a-f1f f34 f36 "
            + "f38 f85 fbe-fc5 fc7-fcc fce-fda 104a-104f 109e-109f 10fb 1360-1368 166d-166e 16eb-16ed 1735-1736 17d4-17d6 17d8-17da "
            + "1a1e-1a1f 1aa0-1aa6 1aa8-1aad 1b5a-1b6a 1b74-1b7e 1bfc-1bff 1c3b-1c3f 1c7e-1c7f 1cc0-1cc7 1cd3 200e 214f 2336-237a "
            + "2395 249c-24e9 26ac 2800-28ff 2d70 3190-3191 3196-319f 3200-321c 322a-3247 3260-327b 327f 328a-32b0 32c0-32cb "
            + "32d0-3376 337b-33dd 33e0-33fe a4fe-a4ff a6f2-a6f7 a789-a78a a836-a837 a8ce-a8cf a8f8-a8fa a8fc a92e-a92f a95f "
            + "a9c1-a9cd a9de-a9df aa5c-aa5f aa77-aa79 aade-aadf aaf0-aaf1 ab5b abeb 10100 10102 10137-1013f 1018d-1018e 101d0-101fc "
            + "1039f 103d0 1056f 11047-1104d 110bb-110c1 110cd 11140-11143 11174-11175 111c5-111c8 111cd 111db 111dd-111df "
            + "11238-1123d 112a9 1144b-1144f 1145a-1145b 1145d 114c6 115c1-115d7 11641-11643 116b9 1173c-1173f 1183b 11944-11946 "
            + "119e2 11a07-11a08 11a3f-11a46 11a9a-11a9c 11a9e-11aa2 11b00-11b09 11c3f 11c41-11c45 11c70-11c71 11ef7-11ef8 "
            + "11f43-11f4f 11fff 12470-12474 12ff1-12ff2 13430-1343f 16a6e-16a6f 16af5 16b37-16b3f 16b44-16b45 16e97-16e9a 1bc9c "
            + "1bc9f 1cf50-1cfc3 1d000-1d0f5 1d100-1d126 1d129-1d164 1d16a-1d16c 1d183-1d184 1d18c-1d1a9 1d1ae-1d1e8 1d6c1 1d6fb "
            + "1d735 1d76f 1d7a9 1d800-1d9ff 1da37-1da3a 1da6d-1da74 1da76-1da83 1da85-1da8b 1e14f 1f110-1f12e 1f130-1f169 "
            + "1f170-1f1ac 1f1e6-1f202 1f210-1f23b 1f240-1f248 1f250-1f251"),
        (BidiClass.LRE, "202a"), (BidiClass.RLE, "202b"), (BidiClass.PDF, "202c"), (BidiClass.LRO, "202d"), (BidiClass.RLO, "202e"),
        (BidiClass.LRI, "2066"), (BidiClass.RLI, "2067"), (BidiClass.FSI, "2068"), (BidiClass.PDI, "2069"),
    ];

    /// <summary>
    /// Static fields are initialised from top to bottom: this one reads the exceptions above it,
    /// and the next one calls Find, which needs this one and both block lists. Moving any of them
    /// out of that order would leave a null array in use.
    /// </summary>
    static readonly (int Start, int End, BidiClass Class)[] sorted = Sort();
    /// <summary>
    /// One byte for each of the 12288 code points below 0x3000.
    /// </summary>
    static readonly BidiClass[] common = [.. Enumerable.Range(0, 0x3000).Select(Find)];

    /// <summary>
    /// Tuples compare by their first item, so the ranges end up ordered by start. Find also relies
    /// on their ends rising, which holds only while no two ranges overlap; keep it so when adding
    /// one.
    /// </summary>
    static (int, int, BidiClass)[] Sort()
    {
        List<(int, int, BidiClass)> all = [];
        foreach ((BidiClass kind, string ranges) in exceptions)
            foreach (string range in ranges.Split(' '))
            {
                string[] ends = range.Split('-');
                // A single number has no dash, so its first and last part are the same: "1c-1e"
                // becomes 0x1c to 0x1e, "85" becomes 0x85 to 0x85.
                all.Add((int.Parse(ends[0], NumberStyles.HexNumber), int.Parse(ends[^1], NumberStyles.HexNumber), kind));
            }
        all.Sort();
        return [.. all];
    }

    /// <summary>
    /// Takes a whole code point, so a surrogate pair has to be joined before the call. A negative
    /// number throws.
    /// </summary>
    public static BidiClass Of(int codePoint) => codePoint < common.Length ? common[codePoint] : Find(codePoint);

    static BidiClass Find(int codePoint)
    {
        // Looks for the first range that doesn't end before the code point; low equals the length
        // if there is none.
        int low = 0, high = sorted.Length;
        while (low < high)
        {
            int middle = (low + high) / 2;
            if (sorted[middle].End < codePoint) low = middle + 1;
            else high = middle;
        }
        // That range may still start later: for 0x41 the search stops at 0x85, which is no match,
        // and the letter goes on to the category and ends as L.
        if (low < sorted.Length && sorted[low].Start <= codePoint) return sorted[low].Class;

        UnicodeCategory category = CharUnicodeInfo.GetUnicodeCategory(codePoint);
        switch (category)
        {
            // Comes before the blocks, so that a Hebrew vowel point such as 0x5b0 is NSM and not
            // R.
            case UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark: return BidiClass.NSM;
            case UnicodeCategory.CurrencySymbol: return BidiClass.ET;
            case UnicodeCategory.SpaceSeparator: return BidiClass.WS;
            case UnicodeCategory.Control or UnicodeCategory.Format: return BidiClass.BN;
        }
        // Must precede the other list, whose range 0x1e800 to 0x1efff encloses some of these
        // blocks: 0x1ee00 is in both and has to be AL.
        if (In(arabic)) return BidiClass.AL;
        if (In(right)) return BidiClass.R;
        // Relies on the numeric order of UnicodeCategory, where punctuation and symbols stand
        // together: "!" gives ON. Whatever is left, unassigned code points included, is L.
        return category is >= UnicodeCategory.ConnectorPunctuation and <= UnicodeCategory.OtherSymbol ? BidiClass.ON : BidiClass.L;

        bool In((int, int)[] blocks)
        {
            foreach ((int start, int end) in blocks)
                if (codePoint >= start && codePoint <= end) return true;
            return false;
        }
    }
}
