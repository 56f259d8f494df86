using System.Runtime.InteropServices;
using System.Text;
using HarfBuzzSharp;

namespace Engine;

public static class UnicodeText
{
    /// <summary>
    /// Every letter as one character where there is one for it, as nearly all texts are written (Unicode's form C). Under the invariant
    /// culture <see cref="string.Normalize()"/> leaves texts as they are.
    /// </summary>
    public static string Compose(this string text)
    {
        if (!text.AsSpan().ContainsAnyInRange('\u0300', '\uffff')) return text;
        UnicodeFunctions unicode = UnicodeFunctions.Default;
        List<(uint Letter, int Class)> parts = [];
        foreach (Rune rune in text.EnumerateRunes()) Take((uint)rune.Value);

        // Marks on different sides of a letter may come in any order: they are sorted. Then what stands beside its letter joins it.
        for (int i = 0; i < parts.Count; i++)
        {
            int start = i;
            while (i < parts.Count && parts[i].Class > 0) i++;
            if (i - start < 2) continue;
            (uint, int)[] marks = [.. parts[start..i].OrderBy(p => p.Class)]; // keeps the order of equal ones
            marks.CopyTo(CollectionsMarshal.AsSpan(parts)[start..]);
        }
        StringBuilder result = new(text.Length);
        int letter = -1, lastClass = 0;
        for (int i = 0; i < parts.Count; i++)
        {
            (uint part, int kind) = parts[i];
            if (letter >= 0 && (lastClass < kind || lastClass == 0) && unicode.TryCompose(parts[letter].Letter, part, out uint both))
            {
                parts[letter] = (both, 0);
                parts[i] = (0, -1);
                continue;
            }
            if (kind == 0) letter = i;
            lastClass = kind;
        }
        foreach ((uint part, int kind) in parts)
            if (kind >= 0) result.Append(new Rune(part));
        return result.ToString();

        void Take(uint letter)
        {
            if (unicode.TryDecompose(letter, out uint first, out uint second))
            {
                Take(first);
                if (second != 0) Take(second);
            }
            else parts.Add((letter, (int)unicode.GetCombiningClass(letter)));
        }
    }
}
