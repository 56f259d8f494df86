/*
 * Follows objects through creation, activation, frames and destruction, and checks what hooks see
 * and may do meanwhile. Witness appends each hook to a static list and then calls During, by which
 * a test interferes from inside the hook. Taken returns that list as one string and empties it, so
 * each comparison covers only what happened since the last one. The later tests turn to lookup,
 * scene changes, memory and copies of assets.
 */
using System.Collections;
using System.Runtime.CompilerServices;

namespace Engine.Tests;

/// <summary>Writes down every hook that it gets.</summary>
public class Witness : Component
{
    public static readonly List<string> Calls = [];
    /// <summary>
    /// Friend and Others hold references between objects, by which the tests see whether a copy
    /// points into itself or back to its template.
    /// </summary>
    public Transform? Friend;
    public List<Witness> Others = [];
    public static Action<Witness, string>? During;

    /// <summary>
    /// Writes first and interferes afterwards, so that hooks set off by During stand behind the one
    /// that caused them.
    /// </summary>
    void Note(string hook)
    {
        Calls.Add($"{Name} {hook}");
        During?.Invoke(this, hook);
    }

    protected internal override void OnCreated() => Note("created");
    protected internal override void OnEnabled() => Note("enabled");
    protected internal override void OnStart() => Note("start");
    protected internal override void OnFixedUpdate() => Note("fixed");
    protected internal override void OnUpdate() => Note("update");
    protected internal override void OnLateUpdate() => Note("late");
    protected internal override void OnDisabled() => Note("disabled");
    protected internal override void OnDestroyed() => Note("destroyed");
}

public sealed class LifeTests : IDisposable
{
    readonly World world = new();
    /// <summary>
    /// The count belongs to the whole process, so tests compare with its value at their start
    /// rather than with zero.
    /// </summary>
    readonly int errors = Log.ErrorCount;

    /// <summary>
    /// Runs before each test, as xUnit makes an instance for each; without it the static list and
    /// delegate of the previous test would live on.
    /// </summary>
    public LifeTests()
    {
        Witness.Calls.Clear();
        Witness.During = null;
    }

    public void Dispose() => world.Dispose();

    static string Taken()
    {
        string calls = string.Join(", ", Witness.Calls);
        Witness.Calls.Clear();
        return calls;
    }

    /// <summary>
    /// Builds a template, whose hooks stay silent; they begin with a copy of it or when a scene is
    /// loaded from it.
    /// </summary>
    static SceneObject Node(string name, Transform? parent = null, bool active = true)
    {
        SceneObject o = SceneObject.CreateTemplate(name, parent);
        o.Active = active;
        o.Add<Witness>();
        return o;
    }

    [Fact]
    public void A_life_from_copy_to_destruction_calls_the_hooks_in_order()
    {
        SceneObject root = Node("a");
        // The copy thus holds an active object below an inactive one: neither is created until
        // "hidden" is shown.
        Node("b", Node("hidden", root.Transform, active: false).Transform);
        Node("c", root.Transform);
        Assert.Equal("", Taken()); // templates are silent

        // The story's steps build on one another and on this one copy, so their order matters. Two
        // frames of 0.01 s add up to one fixed step, which is why only the second has "fixed".
        // Object b is shown and hidden with no frame between, so it never gets a start. At the end
        // the copy's objects are first disabled and then destroyed, and "hidden" is only
        // destroyed, as it was already off.
        SceneObject copy = EngineObject.Copy(root);
        SceneObject hidden = copy.Transform.Child(0).SceneObject;
        (string What, Action Do, string Calls)[] story =
        [
            ("copied", () => { }, "a(Clone) created, a(Clone) enabled, c created, c enabled"),
            ("first frame", () => world.Step(0.01), "a(Clone) start, c start, a(Clone) update, c update, a(Clone) late, c late"),
            ("fixed step", () => world.Step(0.01), "a(Clone) fixed, c fixed, a(Clone) update, c update, a(Clone) late, c late"),
            ("shown", () => hidden.Active = true, "hidden created, hidden enabled, b created, b enabled"),
            ("hidden before its start", () => { hidden.Active = false;
            world.Step(0); }, "hidden disabled, b disabled, a(Clone) update, c update, a(Clone) late, c late"),
            ("moved out of an inactive parent", () => hidden.Transform.Child(0).SetParent(null), "b enabled"),
            ("component off", () => hidden.Scene!.Roots[^1].Get<Witness>()!.Enabled = false, "b disabled"),
            ("destroyed later", () => EngineObject.Destroy(copy), ""),
            ("until the frame's end all goes on", () => world.Step(0),
                "a(Clone) update, c update, a(Clone) late, c late, a(Clone) disabled, c disabled, a(Clone) destroyed, hidden destroyed, c destroyed"),
        ];
        foreach ((string what, Action act, string calls) in story)
        {
            act();
            // The step's title is compared along with the calls, so that a failure tells which
            // step it was.
            Assert.Equal((what, calls), (what, Taken()));
        }
        // A destroyed object equals null and counts as false, though the reference is still there
        // and its name can be read.
        Assert.True(copy == null && !copy && copy!.Name == "a(Clone)");
    }

    [Fact]
    public void Creation_hooks_see_a_finished_tree_at_the_templates_own_placement()
    {
        SceneObject root = Node("root"), child = Node("child", root.Transform);
        root.Transform.LocalPosition = new(1, 2, 3);
        root.Get<Witness>()!.Friend = child.Transform;
        child.Get<Witness>()!.Others = [root.Get<Witness>()!];
        int seen = 0;
        Witness.During = (w, hook) =>
        {
            // The child gets the same hook but has a parent, so only the root of each copy goes
            // on.
            if (hook != "created" || w.Transform.Parent is not null) return;
            seen++;
            Assert.Equal(new(1, 2, 3), w.Transform.Position);
            Assert.Same(w.Transform.Child(0), w.Friend);
            Assert.Same(w, w.Transform.Child(0).Get<Witness>()!.Others[0]);
            Assert.Same(w, SceneObject.FindFirst<Witness>());
        };
        EngineObject.Copy(root);
        EngineObject.Copy(SceneObject.Find("root(Clone)")); // a live object can be copied just as well
        // Shows that the hook came by for both copies; otherwise its checks might never have been
        // reached.
        Assert.Equal(2, seen);
        // The list itself must be copied too, not just what it contains, or changes to the copy
        // would reach the template.
        Assert.NotSame(child.Get<Witness>()!.Others, SceneObject.FindFirst<Witness>()!.Transform.Child(0).Get<Witness>()!.Others);
    }

    [Fact]
    public void Hooks_may_change_anything()
    {
        SceneObject parent = new("parent");
        for (int i = 0; i < 4; i++) EngineObject.Copy(Node("x"), parent.Transform);
        Witness.During = (w, hook) =>
        {
            // Each object destroys itself during the update pass, which sets off "disabled", and
            // there it gains a new child. That guest must go down with its host.
            if (hook == "update") EngineObject.DestroyNow(w.SceneObject);
            if (hook == "disabled") new SceneObject("late guest", w.Transform);
        };
        world.Step(0);
        Assert.Equal(0, parent.Transform.ChildCount);
        Assert.Null(SceneObject.Find("late guest"));

        // Switches the object off while it is still being switched on; the later wish must win.
        Witness.During = (w, hook) => { if (hook == "enabled") w.SceneObject.Active = false; };
        SceneObject o = EngineObject.Copy(Node("shy"));
        Assert.False(o.Active);
        foreach (Transform child in parent.Transform.Children) EngineObject.DestroyNow(child.SceneObject);
        Assert.Equal(errors, Log.ErrorCount);

        Witness.During = (w, hook) => { if (hook == "update" && w.Name == "bad") throw new InvalidOperationException("on purpose"); };
        new SceneObject("bad").Add<Witness>();
        new SceneObject("good").Add<Witness>();
        // Drops the hooks of creation, so that the next comparison starts with the frame.
        Taken();
        world.Step(0);
        // An exception in a hook costs one log entry and nothing more: the same object still gets
        // its late update, and the next one its update.
        Assert.Equal("bad start, good start, bad update, good update, bad late, good late", Taken());
        Assert.Equal(errors + 1, Log.ErrorCount);
    }

    [Fact]
    public void Hooks_may_undo_what_happens_to_their_object()
    {
        // The stories below capture these variables, not their values, so each one works on the
        // pair that the loop makes for it. The undo runs inside the named hook of "top", while the
        // action is still on its way down the tree. In the first story the child is therefore
        // never disabled: "top" is active again before its turn comes.
        SceneObject top = null!, child = null!;
        (string What, string Hook, Action Undo, Action Do, string Calls)[] stories =
        [
            ("shown again while it is being hidden", "disabled", () => top.Active = true, () => top.Active = false,
                "top disabled, top enabled, top start, child start, top update, child update, top late, child late"),
            ("nothing shows what is being destroyed", "disabled", () => top.Active = true, () => EngineObject.DestroyNow(top),
                "top disabled, child disabled, top destroyed, child destroyed"),
            ("a child is taken out as its parent is hidden for good", "disabled", () => child.Transform.SetParent(null),
            () => EngineObject.DestroyNow(top),
                "top disabled, top destroyed, child start, child update, child late"),
            ("or even later", "destroyed", () => child.Transform.SetParent(null), () => EngineObject.DestroyNow(top),
                "top disabled, child disabled, top destroyed, child enabled, child start, child update, child late"),
            ("a child is destroyed first", "destroyed", () => EngineObject.DestroyNow(child), () => EngineObject.DestroyNow(top),
                "top disabled, child disabled, top destroyed, child destroyed"),
            ("what is being destroyed stays where it is", "destroyed",
            () => top.Transform.SetParent(new SceneObject("elsewhere").Transform),
                () => EngineObject.DestroyNow(top), "top disabled, child disabled, top destroyed, child destroyed"),
        ];
        foreach ((string what, string hook, Action undo, Action act, string calls) in stories)
        {
            Witness.During = null;
            top = new("top");
            child = new("child", top.Transform);
            top.Add<Witness>();
            child.Add<Witness>();
            Taken();
            bool done = false;
            Witness.During = (w, h) =>
            {
                if (done || w.Name != "top" || h != hook) return;
                // Set before the undo, which may raise the same hook again and would otherwise
                // call itself.
                done = true;
                undo();
            };
            act();
            world.Step(0);
            Assert.Equal((what, calls), (what, Taken()));
            // Lookup by name must agree with whether the object is alive, whatever the undo did.
            Assert.Equal(top.Alive ? top : null, SceneObject.Find("top"));
            // Clears away what survived, so that the next story finds no other "top"; destroying
            // what is already gone must not log an error.
            foreach (SceneObject o in new[] { top, child }) EngineObject.DestroyNow(o);
        }
        Assert.Equal(errors, Log.ErrorCount);
    }

    [Fact]
    public void Who_leaves_during_a_pass_is_not_called_any_more_however_many_join_it()
    {
        // The first 50 stay on and the other 150 are switched off before the pass that counts.
        Witness[] all = [.. Enumerable.Range(0, 200).Select(i => new SceneObject($"{i}").Add<Witness>())];
        world.Step(0);
        foreach (Witness w in all[50..]) w.Enabled = false;
        world.Step(0);
        Taken();
        Witness.During = (w, hook) =>
        {
            if (w != all[0] || hook != "update") return;
            // Five rounds are an odd number, so the 150 end up switched on, after 750 changes to
            // the set that is just being walked through.
            for (int i = 0; i < 5; i++)
                foreach (Witness other in all[50..]) other.Enabled = !other.Enabled;
            EngineObject.DestroyNow(all[10].SceneObject);
        };
        world.Step(0);
        Assert.DoesNotContain("10 update", Witness.Calls);
        // 50 were on at the start of the pass and number 10 was destroyed before its turn, which
        // leaves 49; those that joined have to wait for the next frame.
        Assert.Equal(49, Witness.Calls.Count(c => c.EndsWith("update")));
    }

    [Fact]
    public void Objects_are_found_by_name_path_and_tag_while_they_are_active()
    {
        SceneObject root = new("Root");
        // A name may itself contain a slash, so a path cannot simply be cut at each of them.
        SceneObject odd = new("a/b (1)+", root.Transform);
        SceneObject leaf = new("leaf", odd.Transform) { Tag = "Prize" };
        Assert.Same(leaf, SceneObject.Find("/Root/a/b (1)+/leaf"));
        // A search from a transform starts at its children and puts up with a slash at the end.
        Assert.Same(leaf.Transform, root.Transform.Find("a/b (1)+/leaf/"));
        Assert.Same(leaf, SceneObject.FindWithTag("Prize"));
        odd.Active = false;
        Assert.Null(SceneObject.Find("leaf"));
        Assert.Null(SceneObject.FindWithTag("Prize"));
        // Unlike the search through the scene, the one from a transform also finds what is
        // inactive.
        Assert.Same(leaf.Transform, root.Transform.Find("a/b (1)+/leaf"));
        SceneObject first = new("twin");
        SceneObject second = new("twin");
        SceneObject third = new("twin");
        // Takes out the middle one of three with the same name; the others must stay findable, and
        // after the renaming the third must be found in place of the first.
        EngineObject.DestroyNow(second);
        Assert.Same(first, SceneObject.Find("twin"));
        first.Name = "other";
        Assert.Same(third, SceneObject.Find("twin"));
    }

    [Fact]
    public void A_scene_load_waits_for_the_frames_end_and_spares_kept_objects()
    {
        SceneObject old = new("old");
        SceneObject kept = new("kept");
        kept.KeepAcrossScenes();
        SceneObject template = Node("new");
        world.Scenes.Load("level", () => [template]);
        // Load only puts the change on the list; the old scene lives until the frame ends.
        Assert.True(old);
        world.Step(0);
        Assert.False(old);
        Assert.True(kept);
        // The loaded object has the template's own name, without the "(Clone)" that Copy adds.
        Assert.Equal("level", SceneObject.Find("new")!.Scene!.Name);
    }

    [Fact]
    public void The_roots_of_a_scene_know_each_other_and_leave_nothing_behind()
    {
        SceneObject a = Node("a"), b = Node("b");
        (a.Get<Witness>()!.Friend, b.Get<Witness>()!.Friend) = (b.Transform, a.Transform);
        Witness.During = (w, hook) =>
        {
            if (hook == "created" && w.Name == "a") Assert.Same(w.Friend!.SceneObject, SceneObject.Find("b"));
            // Something made while its scene is being unloaded must neither stay nor slip into the
            // next scene.
            if (hook == "destroyed" && w.Name == "a") new SceneObject("ghost");
        };
        world.Scenes.Load("first", () => [a, b]);
        world.Step(0);
        // The templates pointed at each other, and the loaded roots must do so too, though neither
        // is part of the other.
        Assert.Same(SceneObject.Find("a"), SceneObject.Find("b")!.Get<Witness>()!.Friend!.SceneObject);

        List<string> told = [];
        Operation next = world.Scenes.Load("next", () => []);
        // The first listener fails, yet the second must still be told, and the failure adds just
        // one to the error count.
        next.Completed += _ => throw new InvalidOperationException("on purpose");
        next.Completed += _ => told.Add("done");
        world.Scenes.Loaded += s => told.Add(s.Name);
        world.Scenes.Unloaded += s => told.Add($"no {s.Name}, {s.Roots.Count} objects");
        world.Step(0);
        Assert.Null(SceneObject.Find("ghost"));
        // The old scene reports first, already empty, then the operation completes and only then
        // is the new scene announced.
        Assert.Equal(["no first, 0 objects", "done", "next"], told);
        Assert.Equal(errors + 1, Log.ErrorCount);
    }

    [Fact]
    public void What_is_destroyed_leaves_the_memory_though_its_neighbours_stay()
    {
        List<Transform> parents = [];
        // Takes in the engine's concrete components, so a new kind is tested without being listed
        // here. Transforms are left out.
        Type[] types = [.. typeof(Component).Assembly.GetTypes()
            .Where(static t => t.IsSubclassOf(typeof(Component)) && !t.IsAbstract && !t.IsAssignableTo(typeof(Transform)))];
        // Only weak references are kept, and the list is complete before the step, so nothing in
        // this method holds the destroyed objects. A name left over in the result tells which
        // component leaves a reference behind.
        List<(string Type, WeakReference Object)> gone = [.. types.SelectMany(Live)];
        world.Step(0.02);
        GC.Collect();
        Assert.Equal([], gone.Where(static g => g.Object.IsAlive).Select(static g => g.Type));
        Assert.All(parents, static p => Assert.Equal(1, p.ChildCount));

        // Inlining could leave its locals in the caller's frame, where they would keep the objects
        // alive during the collection.
        [MethodImpl(MethodImplOptions.NoInlining)]
        IEnumerable<(string, WeakReference)> Live(Type type)
        {
            Transform parent = new SceneObject("parent").Transform;
            parents.Add(parent);
            // Three share a parent and the fourth is a root. Number 1 stays, so each parent must
            // end up with one child; the tag brings the lookup by tag into the test as well.
            SceneObject[] all = [.. Enumerable.Range(0, 4).Select(i => new SceneObject("o", i < 3 ? parent : null) { Tag = "some" })];
            foreach (SceneObject o in all) o.Add(type);
            world.Step(0.1);
            foreach (int i in new[] { 0, 2, 3 }) EngineObject.DestroyNow(all[i]);
            return [(type.Name + " first", new(all[0])), (type.Name + " last", new(all[2])), (type.Name + " root", new(all[3]))];
        }
    }

    [Fact]
    public void Pictures_sounds_and_texts_have_copies_of_their_own()
    {
        Texture picture = new(2, 1) { Name = "picture", Filter = TextureFilter.Point };
        picture.SetPixel(1, 0, Color.White);
        Sprite sprite = new(picture, new(1, 0, 1, 1), Vector2.Zero, 50);
        SoundClip sound = new(Listener.Wave(0.1), "sound");
        // The character takes several bytes in UTF-8, so the copy must keep the bytes whole to
        // give the same text.
        TextAsset text = new("龙"u8.ToArray());

        (Texture, Sprite, SoundClip, TextAsset) copies =
            (EngineObject.Copy(picture), EngineObject.Copy(sprite), EngineObject.Copy(sound), EngineObject.Copy(text));
        // The originals are changed and destroyed before the copies are read, so data that was
        // merely shared would show: the copied pixel has to be white still.
        picture.SetPixel(1, 0, Color.Clear);
        foreach (EngineObject original in (EngineObject[])[picture, sprite, sound, text]) EngineObject.DestroyNow(original);
        Assert.Equal(("picture(Clone)", TextureFilter.Point, Color.White),
            (copies.Item1.Name, copies.Item1.Filter, copies.Item1.GetPixel(1, 0)));
        Assert.Equal((new Rect(1, 0, 1, 1), 50f), (copies.Item2.Area, copies.Item2.PixelsPerUnit));
        Assert.Equal(("sound(Clone)", 0.1f, "龙"), (copies.Item3.Name, copies.Item3.Length, copies.Item4.Text));
    }
}
