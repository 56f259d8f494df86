/*
 * Builds a GL program from a vertex and a fragment text and brings its uniforms up to date before
 * something is drawn. Compile is the way in: only a text that links reaches the constructor that
 * lists the active uniforms with their places and kinds. Use then looks up a value for each and
 * sends numbers and matrices only if they differ from those sent last. The remembered values
 * mirror what the device holds, so these uniforms must be set through here alone, or a needed
 * update would be skipped.
 */
using System.Text.RegularExpressions;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>One compiled form of a shader, and the values that the device holds for it.</summary>
sealed partial class ShaderProgram
{
    enum Kind { Number, Whole, Vector2, Vector3, Vector4, Matrix, Texture, TexelSize }

    struct Uniform
    {
        public Kind Kind;
        public int Location, Property, Unit;
        public Vector4 Last, Otherwise;
        public Matrix4x4 LastMatrix;
    }

    static readonly int mainTexture = PropertySet.IdOf("_MainTex");

    readonly GL gl;
    readonly uint name;
    readonly Uniform[] uniforms;
    readonly int viewProjection, objectToWorld, cameraPosition;
    /// <summary>
    /// Zero at first, like the uniforms of a freshly linked program, so even a first value of zero
    /// may be skipped.
    /// </summary>
    Matrix4x4 lastView, lastObject;
    Vector3 lastCamera;

    public Graphics Graphics { get; }

    ShaderProgram(Graphics graphics, uint name)
    {
        (Graphics, gl, this.name) = (graphics, graphics.Gl, name);
        (viewProjection, objectToWorld, cameraPosition) =
            (Location("ViewProjection"), Location("ObjectToWorld"), Location("CameraPosition"));
        // glUniform writes to the program in use, so this must come before the texture units are
        // set below.
        graphics.UseProgram(name);

        List<Uniform> found = [];
        int units = 1; // the first one is the main texture's
        gl.GetProgram(name, ProgramPropertyARB.ActiveUniforms, out int count);
        for (uint i = 0; i < count; i++)
        {
            string text = gl.GetActiveUniform(name, i, out _, out UniformType type);
            int location = Location(text);
            if (text is "ViewProjection" or "ObjectToWorld" or "CameraPosition" || location < 0) continue;
            // NaN equals nothing, not even itself, so the first value is sent whatever it is. A
            // missing _ST falls back to scale 1 and offset 0.
            Uniform u = new() { Location = location, Property = PropertySet.IdOf(text), Last = new(float.NaN),
                Otherwise = text.EndsWith("_ST", StringComparison.Ordinal) ? new(1, 1, 0, 0) : default };
            u.Kind = type switch
            {
                UniformType.Float => Kind.Number, UniformType.Int or UniformType.Bool => Kind.Whole,
                UniformType.FloatVec2 => Kind.Vector2, UniformType.FloatVec3 => Kind.Vector3, UniformType.FloatVec4 => Kind.Vector4,
                UniformType.FloatMat4 => Kind.Matrix, _ => Kind.Texture,
            };
            // Looked up under the texture's name: "_MainTex_TexelSize" asks for "_MainTex". The
            // kind changes before the next test, so it takes no texture unit.
            if (text.EndsWith("_TexelSize", StringComparison.Ordinal))
                (u.Kind, u.Property) = (Kind.TexelSize, PropertySet.IdOf(text[..^"_TexelSize".Length]));
            if (u.Kind == Kind.Texture)
            {
                bool main = u.Property == mainTexture;
                u.Unit = main ? 0 : units++;
                gl.Uniform1(location, u.Unit);
                // Left out of the list, so Use never binds unit 0; the main texture has to be
                // bound there by the caller.
                if (main) continue;
            }
            found.Add(u);
        }
        uniforms = [.. found];
    }

    /// <summary>
    /// Runs on the finalizer's thread, where the GL context isn't current, so the name is handed
    /// over rather than deleted here.
    /// </summary>
    ~ShaderProgram() => Graphics.Discard(DeviceObject.Program, name);

    /// <summary>For a device that refuses even the simplest text.</summary>
    public static ShaderProgram Nothing(Graphics graphics) => new(graphics);

    ShaderProgram(Graphics graphics) =>
        (Graphics, gl, uniforms, viewProjection, objectToWorld, cameraPosition) = (graphics, graphics.Gl, [], -1, -1, -1);

    int Location(string uniform) => gl.GetUniformLocation(name, uniform);

    /// <summary>None with an error like "(12): what is wrong" when the text is broken.</summary>
    public static ShaderProgram? Compile(Graphics graphics, string vertex, string fragment, out string? error)
    {
        GL gl = graphics.Gl;
        uint program = gl.CreateProgram();
        error = Attach(ShaderType.VertexShader, vertex) ?? Attach(ShaderType.FragmentShader, fragment);
        if (error is null)
        {
            gl.LinkProgram(program);
            gl.GetProgram(program, ProgramPropertyARB.LinkStatus, out int linked);
            if (linked != 0) return new(graphics, program);
            error = ": " + gl.GetProgramInfoLog(program).Trim().Split('\n')[0];
        }
        gl.DeleteProgram(program);
        return null;

        string? Attach(ShaderType type, string text)
        {
            uint shader = gl.CreateShader(type);
            gl.ShaderSource(shader, text);
            gl.CompileShader(shader);
            gl.GetShader(shader, ShaderParameterName.CompileStatus, out int compiled);
            string? problem = compiled != 0 ? null : FirstError(gl.GetShaderInfoLog(shader));
            gl.AttachShader(program, shader);
            gl.DeleteShader(shader); // lives on as a part of the program
            return problem;
        }
    }

    /// <summary>Drivers agree on little but that the line stands behind the file's number, 0.</summary>
    internal static string FirstError(string log)
    {
        foreach (string line in log.Split('\n', StringSplitOptions.RemoveEmptyEntries))
            if (ErrorLine().Match(line) is { Success: true } m) return $"({m.Groups["line"]}): {m.Groups["text"]}";
        return ": " + log.Trim().Split('\n')[0];
    }

    [GeneratedRegex(@"^(ERROR: )?0[:(](?<line>\d+)\)?(\(\d+\))?\s*:\s*(error\s*\w*\s*:\s*)?(?<text>.*\S)", RegexOptions.ExplicitCapture)]
    private static partial Regex ErrorLine();

    /// <summary>Makes this the device's program and brings its values up to date; false when nothing can be drawn with it.</summary>
    public bool Use(Material material, PropertyBlock? block, Texture? main, in Matrix4x4 view, in Matrix4x4 toWorld, Vector3 camera)
    {
        if (name == 0) return false;
        Graphics.UseProgram(name);
        if (viewProjection >= 0 && lastView != view) SetMatrix(viewProjection, lastView = view);
        if (objectToWorld >= 0 && lastObject != toWorld) SetMatrix(objectToWorld, lastObject = toWorld);
        if (cameraPosition >= 0 && lastCamera != camera) gl.Uniform3(cameraPosition, lastCamera = camera);

        PropertySet globals = Shader.Globals;
        foreach (ref Uniform u in uniforms.AsSpan())
        {
            // The first that has the property wins: block, material, globals, then the uniform's
            // own fallback.
            if (!(block is not null && block.TryGetOwn(u.Property, out Vector4 v, out object? o))
                && !material.TryGet(u.Property, out v, out o)
                && !globals.TryGetOwn(u.Property, out v, out o)) v = u.Otherwise;
            switch (u.Kind)
            {
                case Kind.Texture:
                    // Bound each time without comparing, as units belong to the device and not to
                    // the program: another program may have used this one since.
                    Graphics.BindTexture(u.Unit, o as Texture);
                    continue;
                case Kind.Matrix:
                    Matrix4x4 m = o is Matrix m4 ? m4.Value : Matrix4x4.Identity;
                    if (m != u.LastMatrix) SetMatrix(u.Location, u.LastMatrix = m);
                    continue;
                case Kind.TexelSize:
                    // A texture of 256 by 128 gives (1/256, 1/128, 256, 128). For the main
                    // texture, the one passed in goes before the one looked up.
                    if ((u.Property == mainTexture && main is not null ? main : o as Texture) is { } t)
                        v = new(1f / t.Width, 1f / t.Height, t.Width, t.Height);
                    break;
            }
            if (v == u.Last) continue;
            u.Last = v;
            switch (u.Kind)
            {
                case Kind.Number: gl.Uniform1(u.Location, v.X); break;
                // The cast cuts off the fraction: 2.9 arrives as 2, and 0.5 as 0, which is false
                // for a bool.
                case Kind.Whole: gl.Uniform1(u.Location, (int)v.X); break;
                case Kind.Vector2: gl.Uniform2(u.Location, v.X, v.Y); break;
                case Kind.Vector3: gl.Uniform3(u.Location, v.X, v.Y, v.Z); break;
                default: gl.Uniform4(u.Location, v); break;
            }
        }
        return true;
    }

    /// <summary>
    /// Numerics keeps a translation in the fourth row; sent without transposing, rows become GLSL's
    /// columns, so the shader puts the matrix before the vector.
    /// </summary>
    unsafe void SetMatrix(int location, Matrix4x4 m) => gl.UniformMatrix4(location, 1, false, &m.M11);
}
