/*
 * Lets a random Lua script call the program's public members and reports each seed with which the
 * program crashes, hangs or stops early. Types describes the assemblies by reflection as a Lua
 * table, once for all seeds. Run writes that table, the numbers and the script into a fresh
 * Playground, starts the program and watches it. The file "calls", whose last line LastCall reads,
 * tells how far the script has come and which call was the last before an end.
 */
using System.Collections;
using System.Diagnostics;
using System.Globalization;
using System.Numerics;
using System.Reflection;
using System.Text;
using Xunit.Abstractions;

namespace Player.Tests;

/// <summary>
/// A hostile script calls whatever it sees, in a program of its own. For a search that takes longer, RANDOM_CALLS names the first and the
/// last seed and the frames that each runs: "1-200:300". There a script may also find the way out, or a loop without end.
/// </summary>
public sealed class RandomCallTests(ITestOutputHelper output)
{
    /// <summary>
    /// The limit for one call is counted in processor time; see the loop in Run.
    /// </summary>
    const int CallsInFrame = 200, LongestCall = 15; // seconds
    /// <summary>
    /// LastCall returns the first when there is no file yet. The second must be, letter for letter,
    /// the last line that the script leaves in the file.
    /// </summary>
    const string NoCall = "no call", AllCalls = "all calls were made";

    /// <summary>What may end the program, waits for others, or is a thread's own work.</summary>
    static readonly HashSet<string> meant =
    [
        "Quit", "QuitGame", "Restart", "reboot", "Refuse", "Block", "Abort", "Run", "ResourceLoad", "ThreadWriteFile", "ThreadReadingFile",
    ];

    [Fact]
    public void No_call_of_a_script_ends_the_program()
    {
        string? search = Environment.GetEnvironmentVariable("RANDOM_CALLS");
        // "1-200:300" becomes 1, 200 and 300: first seed, last seed, frames. Without the variable
        // it is seed 1 alone, with 15 frames.
        int[] numbers = [.. (search ?? "1-1:15").Split('-', ':').Select(text => int.Parse(text, CultureInfo.InvariantCulture))];
        string types = Types();
        List<string> ends = [];
        for (int seed = numbers[0]; seed <= numbers[1]; seed++)
        {
            (string? end, bool excused) = Run(seed, numbers[2], types);
            if (end is null) continue;
            // Excused ends are only noted during a search; in the usual run they fail the test
            // like any other.
            if (excused && search is not null) output.WriteLine($"seed {seed}: {end}");
            else ends.Add($"seed {seed}: {end}");
        }
        // All seeds are tried before the test fails, so one run shows every end that was found.
        Assert.True(ends.Count == 0, string.Join("\n\n", ends));
    }

    /// <returns>What kept it from making all calls, and whether that may happen to a script that calls whatever it sees.</returns>
    static (string? End, bool Excused) Run(int seed, int frames, string types)
    {
        using Playground player = new();
        player.Write("types.lua", types);
        // Gives, for instance, "return {1, 15, 200}"; the outer braces are doubled to reach Lua.
        // The program gets five frames more than the script.
        player.Write("run.lua", $"return {{{seed}, {frames}, {CallsInFrame}}}");
        player.Write("main.lua", File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "RandomCalls.lua")));
        using Process p = player.Start($"--offscreen --size 90x160 --step 0.02 --frames {frames + 5} --script main.lua",
            ("DOTNET_GCHeapHardLimit", "0x60000000"));
        StringBuilder said = new();
        // The output is of no interest, but it has to be read, or a full pipe would stop the
        // program.
        p.OutputDataReceived += (_, _) => { };
        // Lines arrive on other threads while Errors may be reading, and StringBuilder doesn't
        // allow that without a lock.
        p.ErrorDataReceived += (_, line) => { lock (said) said.AppendLine(line.Data); };
        p.BeginOutputReadLine();
        p.BeginErrorReadLine();

        string last = "";
        (long Time, TimeSpan Work) since = default;
        // Looks five times a second whether the script has got on; since holds the time and the
        // work at the last change.
        while (!p.WaitForExit(200))
        {
            (long Time, TimeSpan Work) now = (Environment.TickCount64, p.HasExited ? since.Work : p.TotalProcessorTime);
            // A new last line starts the measurement afresh, so the limits are for one call and
            // not for the run.
            string call = LastCall(player);
            if (call != last) (last, since) = (call, now);
            // A busy machine may take its time, but does no more work for that.
            if ((now.Work - since.Work).TotalSeconds < LongestCall && now.Time - since.Time < 20_000 * LongestCall) continue;
            // Reached after 15 seconds of work within one call, or after 300 seconds by the clock,
            // which catches a call that sleeps or waits without working.
            p.Kill();
            return ($"takes for ever: {last}", last != NoCall); // as its own loops may
        }
        // Unlike the wait with a time limit, this one also waits for the last lines of both
        // streams, which Errors needs.
        p.WaitForExit();
        last = LastCall(player);
        // 0 and 1 are orderly ends, as a script's errors alone give 1. Even so the script must
        // have finished; an earlier end is excused only if some call was made.
        if (p.ExitCode is 0 or 1) return last == AllCalls ? default : ($"ended with {p.ExitCode}: {last}\n{Errors()}", last != NoCall);
        // The heap's limit of 0x60000000 bytes is 1.5 GiB. Any other unusual exit code is a crash
        // and isn't excused.
        bool outOfMemory = Errors().TrimEnd().EndsWith("Out of memory.", StringComparison.Ordinal); // of the little that it was given
        return ($"{last}\nexit code {p.ExitCode}\n{Errors()}", outOfMemory);

        string Errors()
        {
            // Keeps the end, where a crash is told: of 5000 characters those from 2000 on, of 100
            // all of them.
            lock (said) return said.ToString(Math.Max(0, said.Length - 3000), Math.Min(said.Length, 3000));
        }
    }

    static string LastCall(Playground player)
    {
        string? file = Directory.EnumerateFiles(player.Folder, "calls", SearchOption.AllDirectories).FirstOrDefault();
        if (file is null) return NoCall;
        using FileStream calls = new(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
        // The last line is all that is wanted, and the file is read again at each look, so the end
        // of it has to do.
        calls.Position = Math.Max(0, calls.Length - 2000);
        return new StreamReader(calls).ReadToEnd().TrimEnd('\n').Split('\n')[^1];
    }

    // ---- what there is to call ----

    /// <summary>All public types of the program's own assemblies with their members, as a Lua table.</summary>
    static string Types()
    {
        string folder = Path.GetDirectoryName(Playground.Program)!;
        // The program's assemblies need others from its folder, which the tests' own folder may
        // not have. The name is cut down to its simple part first, as it comes with version and
        // culture.
        AppDomain.CurrentDomain.AssemblyResolve += (_, wanted) =>
        {
            string file = Path.Combine(folder, new AssemblyName(wanted.Name).Name + ".dll");
            return File.Exists(file) ? Assembly.LoadFrom(file) : null;
        };
        // The program lists its parts in its own metadata, with the assembly's name as key and
        // "part" as value, so a new part is tested without a change here.
        IEnumerable<string> parts = Assembly.LoadFrom(Playground.Program).GetCustomAttributes<AssemblyMetadataAttribute>()
            .Where(static a => a.Value == "part").Select(static a => a.Key);
        StringBuilder text = new("return {\n");
        // The fixed ordinal order keeps the table the same from run to run, without which a seed
        // would not lead to the same calls again. Distinct drops a name that the program lists
        // itself.
        foreach (string part in parts.Append("Engine").Append("Framework").Distinct().Order(StringComparer.Ordinal))
            foreach (Type type in Assembly.LoadFrom(Path.Combine(folder, part + ".dll")).GetExportedTypes()
                .Where(static t => !t.ContainsGenericParameters && !t.IsEnum && !t.IsSubclassOf(typeof(Delegate)))
                .OrderBy(static t => t.FullName, StringComparer.Ordinal)) Describe(type, text);
        return text.Append('}').ToString();
    }

    static void Describe(Type type, StringBuilder text)
    {
        const BindingFlags all = BindingFlags.Public | BindingFlags.Instance | BindingFlags.Static | BindingFlags.FlattenHierarchy;
        // Interfaces and base classes are listed together, so that an object can be passed
        // wherever one of its bases is wanted.
        IEnumerable<string> bases = type.GetInterfaces().Select(static t => t.FullName ?? "");
        for (Type? t = type; t is not null; t = t.BaseType) bases = bases.Append(t.FullName!);
        text.Append(CultureInfo.InvariantCulture, $"{{name = \"{type.FullName}\", is = {List(bases)}");
        // Components are marked instead of getting constructors, as they come into being on an
        // object of the scene.
        bool component = bases.Contains("Engine.Component");
        if (component) text.Append(", component = true");
        else if (!type.IsAbstract && type.GetConstructors() is { Length: > 0 } made)
        {
            IEnumerable<string> ways = made.Select(static c => Kinds(c.GetParameters().Select(static p => p.ParameterType)));
            text.Append(CultureInfo.InvariantCulture, $", make = {{{string.Join(", ", ways)}}}");
        }
        text.Append(", members = {");
        // Sorted by the whole signature, since overloads share a name and would have no fixed
        // order by it.
        foreach (MemberInfo member in type.GetMembers(all).OrderBy(static m => $"{m}", StringComparer.Ordinal))
        {
            // Leaves out what every object inherits and the names that are meant to end, block or
            // wait.
            if (member.DeclaringType == typeof(object) || meant.Contains(member.Name)) continue;
            (string Takes, bool Static, bool Field)? found = member switch
            {
                FieldInfo f => (Kinds([f.FieldType]), f.IsStatic, true),
                PropertyInfo p when p.GetIndexParameters().Length == 0 => (Kinds([p.PropertyType]), p.GetAccessors()[0].IsStatic, true),
                MethodInfo { IsSpecialName: false } m => (Kinds(m.GetParameters().Select(static p => p.ParameterType)), m.IsStatic, false),
                _ => null,
            };
            // Indexers, constructors, events, nested types, accessors and operators have come out
            // as null and are skipped. Fields and properties both count as fields that take one
            // value of their type.
            if (found is not var (takes, isStatic, field)) continue;
            text.Append(CultureInfo.InvariantCulture, $"\n  {{name = \"{member.Name}\", takes = {takes}");
            text.Append(isStatic ? ", static = true" : "").Append(field ? ", field = true" : "").Append("},");
        }
        text.Append("}},\n");
    }

    /// <summary>
    /// Writes a Lua table of strings, such as {"n", "s"}; without any texts it is {}.
    /// </summary>
    static string List(IEnumerable<string> texts) => $"{{{string.Join(", ", texts.Select(static t => $"\"{t}\""))}}}";
    static string Kinds(IEnumerable<Type> types) => List(types.Select(Kind));

    /// <summary>The letters are those of the script.</summary>
    static string Kind(Type type)
    {
        // A ref or out parameter is described by the type behind it, and a nullable one by its
        // value.
        if (type.IsByRef) type = type.GetElementType()!;
        type = Nullable.GetUnderlyingType(type) ?? type;
        // Comes before the tests for primitives and arrays, which would otherwise make char an "n"
        // and byte[] an "ln".
        if (type == typeof(string) || type == typeof(byte[]) || type == typeof(char) || type == typeof(ReadOnlySpan<byte>)) return "s";
        if (type == typeof(bool)) return "b";
        if (type.IsPrimitive || type.IsEnum) return "n";
        if (type == typeof(Vector2)) return "v";
        if (type == typeof(Vector3)) return "w";
        if (type == typeof(Type)) return "t";
        if (type.IsSubclassOf(typeof(Delegate))) return "f";
        // Nests for as long as there are elements: int[] is "ln", string[][] is "lls".
        if (type.IsArray) return "l" + Kind(type.GetElementType()!);
        // Spans are no IEnumerable, hence the second test. The first type argument counts alone,
        // so a dictionary from string to int is "ls".
        bool list = type.IsGenericType && (typeof(IEnumerable).IsAssignableFrom(type) || type.IsByRefLike);
        if (list) return "l" + Kind(type.GetGenericArguments()[0]);
        // "a" accepts anything; "o" is followed by the full name, in the form that the list of
        // bases uses.
        return type == typeof(object) || type.IsGenericParameter ? "a" : "o" + type.FullName;
    }
}
