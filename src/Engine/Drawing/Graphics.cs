using System.Collections.Concurrent;
using System.ComponentModel;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>An object of the graphics device that has to be freed by name.</summary>
enum DeviceObject { Texture, Framebuffer, Renderbuffer, Array, Buffer, Program }

/// <summary>What depth tests can meet: earlier surfaces, nothing yet (so they can be left out), or nothing ever.</summary>
enum DepthUse { Full, Untouched, None }

/// <summary>Components on a camera's object that rework its finished picture, in their order.</summary>
public interface IImageEffect
{
    /// <summary>Draws <paramref name="source"/>, changed, into <paramref name="target"/>; <see cref="Graphics.Copy"/> helps.</summary>
    void Rework(RenderTexture source, RenderTexture target);
}

/// <summary>
/// The graphics device. Draws what a world's cameras see, and knows what the device has in hand, so that it is told changes only.
/// Worlds without a window have none.
/// </summary>
public sealed class Graphics : IDisposable
{
    const int ChangeUnit = 15; // where textures are bound to be changed, out of the way of those that are drawn
    const int MostRefused = 24;
    const float LongFrame = 0.1f; // in seconds: something is being loaded

    internal static readonly Color Sides = new(0.06f, 0.05f, 0.09f);
    static int lastRoom;

    readonly GL gl;
    readonly int thread = Environment.CurrentManagedThreadId;
    readonly ConcurrentQueue<(DeviceObject Kind, uint Name, SharedSlot? Slot)> discarded = new();
    readonly Stack<DrawList> idle = [];
    readonly List<SharedTexture>[] shared = [[], []]; // by their filter
    readonly Material copy = new(Shader.BuiltIn("Copy"));
    readonly Mesh full;
    readonly uint[] boundNames = new uint[ChangeUnit];
    uint program, array;
    int framebuffer = -1;
    RenderState? state;
    bool mirrored, gathering;
    int grownIn = -2; // a frame
    readonly int[] refused = new int[2]; // by their filter
    int tidyIn = int.MaxValue; // a frame
    DepthUse depth;
    Rect clip;
    Vector2 corner, offset; // of the picture in the window, and of what is drawn to

    [Browsable(false)]
    public Graphics(GL gl, int width, int height)
    {
        (this.gl, Width, Height) = (gl, width, height);
        Screen = new(this);
        full = new Mesh
        {
            Vertices = [new(-1, -1, 0), new(-1, 1, 0), new(1, 1, 0), new(1, -1, 0)],
            UV = [new(0, 0), new(0, 1), new(1, 1), new(1, 0)],
            Normals = [new(-1, -1, 1), new(-1, 1, 1), new(1, 1, 1), new(1, -1, 1)],
            Triangles = [0, 1, 2, 0, 2, 3],
        };
    }

    /// <exception cref="InvalidOperationException">Another thread asks, and the device doesn't hear that one.</exception>
    [Browsable(false)] // scripts draw by way of the rest
    public GL Gl => Environment.CurrentManagedThreadId == thread ? gl
        : throw new InvalidOperationException("only the main thread can draw: hand it over with Dispatcher.Post");

    /// <summary>The window's picture, in pixels.</summary>
    public int Width { get; private set; }
    public int Height { get; private set; }
    public RenderTexture Screen { get; }

    /// <summary>
    /// Whether the next thing to see is still loading: the last frame had neither a camera for the screen nor anything over it, or a
    /// camera so new that what it shows hasn't started, or somebody held it back.
    /// </summary>
    public bool Unready { get; private set; }

    /// <summary>Since the last frame began.</summary>
    public int DrawCalls { get; internal set; }

    /// <param name="left">Where the picture begins in the window, beside quiet sides.</param>
    [Browsable(false)]
    public void Resize(int width, int height, int left = 0, int bottom = 0)
    {
        (Width, Height, corner) = (width, height, new(left, bottom));
        Screen.SetSize(width, height);
    }

    // ---- a frame ----

    internal void DrawFrame(Drawing drawing)
    {
        DrawCalls = 0;
        ForgetBindings();
        FreeDiscarded();
        if (Clock.Frame >= tidyIn) Tidy();
        // who was refused before it grew has asked again by then
        bool loading = Clock.UnscaledDelta > LongFrame || Clock.Frame <= grownIn + 2;
        for (int filter = 0; loading && filter < refused.Length; filter++)
            if (refused[filter] > 0) MakeRoom((TextureFilter)filter);
        drawing.Prepare();
        if (corner != default) FillSides();
        bool wiped = false, early = false; // what the last frame left on the screen; there is a new camera
        foreach (Camera camera in drawing.CamerasInOrder)
        {
            early |= camera.Target == null && !camera.Started;
            if (!wiped && camera.Target == null)
            {
                wiped = true;
                if (!camera.WipesAll || camera.PixelArea.Size != Screen.Size) Clear(Screen, Color.Black);
            }
            Draw(camera);
        }
        if (!wiped) Clear(Screen, Color.Black);

        DrawList over = Gather(null, new(0, 0, Width, Height), Matrix4x4.Identity,
            new(2f / Width, 0, 0, 0, 0, 2f / Height, 0, 0, 0, 0, 0, 0, -1, -1, 0, 1));
        Begin(Screen, over.Area);
        ClearDepth(); // and the stencil: what cameras marked there concerns nothing over the screen
        depth = DepthUse.None;
        int before = DrawCalls;
        Finish(over);
        Unready = early || drawing.Held || !wiped && DrawCalls == before;
        drawing.EndFrame();
    }

    void FillSides()
    {
        BindFramebuffer(0);
        Gl.Disable(EnableCap.ScissorTest);
        ClearAll(Sides);
        Gl.Enable(EnableCap.ScissorTest);
    }

    /// <summary>Where something lies on the device: the screen's picture may be a part of the window.</summary>
    internal Vector2 OffsetOf(RenderTexture picture) => picture.IsScreen ? corner : default;

    internal void DrawOnRequest(Camera camera)
    {
        _ = Gl; // an error on other threads, before anything has begun
        if (!gathering) // else it is the frame's drawing that asks, and all is up to date
        {
            World.Current.Canvases.Refresh();
            World.Current.Drawing.Prepare();
        }
        World.Current.Motions.Show();
        try { Draw(camera); }
        finally { World.Current.Motions.Hide(); }
    }

    void Draw(Camera camera)
    {
        RenderTexture target = camera.Target ? camera.Target! : Screen;
        Rect area = camera.PixelArea;
        if (area.Width < 1 || area.Height < 1) return;

        int effects = 0;
        foreach (Component c in camera.SceneObject.Components)
            if (c is IImageEffect && c.Enabled) effects++;
        if (effects == 0)
        {
            DrawTo(target, area);
            return;
        }

        // The picture is drawn aside and handed from effect to effect; the last one draws to where it belongs.
        RenderTexture picture = RenderTexture.Rent((int)area.Width, (int)area.Height);
        if (!camera.WipesAll) Copy(target, picture, null, -1, area, new(default, area.Size));
        DrawTo(picture, new(default, area.Size));
        bool whole = area == new Rect(0, 0, target.Width, target.Height);
        foreach (Component c in camera.SceneObject.Components)
        {
            if (c is not IImageEffect effect || !c.Enabled) continue;
            RenderTexture next = --effects == 0 && whole ? target : RenderTexture.Rent(picture.Width, picture.Height);
            Nesting.Guard(c, (effect, picture, next), static a => a.effect.Rework(a.picture, a.next));
            picture.Release();
            picture = next;
        }
        if (whole) return;
        Copy(picture, target, null, -1, new(default, area.Size), area);
        picture.Release();

        void DrawTo(RenderTexture into, Rect within)
        {
            DrawList list = Gather(camera, within, camera.ToView, camera.Projection);
            Begin(into, within);
            if (camera.Clear != ClearMode.Nothing)
            {
                if (camera.WipesAll) ClearAll(camera.Background, target.IsScreen);
                else ClearDepth();
                depth = DepthUse.Untouched;
            }
            if (camera.Clear == ClearMode.Sky && World.Current.Drawing.Sky is { dead: false } sky) DrawSky(camera, sky);
            Finish(list);
        }
    }

    /// <summary>Over the whole picture, each pixel by the direction in which it lies: shaders read that as the normal.</summary>
    void DrawSky(Camera camera, Material sky)
    {
        float height = MathF.Tan(Math.Clamp(camera.FieldOfView, 1, 179) * 0.5f * Angles.ToRadians);
        Matrix4x4 toWorld = Matrix4x4.CreateScale(height * camera.Aspect, height, 1)
            * Matrix4x4.CreateFromQuaternion(Quaternion.Normalize(camera.Transform.Rotation));
        Matrix4x4.Invert(toWorld, out Matrix4x4 back);
        DrawFull(sky, sky.State, -1, sky.OwnTexture, back, toWorld, camera.Transform.Position);
    }

    void Begin(RenderTexture target, Rect area)
    {
        target.Prepare(this);
        BindFramebuffer(target.Framebuffer);
        if (offset != OffsetOf(target)) (offset, clip) = (OffsetOf(target), new(-1, -1, -1, -1));
        Gl.Viewport((int)(offset.X + area.MinX), (int)(offset.Y + area.MinY), (uint)area.Width, (uint)area.Height);
        Clip(area);
        depth = DepthUse.Full;
    }

    /// <summary>
    /// Everything that shows itself to a camera. This may ask another camera to draw meanwhile: each has a list of its own.
    /// </summary>
    DrawList Gather(Camera? camera, Rect area, in Matrix4x4 view, in Matrix4x4 projection)
    {
        DrawList list = idle.Count > 0 ? idle.Pop() : new(this);
        list.Begin(camera, area, view, projection);
        bool within = gathering;
        gathering = true;
        World.Current.Drawing.Gather(list);
        gathering = within;
        return list;
    }

    void Finish(DrawList list)
    {
        list.End();
        idle.Push(list);
    }

    // ---- image passes ----

    /// <summary>
    /// Draws a whole picture into another, through a material if one is given ("_MainTex" is the source): all its passes, or one.
    /// </summary>
    public void Copy(Texture source, RenderTexture target, Material? material = null, int pass = -1) =>
        Copy(source, target, material, pass, new(default, source.Size), new(default, target.Size));

    void Copy(Texture source, RenderTexture target, Material? material, int pass, Rect from, Rect to)
    {
        if (source is RenderTexture { IsScreen: true } || material == null && source is RenderTexture)
        {
            CopyPixels((RenderTexture)source, target, from, to);
            return;
        }
        material = material == null ? copy : material;
        Begin(target, to);
        RenderState state = material.State;
        // colours aren't multiplied yet
        if (state.Opaque && source is not RenderTexture) state = state with { Source = (byte)BlendMode.SourceAlpha };
        DrawFull(material, state, pass, source, Matrix4x4.Identity, Matrix4x4.Identity, default);
    }

    /// <summary>Draws one square over the whole picture.</summary>
    void DrawFull(Material material, RenderState state, int pass, Texture? main, in Matrix4x4 view, in Matrix4x4 toWorld, Vector3 eye)
    {
        Shader shader = material.Shader;
        state = state with { DepthTest = (byte)CompareFunction.Always, DepthWrite = 0, Cull = 0 };
        ShaderForm form = state.Opaque ? ShaderForm.Plain : state.FormFor(main); // a replaced picture may stay half clear
        for (int p = 0; p < shader.PassCount; p++)
        {
            if (pass >= 0 && p != pass) continue;
            BindTexture(0, main);
            if (!shader.Program(this, p, material.KeywordMask, form).Use(material, null, main, view, toWorld, eye)) continue;
            Apply(state.With(form), false);
            DrawCalls++;
            full.DrawOnDevice(this, -1);
        }
    }

    void CopyPixels(RenderTexture source, RenderTexture target, Rect from, Rect to)
    {
        target.Prepare(this);
        if (!source.IsScreen) source.OnDevice(this);
        ReadFrom(source.Framebuffer);
        Gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, target.Framebuffer);
        Gl.Disable(EnableCap.ScissorTest);
        (from, to) = (new(from.Min + OffsetOf(source), from.Size), new(to.Min + OffsetOf(target), to.Size));
        Gl.BlitFramebuffer((int)from.MinX, (int)from.MinY, (int)from.MaxX, (int)from.MaxY, (int)to.MinX, (int)to.MinY, (int)to.MaxX,
            (int)to.MaxY,
            ClearBufferMask.ColorBufferBit, from.Size == to.Size ? BlitFramebufferFilter.Nearest : BlitFramebufferFilter.Linear);
        Gl.Enable(EnableCap.ScissorTest);
        framebuffer = -1;
    }

    /// <summary>Fills a picture with one colour and wipes its depth and stencil.</summary>
    public void Clear(RenderTexture target, Color color)
    {
        Begin(target, new(default, target.Size));
        ClearAll(color, target.IsScreen);
    }

    // ---- what the device has in hand ----

    /// <summary>
    /// A place for a small picture among others. Without room there is none: a picture on a texture of its own costs draw calls,
    /// but making the shared one larger takes long enough to be seen, so that waits until many ask or a frame was long anyway.
    /// </summary>
    /// <param name="loading">Nobody minds a long frame.</param>
    internal SharedSlot? Share(Texture texture, bool loading = false)
    {
        List<SharedTexture> all = shared[(int)texture.Filter];
        foreach (SharedTexture s in all)
            if (s.Add(texture) is { } slot) return slot;
        if (all.Count > 0 && !texture.SharesAlways && !loading && ++refused[(int)texture.Filter] < MostRefused) return null;
        MakeRoom(texture.Filter);
        return Share(texture);
    }

    void MakeRoom(TextureFilter filter)
    {
        grownIn = Clock.Frame;
        List<SharedTexture> all = shared[(int)filter];
        if (all.Count > 0 && all[^1].Grow()) return;
        all.Add(new(this, filter));
        all[^1].Grow();
    }

    /// <summary>Tells apart the times between which pictures came or went; who was refused asks again only then.</summary>
    internal int Room { get; private set; } = ++lastRoom;

    internal void RoomChanged()
    {
        Room = ++lastRoom;
        Array.Clear(refused);
    }

    /// <summary>What the shared textures hold; tests read it.</summary>
    internal int SharedRows => shared.Sum(all => all.Sum(s => s.Height));

    /// <summary>Somebody else may have used the device since.</summary>
    internal void ForgetBindings()
    {
        (program, array, framebuffer, state, clip) = (0, 0, -1, null, new(-1, -1, -1, -1));
        Array.Clear(boundNames);
        Gl.Enable(EnableCap.ScissorTest);
    }

    internal void UseProgram(uint name)
    {
        if (program != name) Gl.UseProgram(program = name);
    }

    internal void BindArray(uint name)
    {
        if (array != name) Gl.BindVertexArray(array = name);
    }

    internal void BindFramebuffer(uint name)
    {
        if (framebuffer != (int)name) Gl.BindFramebuffer(FramebufferTarget.Framebuffer, name);
        framebuffer = (int)name;
    }

    internal void ReadFrom(uint name)
    {
        Gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, name);
        framebuffer = -1;
    }

    internal void BindForChange(uint name)
    {
        Gl.ActiveTexture(TextureUnit.Texture0 + ChangeUnit);
        Gl.BindTexture(TextureTarget.Texture2D, name);
    }

    internal void BindTexture(int unit, Texture? texture)
    {
        if (texture is null || texture.dead) texture = Texture.White;
        BindTexture(unit, texture.OnDevice(this));
    }

    internal void BindTexture(int unit, uint name)
    {
        if (boundNames[unit] == name) return;
        boundNames[unit] = name;
        Gl.ActiveTexture(TextureUnit.Texture0 + unit);
        Gl.BindTexture(TextureTarget.Texture2D, name);
    }

    internal void Clip(Rect area)
    {
        if (clip == area) return;
        clip = area;
        int x = (int)MathF.Round(area.MinX), y = (int)MathF.Round(area.MinY);
        int width = (int)MathF.Round(area.MaxX) - x, height = (int)MathF.Round(area.MaxY) - y;
        Gl.Scissor(x + (int)offset.X, y + (int)offset.Y, (uint)Math.Max(0, width), (uint)Math.Max(0, height));
    }

    internal void Apply(RenderState wanted, bool mirror)
    {
        if (depth == DepthUse.None) wanted = wanted with { DepthTest = (byte)CompareFunction.Always, DepthWrite = 0 };
        else if (wanted.DepthWrite != 0) depth = DepthUse.Full;
        else if (depth == DepthUse.Untouched && (CompareFunction)wanted.DepthTest is CompareFunction.Less or CompareFunction.LessEqual)
            wanted = wanted with { DepthTest = (byte)CompareFunction.Always };
        if (state == wanted && mirrored == mirror) return;
        wanted.Apply(Gl, state, mirror, mirrored);
        (state, mirrored) = (wanted, mirror);
    }

    /// <summary>Pictures hold their colours multiplied by alpha; nothing shines through the screen.</summary>
    internal void ClearAll(Color color, bool solid = false)
    {
        if (solid) color.A = 1;
        Gl.ClearColor(color.R * color.A, color.G * color.A, color.B * color.A, color.A);
        Gl.ColorMask(true, true, true, true);
        Wipe(ClearBufferMask.ColorBufferBit);
    }

    void ClearDepth() => Wipe(0);

    void Wipe(ClearBufferMask also)
    {
        Gl.DepthMask(true);
        Gl.StencilMask(255);
        Gl.Clear(also | ClearBufferMask.DepthBufferBit | ClearBufferMask.StencilBufferBit);
        state = null;
    }

    // ---- the end of things ----

    /// <summary>From any thread; freed with the next frame.</summary>
    internal void Discard(DeviceObject kind, uint name) => discarded.Enqueue((kind, name, null));
    internal void Discard(SharedSlot slot) => discarded.Enqueue((default, 0, slot));

    void FreeDiscarded()
    {
        while (discarded.TryDequeue(out (DeviceObject Kind, uint Name, SharedSlot? Slot) d))
            if (d.Slot is not null) d.Slot.Free();
            else switch (d.Kind)
            {
                case DeviceObject.Texture: Gl.DeleteTexture(d.Name); break;
                case DeviceObject.Framebuffer: Gl.DeleteFramebuffer(d.Name); break;
                case DeviceObject.Renderbuffer: Gl.DeleteRenderbuffer(d.Name); break;
                case DeviceObject.Array: Gl.DeleteVertexArray(d.Name); break;
                case DeviceObject.Buffer: Gl.DeleteBuffer(d.Name); break;
                case DeviceObject.Program: Gl.DeleteProgram(d.Name); break;
            }
    }

    /// <summary>Much was let go. The device hears of it with the next frames, and what is free then goes back to the system.</summary>
    internal void TidySoon() => tidyIn = Clock.Frame + 3;

    void Tidy()
    {
        tidyIn = int.MaxValue;
        foreach (List<SharedTexture> all in shared)
            if (all.Sum(s => s.Height) > SharedTexture.FirstHeight && all.Sum(s => s.Taken) < SharedTexture.FirstArea)
            {
                foreach (SharedTexture s in all) s.Dispose(); // its last pictures move to a new one when they are next drawn
                all.Clear();
            }
        RoomChanged();
        NativeMemory.GiveBack();
    }

    [Browsable(false)]
    public void Dispose()
    {
        FreeDiscarded();
        foreach (List<SharedTexture> all in shared)
            foreach (SharedTexture s in all) s.Dispose();
        foreach (DrawList list in idle) list.Dispose();
    }
}
