/*
 * Pins down the order of events within one frame. The test sets up one source for each kind of
 * event, from physics, input and routines to drawing and scene loading, then takes a single step
 * and compares the book in which they all write. The book is static, as are the notes that the
 * timeline uses, so they are cleared before use. The setup follows another order than the expected
 * list, which therefore cannot come from it.
 */
using System.Collections;
using ContentBuilder;
using Engine.Tests.Timelines;

namespace Engine.Tests;

/// <summary>Notes what a frame does, in its order.</summary>
public sealed class Clerk : Component, ITriggerBegin, IPointerDown
{
    public static readonly List<string> Book = [];

    protected internal override void OnStart() => Book.Add("start");
    protected internal override void OnFixedUpdate() => Book.Add("fixed");
    protected internal override void OnUpdate() => Book.Add("update");
    protected internal override void OnLateUpdate() => Book.Add("late");
    protected internal override void OnDestroyed() => Book.Add("destroyed");
    public void OnTriggerBegin(Collider other) => Book.Add("touch");
    public void OnPointerDown(PointerEvent e) => Book.Add("press");
    void Delayed() => Book.Add("delayed call");

    public IEnumerator Wait(object? what, string name)
    {
        // The name is written only when the routine is resumed, so its place in the book shows
        // when this kind of wait ends.
        yield return what;
        Book.Add(name);
    }
}

public sealed class Sketch : Graphic
{
    protected override void OnPopulateMesh(Geometry mesh) => Clerk.Book.Add("mesh");
}

public sealed class FrameTests
{
    [Fact]
    public void A_frame_has_its_order()
    {
        using World world = new();
        Clerk.Book.Clear();
        Note.Heard.Clear();
        // The press at (50, 50) falls in the middle of this screen, where the sketch lies on the
        // canvas.
        world.Drawing.ScreenSize = new(100, 100);

        Canvas canvas = new SceneObject("canvas", layout: true).Add<Canvas>();
        canvas.SceneObject.Add<CanvasRayCaster>();
        SceneObject o = new("clerk", canvas.Transform, layout: true);
        o.Add<Sketch>();
        // Trigger, kinematic body and the other object's circle lie in the same place, so the
        // first physics step already reports a touch.
        o.Add<BoxCollider2D>().Trigger = true;
        o.Add<Body2D>().Kind = BodyKind.Kinematic;
        new SceneObject("other", canvas.Transform).Add<CircleCollider2D>();
        Clerk clerk = o.Add<Clerk>();

        clerk.StartRoutine(clerk.Wait(Wait.PhysicsStep, "after physics"));
        clerk.StartRoutine(clerk.Wait(null, "routine"));
        clerk.StartRoutine(clerk.Wait(Wait.EndOfFrame, "end of frame"));
        Dispatcher.Post(() => Clerk.Book.Add("posted"));
        clerk.CallLater("Delayed", 0);
        Tween.Number(0, 1, 1, _ => Clerk.Book.Add("tween"));
        Animator animator = o.Add<Animator>();
        animator.Controller = Markup.Make<AnimatorController>("<AnimatorController><state name='A'/></AnimatorController>");
        animator.Posed += () => Clerk.Book.Add("animator");
        Note.Answers["clip+"] = _ => Clerk.Book.Add("timeline");
        o.Add<Director>()
            .Play(Markup.Make<Timeline>("<Timeline><NoteTrack><NoteClip><template word='clip'/></NoteClip></NoteTrack></Timeline>"));
        // Takes effect at the end of the frame only, so the clerk still gets its other calls; the
        // scene comes after that, which is why Loaded can be subscribed after Load.
        EngineObject.Destroy(clerk);
        world.Scenes.Load("next", () => []);
        world.Scenes.Loaded += _ => Clerk.Book.Add("scene");
        Input.Post(InputEvent.Press(new(50, 50)));

        // Long enough for exactly one fixed step, so "fixed" appears once.
        world.Step(0.02);
        Note.Answers.Clear();
        Assert.Equal(["start", "fixed", "touch", "after physics", "press", "update", "posted", "routine", "delayed call", "tween",
            "animator", "timeline", "late", "mesh", "end of frame", "destroyed", "scene"], Clerk.Book);
    }
}
