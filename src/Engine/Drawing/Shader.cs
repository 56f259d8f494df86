using System.Text.RegularExpressions;

namespace Engine;

/// <summary>What the engine adds to a shader's text, because of the way in which it draws.</summary>
enum ShaderForm
{
    Plain,
    /// <summary>A surface that lets nothing through, whatever alpha its picture has.</summary>
    Opaque,
    /// <summary>
    /// The main texture was drawn by cameras, so its colours are multiplied by their alpha. The shader sees them as any others.
    /// </summary>
    ShowsDrawn,
}

/// <summary>
/// A program for the graphics device, in GLSL (<see cref="ShaderSource"/> tells what may stand in it). It is compiled when it is first
/// needed, once for each combination of keywords. A broken one is logged once with its line, and draws in magenta.
/// </summary>
public sealed partial class Shader : EngineObject
{
    static readonly Shader broken = new("Broken", ReadBuiltIn("Broken"), builtIn: true);
    static readonly Dictionary<string, Shader> builtIn = new[] { "Sprite", "SpriteMask", "Unlit", "Lit", "Soft", "Inked", "Copy", "Sky", "Panorama" }
        .ToDictionary(name => name, name => new Shader(name, ReadBuiltIn(name), builtIn: true));

    readonly ShaderSource? source;
    readonly Dictionary<long, ShaderProgram> programs = [];
    bool reported;

    /// <param name="name">What <see cref="Find"/> knows it by, and what messages name.</param>
    public Shader(string name, string text) : this(name, text, false) => World.Current.Drawing.Shaders[name] = this;

    Shader(string name, string text, bool builtIn)
    {
        Name = name;
        try
        {
            source = new(name, text);
            MovesVertices = !builtIn && source.HasOwnVertexStage;
        }
        catch (InvalidDataException e) when (!builtIn) { Report(e.Message); }
    }

    /// <summary>
    /// A shader of the content, one of the engine's own ("Sprite", "Unlit", "Lit", "Soft", "Inked", "Sky" or "Panorama"), or one that came
    /// with the program, by its path there.
    /// </summary>
    public static Shader? Find(string name) =>
        World.Current.Drawing.Shaders.TryGetValue(name, out Shader? own) && own
            ? own
            : builtIn.GetValueOrDefault(name) ?? Resources.Load<Shader>(name);

    internal static Shader BuiltIn(string name) => builtIn[name];
    internal static IReadOnlyCollection<string> BuiltInNames => builtIn.Keys;

    /// <summary>Values that all shaders see unless a material or the shader itself has one of that name.</summary>
    public static PropertySet Globals => World.Current.Drawing.Globals;

    public int Queue => Source.Queue;
    public int PassCount => Source.PassCount;

    /// <summary>Whether the device can draw with it; a broken one is not supported.</summary>
    public bool Supported
    {
        get
        {
            WarmUp();
            return !reported;
        }
    }

    /// <summary>Whether things may appear elsewhere than their vertices say.</summary>
    internal bool MovesVertices { get; }

    internal ShaderSource Source => source ?? broken.source!;

    /// <summary>Compiles the form that these keywords ask for, so that its first drawing doesn't have to wait.</summary>
    public void WarmUp(params ReadOnlySpan<string> keywords)
    {
        if (World.Current.Graphics is not { } graphics) return;
        int mask = KeywordMask([.. keywords]);
        ShaderForm form = new RenderState(Source.Defaults).FormFor(null);
        for (int pass = 0; pass < PassCount; pass++) Program(graphics, pass, mask, form);
    }

    internal int KeywordMask(IReadOnlyCollection<string> enabled)
    {
        int mask = 0;
        foreach (string keyword in enabled)
            if (Source.Keywords.IndexOf(keyword) is >= 0 and var n) mask |= 1 << n;
        return mask;
    }

    internal ShaderProgram Program(Graphics graphics, int pass, int keywords, ShaderForm form)
    {
        long key = (long)keywords << 16 | (uint)form << 8 | (uint)pass;
        if (programs.TryGetValue(key, out ShaderProgram? program) && program.Graphics == graphics) return program;

        string defines = form switch { ShaderForm.Opaque => "#define OPAQUE\n", ShaderForm.ShowsDrawn => "#define SHOWS_DRAWN\n", _ => "" };
        for (int n = 0; n < Source.Keywords.Count; n++)
            if ((keywords & 1 << n) != 0) defines += $"#define {Source.Keywords[n]}\n";
        program = ShaderProgram.Compile(graphics, Stage(pass, true, defines, form), Stage(pass, false, defines, form), out string? error);
        if (program is null)
        {
            Report($"{Name}{error}");
            program = this == broken ? ShaderProgram.Nothing(graphics) : broken.Program(graphics, 0, 0, ShaderForm.Plain);
        }
        return programs[key] = program;
    }

    internal override void TearDown()
    {
        programs.Clear();
        base.TearDown();
    }

    string Stage(int pass, bool vertex, string defines, ShaderForm form)
    {
        string text = vertex && !Source.HasVertexStage(pass) ? "void main() { Put(Position); }\n" : Source.TextOf(pass, vertex);
        if (form == ShaderForm.ShowsDrawn && !vertex) text = MainTextureRead().Replace(text, "Drawn(");
        return $"#version 330 core\n#define {(vertex ? "VERTEX" : "FRAGMENT")}\n{defines}{prelude}\n#line 1\n{text}{(vertex ? "" : ending)}";
    }

    [GeneratedRegex(@"\btexture\s*\(\s*_MainTex\s*,")]
    private static partial Regex MainTextureRead();

    void Report(string message)
    {
        if (reported) return;
        reported = true;
        Log.Error($"shader {message}");
    }

    static readonly string prelude = ReadBuiltIn("Prelude"), ending = ReadBuiltIn("Ending");

    /// <summary>What a material can give to a shader of this text: its uniforms, all names that begin with "_", and how it draws.</summary>
    internal static IEnumerable<string> ValuesOf(string text) =>
        ValueName.Matches(text + prelude + ending).Select(static m => m.Value).Concat(RenderState.ValueNames);

    [GeneratedRegex(@"\b_\w+|(?<=\buniform\s[^;]*[\s,])\w+(?=\s*[=;,[])")] private static partial Regex ValueName { get; }

    internal static string ReadBuiltIn(string name)
    {
        if (name == "Inked") return ReadBuiltIn("Soft") + ReadBuiltIn("Ink");
        using Stream file = typeof(Shader).Assembly.GetManifestResourceStream($"Engine.Drawing.Shaders.{name}.glsl")!;
        return new StreamReader(file).ReadToEnd();
    }
}
