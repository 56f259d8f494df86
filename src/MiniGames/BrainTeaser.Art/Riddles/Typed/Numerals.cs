/*
 * Turns a number into the texts that count as typing it, for four languages. Of is the entry: it
 * puts the digits first and adds words from Chinese or from Said, which serves the other three
 * with different tables. Alternatives are joined with bars, so that TypedAnswer can put the result
 * between brackets in its patterns.
 */
namespace ryxTessolin.Art;

/// <summary>Numbers as people type them: in digits, and up to 99 also in words, in each way that is common.</summary>
static class Numerals
{
    /// <summary>
    /// A character's position is its value, so the order must stay.
    /// </summary>
    const string ChineseDigits = "零一二三四五六七八九";

    /// <summary>
    /// The position in a small table is the number itself. Spanish runs to 29, the others to 19,
    /// and Said takes the length as the border. The tens start at 20; Spanish never reaches its
    /// "veinte" there, but the entry keeps the later ones in place.
    /// </summary>
    static readonly string[]
        english = ["zero", "one", "two", "three", "four", "five", "six", "seven", "eight", "nine", "ten", "eleven", "twelve", "thirteen",
            "fourteen", "fifteen", "sixteen", "seventeen", "eighteen", "nineteen"],
        englishTens = ["twenty", "thirty", "forty", "fifty", "sixty", "seventy", "eighty", "ninety"],
        spanish = ["cero", "una|uno|un", "dos", "tres", "cuatro", "cinco", "seis", "siete", "ocho", "nueve", "diez", "once", "doce",
            "trece", "catorce", "quince", "dieciséis|diez y seis", "diecisiete|diez y siete", "dieciocho|diez y ocho",
            "diecinueve|diez y nueve", "veinte", "veintiuna|veintiuno|veintiún|veinte y uno", "veintidós|veinte y dos",
            "veintitrés|veinte y tres", "veinticuatro|veinte y cuatro", "veinticinco|veinte y cinco", "veintiséis|veinte y seis",
            "veintisiete|veinte y siete", "veintiocho|veinte y ocho", "veintinueve|veinte y nueve"],
        spanishTens = ["veinte", "treinta", "cuarenta", "cincuenta", "sesenta", "setenta", "ochenta", "noventa"],
        portuguese = ["zero", "uma|um", "duas|dois", "três", "quatro", "cinco", "seis", "sete", "oito", "nove", "dez", "onze", "doze",
            "treze", "catorze|quatorze", "quinze", "dezesseis|dezasseis", "dezessete|dezassete", "dezoito", "dezenove|dezanove"],
        portugueseTens = ["vinte", "trinta", "quarenta", "cinquenta", "sessenta", "setenta", "oitenta", "noventa"];

    /// <summary>In each language, with bars between what is equally right.</summary>
    public static Words Of(int number)
    {
        string digits = FormattableString.Invariant($"{number}");
        // Outside 0 to 99 there are digits only, since the tables and Chinese would be indexed
        // beyond their ends.
        return number is < 0 or > 99 ? new(digits, digits, digits, digits)
            : new($"{digits}|{Chinese(number)}", $"{digits}|{Said(number, english, englishTens, "-", " ")}",
                $"{digits}|{Said(number, spanish, spanishTens, " y ")}", $"{digits}|{Said(number, portuguese, portugueseTens, " e ")}");
    }

    /// <param name="small">All up to where tens and ones are said apart.</param>
    static string Said(int number, string[] small, string[] tens, params string[] between)
    {
        if (number < small.Length) return small[number];
        // Tens start at twenty, hence the 2: 42 gives index 2, "forty".
        string ten = tens[number / 10 - 2];
        // Each joint is combined with each form of the ones. 21 in English gives
        // "twenty-one|twenty one", and 31 in Spanish gives three forms, from "una", "uno" and
        // "un".
        return number % 10 == 0 ? ten
            : string.Join('|', between.SelectMany(and => small[number % 10].Split('|').Select(one => ten + and + one)));
    }

    static string Chinese(int number)
    {
        (int tens, int ones) = (number / 10, number % 10);
        // Empty for round tens, because 40 is 四十 without a zero at the end.
        string last = ones > 0 ? $"{ChineseDigits[ones]}" : "";
        // Below ten there is a second, formal character, and 2 has its own list. 12 is 十二 without
        // a leading 一, and 25 gives 二十五|廿五.
        return tens switch
        {
            0 => number == 2 ? "二|两|兩|俩" : $"{ChineseDigits[number]}|{"零壹贰叁肆伍陆柒捌玖"[number]}",
            1 => "十" + last,
            2 => $"二十{last}|廿{last}",
            _ => $"{ChineseDigits[tens]}十{last}",
        };
    }
}
