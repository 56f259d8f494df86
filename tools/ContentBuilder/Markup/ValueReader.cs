/*
 * Turns a written text into the value of a field: Parse picks a way by the field's type and calls
 * itself for the items of a list and the words of a record. Values come out in the few forms that
 * DraftPacker writes: long for whole numbers, letters and enums, float or float[] for what
 * consists of floats, ListValue and Record for the rest. The static readers only return null when
 * a text doesn't fit, and Parse makes a noted problem of it. Methods with a place at hand return
 * Wrong instead, which callers compare by identity and pass on.
 */
using System.Globalization;

namespace ContentBuilder;

/// <summary>Turns written texts into values, by the type of the field that they are for.</summary>
sealed partial class ValueReader(Inputs inputs, TypeCatalog types, Problems problems)
{
    /// <summary>Stands for a value that could not be read; the problem has been noted.</summary>
    public static readonly object Wrong = new();

    /// <summary>
    /// The order of the tests matters. A string is taken before the trimming, so its blanks stay;
    /// records come last, since they accept whatever type the others have left.
    /// </summary>
    public object? Parse(Type type, string text, Place place, Scope scope)
    {
        if (type == typeof(string)) return ParseText(text, place);
        if (type.IsAssignableTo(typeof(EngineObject))) return ParseReference(type, text.Trim(), place, scope);
        if (IsEvent(type)) return Calls(type, Split(text, quotes: true).Select(t => (t, place)), scope);
        text = text.Trim();
        if (type.IsEnum) return ParseEnum(type, text, place);
        // Names are only looked for if the text begins with a letter, so "-1" or "0xFF" in such a
        // field is still read as a number. Empty text gives '\0' here, which is no letter, and is
        // refused further down as no whole number.
        if (type == typeof(int) && char.IsLetter(text.FirstOrDefault())
            && FieldOf(place).EndsWith("LayerMask", StringComparison.OrdinalIgnoreCase)) return ParseLayers(text, place);
        // Null has two meanings, told apart by wanted: empty means that the type is no plain one
        // and the search goes on, otherwise the text was meant for this type and doesn't fit it.
        if (ParsePlain(type, text, out string wanted) is { } value) return value;
        if (wanted.Length > 0) return Problem(place, $"takes {wanted}, not '{text}'");
        if (MarkupReader.ItemOf(type) is { } item)
        {
            IEnumerable<string> texts = Split(text);
            // Patterns are replaced by the files they match before the items are read, so one
            // written part can become many items.
            if (item.IsAssignableTo(typeof(EngineObject))) texts = texts.SelectMany(t => Files(t, scope));
            List<object?> items = [.. texts.Select(t => Parse(item, t, place, scope))];
            // All items have been read by now, so each bad one has noted its own problem before
            // the list as a whole is given up.
            return items.Contains(Wrong) ? Wrong : new ListValue(item, items);
        }
        return ParseRecord(type, text, place, scope);
    }

    object Problem(Place place, string text)
    {
        problems.Add(place, text);
        return Wrong;
    }

    /// <summary>All files that a pattern means: "icons/*.png".</summary>
    string[] Files(string path, Scope scope) =>
        path.Contains('*') && path[0] != '#' && inputs.Matching(Inputs.Whole(path, scope.File)) is { Length: > 0 } found ? found : [path];

    /// <summary>
    /// "a.b.speed" gives "speed". Without a dot LastIndexOf is -1, and the slice from 0 is the
    /// whole name.
    /// </summary>
    static string FieldOf(Place place) => place.Node[(place.Node.LastIndexOf('.') + 1)..];

    /// <summary>Parts between semicolons; with <paramref name="quotes"/>, those inside single quotes don't count.</summary>
    static IEnumerable<string> Split(string text, bool quotes = false)
    {
        bool quoted = false;
        int start = 0;
        // The index runs one past the last letter, so that the end of the text closes the last
        // part like a semicolon does, even when a quote is still open.
        for (int i = 0; i <= text.Length; i++)
        {
            if (i < text.Length && text[i] == '\'') quoted = quotes && !quoted;
            if (i < text.Length && (text[i] != ';' || quoted)) continue;
            string part = text[start..i].Trim();
            // Only an empty part at the very end is dropped: "a;;b;" gives "a", "" and "b", and an
            // empty text gives nothing.
            if (part.Length > 0 || i < text.Length) yield return part;
            start = i + 1;
        }
    }

    // ---- numbers and what consists of them ----

    /// <summary>None when the type is no plain one, or when the text doesn't fit: then <paramref name="wanted"/> says what would.</summary>
    static object? ParsePlain(Type type, string text, out string wanted)
    {
        wanted = "";
        if (type == typeof(bool))
        {
            wanted = "true or false";
            return text switch { "true" => true, "false" => false, _ => null };
        }
        if (type == typeof(char))
        {
            wanted = "a single letter";
            return text.Length == 1 ? (long)text[0] : null;
        }
        if (type == typeof(double))
        {
            wanted = "a number";
            return double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out double d) ? d : null;
        }
        // A colour without # falls through to the structs of floats below and is read as numbers.
        if (type == typeof(Color) && text.StartsWith('#'))
        {
            wanted = "a colour as #rgb, #rgba, #rrggbb or #rrggbbaa";
            return Color.TryParse(text, out Color c) ? (float[])[c.R, c.G, c.B, c.A] : null;
        }
        if (FloatStructs.Count(type) is > 0 and var count)
        {
            wanted = type == typeof(Color) ? "3 or 4 numbers" : type == typeof(Quaternion) ? "3 angles" : type == typeof(FloatRange)
                ? "1 or 2 numbers"
                : count == 1 ? "a number" : $"{count} numbers";
            return ParseFloats(type, count, text);
        }
        if (type == typeof(Curve))
        {
            wanted = "points as \"time value; time value\"";
            return ParseCurve(text);
        }
        // An empty wanted goes back with this null, which sends Parse on to lists and records. The
        // primitives that get past it are read as whole numbers.
        if (!type.IsPrimitive) return null;
        wanted = $"a whole number that fits into {type.Name}";
        return ParseWhole(type, text);
    }

    /// <summary>Numbers with blanks between them; null if something else is among them.</summary>
    public static float[]? Numbers(string text)
    {
        // A null separator splits at any white space. Empty text gives an empty array and not
        // null, so callers have to check the length themselves.
        string[] words = text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
        float[] numbers = new float[words.Length];
        for (int i = 0; i < words.Length; i++)
            if (!float.TryParse(words[i], NumberStyles.Float, CultureInfo.InvariantCulture, out numbers[i])) return null;
        return numbers;
    }

    static object? ParseFloats(Type type, int count, string text)
    {
        if (Numbers(text) is not { } n) return null;
        // Short forms are filled up before the length is checked: a colour "1 0 0" becomes 1 0 0
        // 1, a range "2" becomes 2 2, and three angles become the four numbers of a rotation.
        if (type == typeof(Color) && n.Length == 3) n = [.. n, 1];
        if (type == typeof(FloatRange) && n.Length == 1) n = [n[0], n[0]];
        if (type == typeof(Quaternion) && n.Length == 3 && Angles.ToRotation(new(n[0], n[1], n[2])) is var q) n = [q.X, q.Y, q.Z, q.W];
        if (n.Length != count) return null;
        // Needs the length check above, as it reaches up to the sixth number: "0 0 0 2 4 6" is
        // kept as 0 0 0 1 2 3.
        if (type == typeof(Bounds)) (n[3], n[4], n[5]) = (n[3] / 2, n[4] / 2, n[5] / 2); // the size is written, half of it is kept
        // A single float goes out bare and not as an array of one, because DraftPacker writes the
        // two as different kinds.
        return type == typeof(float) ? n[0] : n;
    }

    static object? ParseWhole(Type type, string text)
    {
        bool hex = text.StartsWith("0x", StringComparison.OrdinalIgnoreCase);
        if (hex) text = text[2..];
        NumberStyles style = hex ? NumberStyles.AllowHexSpecifier : NumberStyles.AllowLeadingSign;
        // Int128 has room for the whole range of both long and ulong, so one range check at the
        // end serves all types.
        if (!Int128.TryParse(text, style, CultureInfo.InvariantCulture, out Int128 n)) return null;
        TypeCode code = Type.GetTypeCode(type);
        int bits = code switch
        {
            TypeCode.SByte or TypeCode.Byte => 8,
            TypeCode.Int16 or TypeCode.UInt16 => 16,
            TypeCode.Int32 or TypeCode.UInt32 => 32,
            _ => 64,
        };
        bool signed = code is TypeCode.SByte or TypeCode.Int16 or TypeCode.Int32 or TypeCode.Int64;
        // For an sbyte room is 256 and low is -128, so -128 to 127 fit; for a byte low is 0, so 0
        // to 255 fit.
        Int128 room = Int128.One << bits, low = signed ? -room / 2 : 0;
        // For an int, 0xFFFFFFFF is 4294967295; less 4294967296 that is -1. The same number in
        // decimal is not shifted and gets refused, as does 0x1FFFFFFFF, which is still too large
        // after the shift.
        if (hex && signed && n >= room / 2) n -= room; // 0xFFFFFFFF is a mask of all bits
        return n < low || n >= low + room ? null : (long)n;
    }

    // ---- names ----

    object ParseText(string text, Place place)
    {
        // Every string passes through here, but only a field called sortingLayer is checked
        // against the known names.
        if (!FieldOf(place).Equals("sortingLayer", StringComparison.OrdinalIgnoreCase) || inputs.SortingLayers.Contains(text)) return text;
        return Problem(place, $"there is no sorting layer '{text}' in {Inputs.LayersFile}{Nearest.Hint(text, inputs.SortingLayers)}");
    }

    /// <summary>Names of layers, joined: "Default | Water".</summary>
    object ParseLayers(string text, Place place)
    {
        int mask = 0;
        foreach (string name in text.Split('|', StringSplitOptions.TrimEntries))
        {
            if (inputs.LayerNumber(name, place) is var number && number < 0) return Wrong;
            // Each layer sets the bit of its number: layers 0 and 4 give 1 + 16 = 17. Layer 31
            // sets the sign bit, and the long returned below is then negative, just as the int
            // field would be.
            mask |= 1 << number;
        }
        return (long)mask;
    }

    object ParseEnum(Type type, string text, Place place)
    {
        long value = 0;
        string[] names = text.Split(['|', ','], StringSplitOptions.TrimEntries);
        // Several names can only be joined in an enum marked with Flags.
        if (names.Length > 1 && !type.IsDefined(typeof(FlagsAttribute), false))
            return Problem(place, $"{type.Name} takes one name, not '{text}'");
        foreach (string name in names)
        {
            // IsDefined compares by exact case and refuses digits, which Enum.Parse below would
            // accept as a value. Empty text arrives as one empty name and is refused here too.
            if (!Enum.IsDefined(type, name))
            {
                string hint = Nearest.Hint(name, Enum.GetNames(type));
                return Problem(place,
                    $"{type.Name} has no '{name}'{(hint.Length > 0 ? hint : "; it has " + string.Join(", ", Enum.GetNames(type)))}");
            }
            value |= Convert.ToInt64(Enum.Parse(type, name));
        }
        return value;
    }

    /// <summary>The numbers of a small record in the order of its fields: "3 0.5" for a count and a time.</summary>
    object? ParseRecord(Type type, string text, Place place, Scope scope)
    {
        Record record = new(type) { Fields = { Place = place } };
        string[] words = text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
        // Words go to fields by position. With fewer words the remaining fields stay unset; with
        // more words than fields the lengths differ, and the next line refuses the text.
        AuthoredField[] fields = [.. record.Model.Fields.Take(words.Length)];
        // Only types whose value fits into one word are allowed, since the text has already been
        // cut at the blanks.
        if (fields.Length < words.Length || fields.Any(f => !f.Type.IsPrimitive && !f.Type.IsEnum && f.Type != typeof(string)))
            return Problem(place, $"takes an element with the fields of {type.Name}, not '{text}'");
        for (int i = 0; i < words.Length; i++)
        {
            // The field's name is added to the place, so that problems point at it and the rules
            // that go by field name see the inner field, not the outer one.
            object? value = Parse(fields[i].Type, words[i], place with { Node = $"{place.Node}.{fields[i].Name}" }, scope);
            if (value == Wrong) return Wrong;
            record.Fields[fields[i]] = value;
        }
        return record;
    }

    // ---- curves ----

    static Record? ParseCurve(string text)
    {
        TypeModel key = TypeModel.Of(typeof(CurveKey));
        List<object?> keys = [];
        foreach (string point in Split(text))
        {
            // A point has to be exactly a time and a value; one bad point makes the whole curve
            // null.
            if (Numbers(point) is not { Length: 2 } n) return null;
            Record record = new(typeof(CurveKey));
            (record.Fields[key.Fields[0]], record.Fields[key.Fields[1]]) = (n[0], n[1]);
            keys.Add(record);
        }
        Record curve = new(typeof(Curve));
        curve.Fields[curve.Model.Fields[0]] = new ListValue(typeof(CurveKey), keys);
        // No tangent is set so far, so all that have a neighbour are calculated: "0 0; 2 1" gives
        // 0.5 from the first key and 0.5 into the second.
        StraightenTangents(curve);
        return curve;
    }

    /// <summary>Tangents that are not written lead straight to the neighbouring keys.</summary>
    public static void StraightenTangents(Record curve)
    {
        if (curve.Fields.Values.FirstOrDefault() is not ListValue { Items: var keys }) return;
        IReadOnlyList<AuthoredField> f = TypeModel.Of(typeof(CurveKey)).Fields; // time, value, tangent in, tangent out
        for (int i = 0; i < keys.Count; i++)
        {
            Dictionary<AuthoredField, object?> key = ((Record)keys[i]!).Fields;
            // TryAdd leaves a written tangent as it is. The first key gets no tangent in and the
            // last none out, as there is no neighbour to lead to.
            if (i > 0) key.TryAdd(f[2], Slope(i - 1, i));
            if (i < keys.Count - 1) key.TryAdd(f[3], Slope(i, i + 1));
        }

        float Slope(int a, int b)
        {
            float time = Number(b, 0) - Number(a, 0);
            // Two keys at the same time get a flat tangent instead of a division by zero.
            return time == 0 ? 0 : (Number(b, 1) - Number(a, 1)) / time;
        }
        // A time or value that was left out counts as 0.
        float Number(int key, int field) => ((Record)keys[key]!).Fields.GetValueOrDefault(f[field]) is float n ? n : 0;
    }
}
