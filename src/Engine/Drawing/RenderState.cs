using Silk.NET.OpenGL;

namespace Engine;

/// <summary>The numbers that "_SrcBlend" and "_DstBlend" take.</summary>
public enum BlendMode { Zero, One, TargetColor, SourceColor, OneMinusTargetColor, SourceAlpha, OneMinusSourceColor, TargetAlpha,
    OneMinusTargetAlpha, SourceAlphaSaturate, OneMinusSourceAlpha }

/// <summary>The numbers that "_ZTest" and "_StencilComp" take.</summary>
public enum CompareFunction { Disabled, Never, Less, Equal, LessEqual, Greater, NotEqual, GreaterEqual, Always }

/// <summary>The numbers that "_StencilOp" takes: what happens to the stencil value where a pixel is drawn.</summary>
public enum StencilOperation { Keep, Zero, Replace, Increment, Decrement, Invert, IncrementWrap, DecrementWrap }

/// <summary>How pixels get into the picture, read from a material's values.</summary>
readonly record struct RenderState
{
    // value names and what holds where neither material nor shader says anything
    static readonly (int Id, byte Otherwise)[] names =
    [
        (PropertySet.IdOf("_SrcBlend"), (byte)BlendMode.SourceAlpha), (PropertySet.IdOf("_DstBlend"), (byte)BlendMode.OneMinusSourceAlpha),
        (PropertySet.IdOf("_BlendOp"), 0), // add, subtract, subtract the other way round, smaller, larger
        (PropertySet.IdOf("_ZTest"), (byte)CompareFunction.LessEqual), (PropertySet.IdOf("_ZWrite"), 0),
        (PropertySet.IdOf("_Cull"), 0), // nothing, front sides, back sides
        (PropertySet.IdOf("_ColorMask"), 15), // red 8, green 4, blue 2, alpha 1
        (PropertySet.IdOf("_Stencil"), 0), (PropertySet.IdOf("_StencilReadMask"), StencilBits.Cells),
        (PropertySet.IdOf("_StencilWriteMask"), StencilBits.Cells),
        (PropertySet.IdOf("_StencilComp"), (byte)CompareFunction.Always), (PropertySet.IdOf("_StencilOp"), 0),
    ];

    public static IEnumerable<string> ValueNames => names.Select(static n => PropertySet.NameOf(n.Id));

    public byte Source { get; init; }
    public byte Target { get; }
    public byte BlendOperation { get; }
    public byte DepthTest { get; init; }
    public byte DepthWrite { get; init; }
    public byte Cull { get; init; }
    public byte ColorMask { get; }
    public byte Stencil { get; init; }
    public byte StencilRead { get; init; }
    public byte StencilWrite { get; init; }
    public byte StencilCompare { get; init; }
    public byte StencilOperation { get; init; }

    public RenderState(PropertySet material)
    {
        Span<byte> v = stackalloc byte[names.Length];
        for (int i = 0; i < v.Length; i++)
            v[i] = material.TryGet(names[i].Id, out Vector4 value, out _) ? (byte)(int)MathF.Round(value.X) : names[i].Otherwise;
        (Source, Target, BlendOperation, DepthTest, DepthWrite, Cull, ColorMask) = (v[0], v[1], v[2], v[3], v[4], v[5], v[6]);
        (Stencil, StencilCompare, StencilOperation) = (v[7], v[10], v[11]);
        const byte free = unchecked((byte)~StencilBits.Masks);
        (StencilRead, StencilWrite) = ((byte)(v[8] & free), (byte)(v[9] & free));
    }

    /// <summary>Nothing is left of what was there.</summary>
    public bool Opaque => Source == (byte)BlendMode.One && Target == (byte)BlendMode.Zero && BlendOperation == 0;

    /// <summary>What the engine adds to a shader that draws a picture so.</summary>
    public ShaderForm FormFor(Texture? main) =>
        Source == (byte)BlendMode.SourceAlpha && main is RenderTexture ? ShaderForm.ShowsDrawn : Opaque
            ? ShaderForm.Opaque
            : ShaderForm.Plain;

    /// <summary>That form multiplies by alpha itself.</summary>
    public RenderState With(ShaderForm form) => form == ShaderForm.ShowsDrawn ? this with { Source = (byte)BlendMode.One } : this;

    // Light and filters change what they meet, but cover nothing.
    bool Covers => BlendOperation is 0 or 3 or 4 && !UsesColor(Source) && !UsesColor(Target)
        && !((BlendMode)Target == BlendMode.One && (BlendMode)Source is BlendMode.One or BlendMode.SourceAlpha);

    static bool UsesColor(byte mode) =>
        (BlendMode)mode is BlendMode.SourceColor or BlendMode.OneMinusSourceColor or BlendMode.TargetColor or BlendMode.OneMinusTargetColor;

    bool UsesStencil => StencilCompare is not ((byte)CompareFunction.Always or (byte)CompareFunction.Disabled) || StencilOperation != 0;

    /// <summary>Brings the device from one state to another; from nothing known, sets all.</summary>
    public void Apply(GL gl, RenderState? before, bool mirrored, bool wasMirrored)
    {
        RenderState b = before ?? default;
        bool all = before is null;
        if (all || (Source, Target, BlendOperation) != (b.Source, b.Target, b.BlendOperation))
        {
            Switch(gl, EnableCap.Blend, !Opaque);
            // So a picture holds colours multiplied by their alpha, which says how much of what lies behind the picture is covered.
            BlendingFactor source = Factor(Source), target = Factor(Target);
            if (Covers) gl.BlendFuncSeparate(source, target, source == BlendingFactor.SrcAlpha ? BlendingFactor.One : source, target);
            else gl.BlendFuncSeparate(source, target, BlendingFactor.Zero, BlendingFactor.One);
            BlendEquationModeEXT operation = BlendOperation switch
            {
                1 => BlendEquationModeEXT.FuncSubtract, 2 => BlendEquationModeEXT.FuncReverseSubtract,
                3 => BlendEquationModeEXT.Min, 4 => BlendEquationModeEXT.Max, _ => BlendEquationModeEXT.FuncAdd,
            };
            gl.BlendEquationSeparate(operation, Covers ? operation : BlendEquationModeEXT.FuncAdd);
        }
        if (all || (DepthTest, DepthWrite) != (b.DepthTest, b.DepthWrite))
        {
            bool tests = DepthTest is not ((byte)CompareFunction.Always or (byte)CompareFunction.Disabled);
            Switch(gl, EnableCap.DepthTest, tests || DepthWrite != 0); // without the test nothing is written either
            gl.DepthFunc((DepthFunction)Function(DepthTest));
            gl.DepthMask(DepthWrite != 0);
        }
        if (all || Cull != b.Cull)
        {
            Switch(gl, EnableCap.CullFace, Cull != 0);
            gl.CullFace(Cull == 1 ? TriangleFace.Front : TriangleFace.Back);
        }
        if (all || mirrored != wasMirrored) gl.FrontFace(mirrored ? FrontFaceDirection.Ccw : FrontFaceDirection.CW);
        if (all || ColorMask != b.ColorMask)
            gl.ColorMask((ColorMask & 8) != 0, (ColorMask & 4) != 0, (ColorMask & 2) != 0, (ColorMask & 1) != 0);
        if (!UsesStencil)
        {
            if (all || b.UsesStencil) gl.Disable(EnableCap.StencilTest);
            return;
        }
        gl.Enable(EnableCap.StencilTest);
        gl.StencilFunc((StencilFunction)Function(StencilCompare), Stencil, StencilRead);
        gl.StencilMask(StencilWrite);
        gl.StencilOp(StencilOp.Keep, StencilOp.Keep, (StencilOperation)StencilOperation switch
        {
            Engine.StencilOperation.Zero => StencilOp.Zero, Engine.StencilOperation.Replace => StencilOp.Replace,
            Engine.StencilOperation.Increment => StencilOp.Incr, Engine.StencilOperation.Decrement => StencilOp.Decr,
            Engine.StencilOperation.Invert => StencilOp.Invert, Engine.StencilOperation.IncrementWrap => StencilOp.IncrWrap,
            Engine.StencilOperation.DecrementWrap => StencilOp.DecrWrap, _ => StencilOp.Keep,
        });
    }

    static void Switch(GL gl, EnableCap what, bool on)
    {
        if (on) gl.Enable(what);
        else gl.Disable(what);
    }

    static BlendingFactor Factor(byte mode) => (BlendMode)mode switch
    {
        BlendMode.Zero => BlendingFactor.Zero, BlendMode.One => BlendingFactor.One,
        BlendMode.TargetColor => BlendingFactor.DstColor, BlendMode.SourceColor => BlendingFactor.SrcColor,
        BlendMode.OneMinusTargetColor => BlendingFactor.OneMinusDstColor, BlendMode.SourceAlpha => BlendingFactor.SrcAlpha,
        BlendMode.OneMinusSourceColor => BlendingFactor.OneMinusSrcColor, BlendMode.TargetAlpha => BlendingFactor.DstAlpha,
        BlendMode.OneMinusTargetAlpha => BlendingFactor.OneMinusDstAlpha, BlendMode.SourceAlphaSaturate => BlendingFactor.SrcAlphaSaturate,
        _ => BlendingFactor.OneMinusSrcAlpha,
    };

    // The device's compare functions stand in the same order from "never" on.
    static int Function(byte compare) => compare == 0 ? (int)GLEnum.Always : (int)GLEnum.Never + compare - 1;
}
