namespace Engine;

/// <summary>What the generator has to know of the world's scripts.</summary>
static class Scripts
{
    // Characters that may not start a line, and those that may not end one.
    const string NeverFirst = "!%),.:;?]}°·’”…‰、。〉》」』】〕〗！％），．：；？］｝～々ー", NeverLast = "([{‘“〈《「『【〔〖（［｛＄￥￡\u00a0";

    public static bool IsSpace(char c) => c is ' ' or '\u00a0' or '\u3000' or (>= '\u2000' and <= '\u200b') or '\u202f' or '\u2028';

    /// <summary>Signs that only tell how the text around them is set.</summary>
    public static bool IsInvisible(char c) =>
        c is '\u00ad' or '\u200e' or '\u200f' or (>= '\u202a' and <= '\u202e') or (>= '\u2060' and <= '\u206f') or '\ufeff';

    public static bool IsDrawn(char c) => c > ' ' && !IsSpace(c) && !IsInvisible(c);

    /// <summary>Marks and joiners, which belong to the character before them.</summary>
    public static bool JoinsPrevious(char c) =>
        c >= '\u0300' && c is <= '\u036f' or (>= '\u1ab0' and <= '\u1aff') or (>= '\u1dc0' and <= '\u1dff')
        or '\u200c' or '\u200d' or (>= '\u20d0' and <= '\u20ff') or (>= '\ufe00' and <= '\ufe0f');

    /// <summary>The parts of Korean syllables.</summary>
    static bool IsJamo(char c) => c is (>= '\u1100' and <= '\u11ff') or (>= '\ua960' and <= '\ua97f') or (>= '\ud7b0' and <= '\ud7ff');

    /// <summary>
    /// Letters whose shape or place depends on their neighbours: Hebrew to Myanmar, Khmer, Mongolian, parts of syllables, marks, and what
    /// takes two characters.
    /// </summary>
    public static bool NeedsShaping(char c) => c >= '\u0300' && (JoinsPrevious(c) || IsJamo(c) || c is (>= '\u0590' and <= '\u109f')
        or (>= '\u1780' and <= '\u18af') or (>= '\ua8e0' and <= '\ua8ff') or (>= '\ud800' and <= '\udfff') or (>= '\ufb1d' and <= '\ufdff')
        or (>= '\ufe70' and <= '\ufefc'));

    static bool BreaksAnywhere(char c) =>
        IsJamo(c) || c is (>= '\u2e80' and <= '\ud7ff') or (>= '\uf900' and <= '\ufaff') or (>= '\uff00' and <= '\uffef');

    /// <summary>Whether a line may end between two characters, neither of them a space.</summary>
    public static bool CanBreakBetween(char before, char c) =>
        (BreaksAnywhere(before) || BreaksAnywhere(c)) && !NeverFirst.Contains(c) && !NeverLast.Contains(before);
}
