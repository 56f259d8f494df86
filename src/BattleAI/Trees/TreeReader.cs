/*
 * Turns the text of a tree file into trees and a list of mistakes, all within the constructor.
 * NextLine finds the lines, Next cuts the current one into tokens, and the Read methods go down
 * from trees to blocks, statements, calls and values. They share position, token and counters in
 * fields, so the order of calls matters: ReadLine and what it calls find their first token already
 * read, while EndLine moves to a line whose tokens are still unread. Mistakes are thrown;
 * ReadBlock and ReadTree catch them, and Skip notes them and finds the place to go on.
 */
using System.Globalization;
using System.Reflection;

namespace BattleTrees;

/// <summary>What is wrong with a tree, and where: lines and columns count from 1.</summary>
public readonly record struct TreeMistake(int Line, int Column, string Text)
{
    /// <summary>To be written behind the file's name.</summary>
    public override string ToString() => $"({Line},{Column}): {Text}";
}

/// <summary>
/// Reads trees from text. docs/battle-ai.md tells how they are written. A line with a mistake is left out together with its tree; the
/// others are read all the same, so that one run finds all mistakes.
/// </summary>
public sealed class TreeReader
{
    /// <summary>
    /// Holds a column counted from 0 but no line: it is thrown while the wrong line is still the
    /// current one, so Skip takes that from the field.
    /// </summary>
    sealed class MistakeException(int column, string text) : Exception(text)
    {
        public int Column => column;
    }

    enum Mark { End, Name, Number, Text, Sign }

    static readonly string[] relations = ["=", "!=", "<", ">", "<=", ">="]; // in the order of Relation

    readonly Vocabulary words;
    readonly string[] lines;
    readonly List<TreeMistake> mistakes = [];

    int line = -1, indent;      // the line that is being read, and how far it stands from the left
    int before;                 // the line with something on it before that one
    int at, start;              // where its reading is, and where the current token begins
    Mark mark;
    string token = "";
    int cells;                  // that the current tree needs
    bool inEvent;
    int level;                  // of lines that belong to lines

    public TreeReader(Vocabulary words, string text)
    {
        this.words = words;
        // A byte order mark is no white space: if it stayed, the first token would be that mark
        // instead of 'tree'.
        lines = text.ReplaceLineEndings("\n").TrimStart('\uFEFF').Split('\n');
        List<Tree> trees = [];
        NextLine();
        while (line < lines.Length) ReadTree(trees);
        Trees = trees;
    }

    public IReadOnlyList<Tree> Trees { get; }
    public IReadOnlyList<TreeMistake> Mistakes => mistakes;

    // ---- lines ----

    /// <summary>Goes to the next line that has something on it.</summary>
    void NextLine()
    {
        before = line;
        while (++line < lines.Length)
        {
            string text = lines[line];
            indent = text.Length - text.TrimStart().Length;
            if (indent == text.Length || text[indent] == '#') continue;
            at = indent;
            return;
        }
        // Less than any depth, so that at the end of the text every loop over deeper lines ends.
        indent = -1;
    }

    /// <summary>Leaves out the rest of a wrong line and all that stands further to the right below it.</summary>
    void Skip(MistakeException mistake, int depth)
    {
        mistakes.Add(new(line + 1, mistake.Column + 1, mistake.Message));
        // Goes on at least once, as the wrong line itself must go. After a mistake at depth 4,
        // lines at 6 and 8 go too, and reading resumes at the next one at 4 or less.
        do NextLine();
        while (indent > depth);
    }

    void ReadTree(List<Tree> trees)
    {
        // indent changes as lines are read, so the tree's own is kept. Mistakes further down are
        // caught there, and only the grown count tells of them here.
        int depth = indent, found = mistakes.Count;
        try
        {
            Next();
            if (depth > 0 || token != "tree") throw Expected("'tree' at the beginning of the line");
            Next();
            string name = Take(Mark.Name, "the tree's name");
            if (trees.Exists(t => t.Name == name)) throw new MistakeException(start, $"there is a tree {name} already");
            Dictionary<string, Node> events = [];
            cells = 0;
            EndLine();
            // The root takes its cell after its lines have taken theirs: if these are 'once Foo()'
            // and 'wait 500', they get 0 and 1, the root gets 2, and the tree needs 3.
            Node root = new Group(false, ReadBlock(depth, $"what {name} does", events), Cell());
            if (mistakes.Count == found) trees.Add(new(name, root, events, cells));
        }
        catch (MistakeException mistake) { Skip(mistake, depth); }
    }

    /// <summary>The lines that stand further to the right than the one they belong to.</summary>
    Node[] ReadBlock(int depth, string what, Dictionary<string, Node>? events = null)
    {
        List<Node> block = [];
        // The first line sets the column for the whole block. If it stands no deeper than the
        // owner, the mistake is noted without a throw, since that line may rightly belong further
        // up.
        int own = indent;
        if (own <= depth)
            mistakes.Add(new(before + 1, lines[before].TrimEnd().Length + 1, $"expected {what} in the lines below, further to the right"));
        while (indent > depth)
        {
            // Taken now, as reading changes indent. In a block at 4, a stray line at 6 gives 4, so
            // the next lines at 4 are still read; a stray line at 2 gives 2, and lines at 4 below
            // it are skipped with it.
            int from = Math.Min(own, indent);
            try
            {
                if (lines[line].AsSpan(0, indent).Contains('\t'))
                    throw new MistakeException(lines[line].IndexOf('\t'), "expected spaces before the line, found a tab");
                if (indent != own) throw new MistakeException(indent, $"expected the line to begin in column {own + 1}, as those above it");
                Next();
                // Only ReadTree passes events, so 'on' opens an event directly below a tree and no
                // deeper.
                if (events is not null && token == "on") ReadEvent(events);
                else block.Add(ReadLine());
            }
            catch (MistakeException mistake) { Skip(mistake, from); }
        }
        return [.. block];
    }

    void ReadEvent(Dictionary<string, Node> events)
    {
        int depth = indent;
        Next();
        string name = Take(Mark.Name, "the event's name");
        if (events.ContainsKey(name)) throw new MistakeException(start, $"the tree has lines for {name} already");
        EndLine();
        // Refuses waits, allows 'event' as a value and makes Cell give -1. No finally is needed to
        // put it back, because ReadBlock catches the mistakes of its lines itself.
        inEvent = true;
        events[name] = new Group(false, ReadBlock(depth, $"what is done on {name}"), -1);
        inEvent = false;
    }

    /// <summary>A statement with all that belongs to it; afterwards the next line has begun.</summary>
    Node ReadLine()
    {
        const int deepest = 200;
        // Checked before the count goes up, so that a refused statement doesn't lower it. This
        // bounds the recursion. Words on one line count as well: 'not not Foo()' makes three
        // levels.
        if (level == deepest) throw new MistakeException(start, $"expected an end: {deepest} statements belong to one another already");
        level++;
        try { return ReadStatementWithRest(); }
        finally { level--; }
    }

    Node ReadStatementWithRest()
    {
        int depth = indent;
        switch (token)
        {
            case "first" or "all":
                bool choice = token == "first";
                Next();
                EndLine();
                return new Group(choice, ReadBlock(depth, choice ? "what is tried" : "what is done"), Cell());
            case "once":
                Next();
                return new Once(ReadRest(depth, "what is done once"), cells++); // events remember this, too
            case "not":
                Next();
                return new Not(ReadRest(depth, "what must not be so"));
            case "wait":
                if (inEvent) throw new MistakeException(start, "expected something that ends at once: events don't wait");
                Next();
                // Take has already read on, which is why Number reports at lastStart. The least is
                // 1, so 'wait 0' is a mistake.
                double time = Number(Take(Mark.Number, "how long to wait"), typeof(int), 1);
                EndLine();
                return new Wait((int)time, cells++);
        }
        if (mark != Mark.Name) throw Expected("a condition, something to do, or one of first, all, once, not, wait");
        // Looks ahead without reading on: a name before a colon is a label, any other begins a
        // call. The words handled above can't be labels, as their cases come first.
        if (lines[line].AsSpan(at).TrimStart().StartsWith(":"))
        {
            string name = token;
            Next();
            Next();
            return new Named(name, ReadRest(depth, $"what belongs to {name}"));
        }
        Node statement = ReadStatement();
        EndLine();
        return statement;
    }

    /// <summary>What stands behind a word, on the same line or below it.</summary>
    Node ReadRest(int depth, string what)
    {
        // 'not Foo()' puts the call itself into Not; if 'not' stands alone, the lines below are
        // gathered in a Group first.
        if (mark != Mark.End) return ReadLine();
        NextLine();
        return new Group(false, ReadBlock(depth, what), Cell());
    }

    /// <summary>
    /// Numbers run through the whole tree, its events included, and their count sizes the array in
    /// TreeTask. Groups in events take none; Once and Wait count up cells directly.
    /// </summary>
    int Cell() => inEvent ? -1 : cells++;

    // ---- calls and comparisons ----

    Node ReadStatement()
    {
        if (token == "event")
        {
            if (!inEvent) throw new MistakeException(start, "expected a call: there is an event only in the lines of 'on'");
            Next();
            return new Comparison(null, ReadRelation(), ReadValue(typeof(int), "the number to compare with").Number);
        }
        int column = start;
        string name = token;
        if (words.Find(name) is not { } word)
            throw new MistakeException(column, $"expected a condition or something to do, found '{name}'{Nearest(name, words.Names)}");
        Next();
        Call call = ReadCall(word);
        if (mark == Mark.Sign && relations.Contains(token))
        {
            if (word.Result == typeof(void)) throw new MistakeException(start, $"expected the end of the line: {name} has no result");
            return new Comparison(call, ReadRelation(), ReadValue(word.Result, "the value to compare with").Number);
        }
        // These can stand alone, numbers and other enums can't. A bool may still be compared, as
        // in 'IsReady() = false'.
        if (word.Result == typeof(void) || word.Result == typeof(bool) || word.Result == typeof(TreeStatus)) return call;
        throw Expected($"a comparison, as {name} gives a value");
    }

    Relation ReadRelation()
    {
        // The index becomes the enum's value: '<=' is found at 4 and gives (Relation)4.
        int relation = mark == Mark.Sign ? Array.IndexOf(relations, token) : -1;
        if (relation < 0) throw Expected($"one of {string.Join(" ", relations)}");
        Next();
        return (Relation)relation;
    }

    Call ReadCall(Word word)
    {
        Value[] values = new Value[word.Parameters.Length];
        List<int> eventValue = [];
        string takes = values.Length == 0 ? "no values" : string.Join(", ", word.Parameters.Select(p => p.Name));
        TakeSign("(", $"'(' and the values of {word.Name}: {takes}");
        for (int i = 0; i < values.Length; i++)
        {
            ParameterInfo parameter = word.Parameters[i];
            if (i > 0) TakeSign(",", $"',' and {parameter.Name}");
            // The number is known only when the event fires, so the value stays empty here and its
            // index goes to the Call. A text can't be filled from a number.
            if (token == "event" && inEvent && parameter.ParameterType != typeof(string))
            {
                eventValue.Add(i);
                Next();
            }
            else values[i] = ReadValue(parameter.ParameterType, parameter.Name!);
        }
        TakeSign(")", values.Length == 0 ? "')'" : $"')' behind {word.Parameters[^1].Name}");
        return new(word, values, [.. eventValue]);
    }

    Value ReadValue(Type type, string what)
    {
        if (type == typeof(string)) return new(0, Take(Mark.Text, $"{what}, a text in double quotes"));
        if (type == typeof(bool))
        {
            if (token is not ("true" or "false") || mark != Mark.Name) throw Expected($"{what}, true or false");
            bool value = token == "true";
            Next();
            return new(value ? 1 : 0);
        }
        if (!type.IsEnum) return new(Number(Take(Mark.Number, $"{what}, a number"), type, long.MinValue));
        string[] names = Enum.GetNames(type);
        // Names must match in case, too, and the check makes sure that Enum.Parse below knows the
        // name.
        if (mark != Mark.Name || !names.Contains(token))
            throw Expected($"{what}, {(names.Length > 12 ? $"a name of {type.Name}" : "one of " + string.Join(", ", names))}", names);
        double number = Convert.ToInt32(Enum.Parse(type, token));
        Next();
        return new(number);
    }

    /// <summary>The number of the token before the current one.</summary>
    double Number(string text, Type type, double least)
    {
        double number = double.Parse(text, CultureInfo.InvariantCulture);
        // Fractions are for these two only. uint runs from 0 to 4294967295, other types have the
        // range of int, whose lower end least can raise.
        if (type == typeof(float) || type == typeof(double)) return number;
        (double from, double to) = type == typeof(uint) ? (0.0, uint.MaxValue) : (Math.Max(int.MinValue, least), int.MaxValue);
        // '3.0' passes as 3, '3.5' doesn't.
        if (number == Math.Floor(number) && number >= from && number <= to) return number;
        throw new MistakeException(lastStart, $"expected a whole number from {from} to {to}, found {text}");
    }

    // ---- tokens ----

    int lastStart;

    void Next()
    {
        string text = lines[line];
        while (at < text.Length && text[at] == ' ') at++;
        lastStart = start;
        start = at;
        // The end of the line counts as a comment sign. at stays where it is, so further calls
        // give End again.
        char c = at < text.Length ? text[at] : '#';
        if (c == '#') mark = Mark.End;
        else if (char.IsAsciiLetter(c) || c == '_') To(Mark.Name, static c => char.IsAsciiLetterOrDigit(c) || c == '_');
        else if (char.IsAsciiDigit(c) || c == '-' && at + 1 < text.Length && char.IsAsciiDigit(text[at + 1]))
        {
            // Steps over the minus sign or first digit, as To takes only digits and dots. '1.2.3'
            // is cut out whole and then refused.
            at++;
            To(Mark.Number, static c => char.IsAsciiDigit(c) || c == '.');
            if (!double.TryParse(token, CultureInfo.InvariantCulture, out _))
                throw new MistakeException(start, $"expected a number, found '{token}'");
        }
        else if (c == '"')
        {
            // There are no escapes: the next quote ends the text. A '#' between quotes belongs to
            // it.
            int end = text.IndexOf('"', at + 1);
            if (end < 0) throw new MistakeException(text.Length, "expected '\"' at the end of the text");
            (mark, token, at) = (Mark.Text, text[(at + 1)..end], end + 1);
        }
        else
        {
            // '<=', '>=' and '!=' are one sign, but '==' is two, so a comparison written that way
            // fails where its value should begin.
            at += c is '<' or '>' or '!' && at + 1 < text.Length && text[at + 1] == '=' ? 2 : 1;
            (mark, token) = (Mark.Sign, text[start..at]);
        }
        if (mark == Mark.End) token = "";

        void To(Mark found, Func<char, bool> belongs)
        {
            while (at < text.Length && belongs(text[at])) at++;
            (mark, token) = (found, text[start..at]);
        }
    }

    string Take(Mark wanted, string what)
    {
        if (mark != wanted) throw Expected(what);
        string found = token;
        Next();
        return found;
    }

    void TakeSign(string sign, string what)
    {
        if (mark != Mark.Sign || token != sign) throw Expected(what);
        Next();
    }

    void EndLine()
    {
        // Checked before moving on, so that the mistake is reported on this line.
        if (mark != Mark.End) throw Expected("the end of the line");
        NextLine();
    }

    /// <summary>
    /// Describes the current token, so it must be made before reading on.
    /// </summary>
    MistakeException Expected(string what, IEnumerable<string>? names = null) => new(start,
        $"expected {what}, found {(mark == Mark.End ? "the end of the line" : $"'{token}'")}{(names is null ? "" : Nearest(token, names))}");

    /// <summary>A name that starts alike or differs in few letters.</summary>
    static string Nearest(string wrong, IEnumerable<string> names)
    {
        string? best = names.MaxBy(name => Alike(name, wrong));
        // Half of the longer name must fit. 'IsDaed' and 'IsDead' share 3 letters from the left
        // and 1 from the right, and 4 * 2 >= 6, so the name is suggested. Without names, best is
        // null.
        return best is not null && Alike(best, wrong) * 2 >= Math.Max(best.Length, wrong.Length) ? $"; did you mean '{best}'?" : "";

        // letters that both have in the same order, from the left and from the right
        static int Alike(string a, string b)
        {
            // The right side counts only what the left has not taken: 'aa' and 'aaa' give 2, not
            // 4.
            int shorter = Math.Min(a.Length, b.Length), left = 0, right = 0;
            while (left < shorter && char.ToLowerInvariant(a[left]) == char.ToLowerInvariant(b[left])) left++;
            while (right < shorter - left && char.ToLowerInvariant(a[^(right + 1)]) == char.ToLowerInvariant(b[^(right + 1)])) right++;
            return left + right;
        }
    }
}
