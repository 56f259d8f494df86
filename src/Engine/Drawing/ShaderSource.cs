using System.Globalization;
using System.Text;

namespace Engine;

/// <summary>
/// A shader's text taken apart. It is GLSL with some lines of its own:
/// <code>
/// #pragma queue 3000                    place among equal sorting orders
/// #pragma tag NAME VALUE
/// #pragma property _Color 1 1 1 1       a default: one to four numbers, or "white", "black", "clear" for a texture
/// #pragma keywords GRAY_ON DISSOLVE_ON  each is defined where a material enables it
/// #pragma pass                          starts a further pass; what stands before the first one is common to all
/// #pragma cull 1                        this pass leaves out front (1) or back sides (2), whatever the material says
/// #pragma vertex, #pragma fragment      starts that stage; what stands before the first one is common to both
/// </code>
/// Without stages the text is a fragment stage. Shaders/Prelude.glsl lists what the engine gives to both.
/// </summary>
sealed class ShaderSource
{
    enum Stage { Common, Vertex, Fragment }

    readonly string[] lines;
    readonly (int Pass, Stage Stage)[] places;

    public int Queue { get; private set; } = 3000;
    public int PassCount { get; } = 1;
    public List<string> Keywords { get; } = [];
    public Dictionary<string, string> Tags { get; } = [];
    readonly Dictionary<int, byte> culls = [];
    public PropertySet Defaults { get; } = new();

    /// <summary>The text samples the main texture in its own way, so it can't lie in a texture that many pictures share.</summary>
    public bool NamesMainTexture { get; }

    /// <summary>The text asks for more than what triangles in a batch carry.</summary>
    public bool NeedsMesh { get; }

    /// <exception cref="InvalidDataException">Names the shader and the line.</exception>
    public ShaderSource(string name, string text)
    {
        lines = text.ReplaceLineEndings("\n").Split('\n');
        places = new (int, Stage)[lines.Length];
        NamesMainTexture = text.Contains("_MainTex", StringComparison.Ordinal);
        NeedsMesh = text.Contains("Normal", StringComparison.Ordinal) || text.Contains("UV2", StringComparison.Ordinal)
            || text.Contains("ObjectToWorld", StringComparison.Ordinal);
        int pass = -1;
        Stage stage = Stage.Common;
        for (int i = 0; i < lines.Length; i++)
        {
            if (lines[i].TrimStart().StartsWith("#pragma ", StringComparison.Ordinal))
            {
                string[] words = lines[i].Split(' ', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
                switch (words.ElementAtOrDefault(1))
                {
                    case "queue" when words.Length == 3: Queue = (int)Number(words[2]); break;
                    case "tag" when words.Length == 4: Tags[words[2]] = words[3]; break;
                    case "keywords": Keywords.AddRange(words[2..]); break;
                    case "property" when words.Length > 3: AddDefault(words[2], words[3..]); break;
                    case "pass": (pass, stage) = (pass + 1, Stage.Common); break;
                    case "cull" when words.Length == 3: culls[pass] = (byte)Number(words[2]); break;
                    case "vertex": stage = Stage.Vertex; break;
                    case "fragment": stage = Stage.Fragment; break;
                    default:
                        throw Wrong("queue N, tag NAME VALUE, property NAME VALUES, keywords NAMES, pass, cull N, vertex or fragment was expected");
                }
                lines[i] = "";
            }
            places[i] = (pass, stage);

            InvalidDataException Wrong(string expected) => new($"{name}({i + 1}): '{lines[i].Trim()}': {expected}");
            float Number(string word) =>
                float.TryParse(word, CultureInfo.InvariantCulture, out float n) ? n : throw Wrong($"'{word}' is no number");
            void AddDefault(string property, string[] values)
            {
                if (values is ["white" or "black" or "clear"]) Defaults.SetTexture(property, Texture.Plain(values[0]));
                else if (values.Length > 4) throw Wrong("at most four numbers");
                else
                {
                    Vector4 v = default;
                    for (int n = 0; n < values.Length; n++) v[n] = Number(values[n]);
                    Defaults.SetVector(property, v);
                }
            }
        }
        PassCount = Math.Max(1, pass + 1);
        if (Keywords.Count > 30) throw new InvalidDataException($"{name}: {Keywords.Count} keywords, but a shader can have 30");
    }

    /// <summary>One stage of one pass; every line keeps its number.</summary>
    public string TextOf(int pass, bool vertex)
    {
        StringBuilder text = new();
        bool staged = Array.Exists(places, p => p.Stage != Stage.Common && (p.Pass == pass || p.Pass < 0));
        Stage wanted = vertex ? Stage.Vertex : Stage.Fragment;
        for (int i = 0; i < lines.Length; i++)
        {
            (int p, Stage s) = places[i];
            bool belongs = (p == pass || p < 0) && (s == wanted || s == Stage.Common && (staged || !vertex));
            text.Append(belongs ? lines[i] : "").Append('\n');
        }
        return text.ToString();
    }

    /// <summary>What a pass makes of the material's way of drawing.</summary>
    public RenderState On(int pass, RenderState state) => culls.TryGetValue(pass, out byte cull) ? state with { Cull = cull } : state;

    internal bool HasOwnVertexStage => Array.Exists(places, p => p.Stage == Stage.Vertex);

    /// <summary>Whether a pass brings a vertex stage of its own.</summary>
    public bool HasVertexStage(int pass) => Array.Exists(places, p => p.Stage == Stage.Vertex && (p.Pass == pass || p.Pass < 0));
}
