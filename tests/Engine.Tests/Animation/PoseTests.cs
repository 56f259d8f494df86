/*
 * Checks which values clips and animators write into objects, and what they leave or put back. The
 * fixture builds hero, arm and flame as a chain with a Lamp on the arm, and curve paths such as
 * "arm/flame" start at the object that is sampled or animated. Some tests call Sample directly at
 * a chosen time; the others let an Animator do the work while the world steps. Expected numbers
 * follow from the keys, the weights and the pose that the objects had beforehand.
 */
using ContentBuilder;

namespace Engine.Tests.Animation;

/// <summary>
/// Offers a clip several kinds of target: a number, a whole number, a sprite and a colour behind a
/// property. Changes goes up only in the setter of Glow, which tells a write through the property
/// from one straight into the field.
/// </summary>
public class Lamp : Component
{
    public float range;
    [Authored] Color glow = Color.White;
    [Runtime] public int Changes;
    public Color Glow { get => glow; set { glow = value; Changes++; } }
    public Sprite? picture;
    public int count;
}

public sealed class PoseTests : IDisposable
{
    readonly World world = new();
    readonly SceneObject hero = new("hero"), arm, flame;
    readonly Lamp lamp;

    public PoseTests()
    {
        arm = new("arm", hero.Transform);
        flame = new("flame", arm.Transform);
        lamp = arm.Add<Lamp>();
    }

    public void Dispose() => world.Dispose();

    static AnimationClip Clip(string curves) => Markup.Make<AnimationClip>($"<AnimationClip>{curves}</AnimationClip>");

    [Fact]
    public void A_clip_sampled_onto_an_object_moves_its_fields_by_path_and_leaves_the_others()
    {
        // No object is called "leg", so its curve has to be passed over without disturbing the
        // others.
        AnimationClip clip = Clip("""
            <curve field="position.x" keys="0 0; 1 10"/>
            <curve field="scale" keys="0 1; 1 3"/>
            <curve path="arm" field="rotation.z" keys="0 -90; 1 90"/>
            <curve path="arm" field="Lamp.range" keys="0 4; 1 8" smooth="true"/>
            <curve path="arm" field="Lamp.glow.a" keys="0 1; 1 0"/>
            <curve path="arm" field="Lamp.count" keys="0 1; 0.6 2"/>
            <curve path="arm/flame" field="active" keys="0 0; 0.25 1; 0.75 0"/>
            <curve path="leg" field="rotation.z" keys="0 0"/>
            """);
        Sprite[] sprites = [.. Enumerable.Range(0, 3).Select(_ => new Sprite(new Texture(4, 4), new(0, 0, 4, 4), default))];
        clip.flipbooks.Add(new() { path = "arm", field = "Lamp.picture", frames = [.. sprites], every = 0.25f });
        hero.Transform.LocalPosition = new(5, 6, 7);
        arm.Transform.LocalAngles = new(0, 45, 0);

        clip.Sample(hero, 0.25f);
        // A quarter of the way: x is 2.5 of 10 and the scale 1 + 2 * 0.25. The curve names only x,
        // so y and z keep 6 and 7.
        Assert.Equal((new Vector3(2.5f, 6, 7), new Vector3(1.5f)), (hero.Transform.LocalPosition, hero.Transform.LocalScale));
        // -90 + 180 * 0.25 is -45, read back as 315. The y angle of 45 was set by hand and has to
        // survive; the tolerance is for the conversion of angles.
        Assert.True((arm.Transform.LocalAngles - new Vector3(0, 45, 315)).Length() < 0.01f);
        // The smooth curve eases: 3t² - 2t³ at 0.25 is 0.15625, and 4 + 4 * 0.15625 is 4.625. The
        // count lies at about 1.42 between its keys and arrives as 1.
        Assert.Equal((4.625f, 0.75f, 1, 1), (lamp.range, lamp.Glow.A, lamp.Changes, lamp.count)); // the colour went through its property
        Assert.True(flame.Active);
        Assert.Same(sprites[1], lamp.picture);

        hero.Transform.LocalPosition = default; // what the clip leaves alone belongs to others
        // Far past the end, curves hold their last key and the flipbook its last picture: 5 / 0.25
        // would be picture 20, but there are three.
        clip.Sample(hero, 5);
        Assert.Equal(new(10, 0, 0), hero.Transform.LocalPosition);
        Assert.Equal((2, false), (lamp.count, flame.Active));
        Assert.Same(sprites[2], lamp.picture);

        EngineObject.DestroyNow(arm);
        SceneObject other = new("other"), second = new("arm", hero.Transform);
        clip.Sample(hero, 0.5f); // found anew
        clip.Sample(other, 0.5f);
        // The new arm has to be turned although the earlier samples moved the destroyed one. The
        // object "other" has no arm, and its own position still moves.
        Assert.Equal((0, 5), (second.Transform.LocalAngles.Z, other.Transform.LocalPosition.X));
    }

    [Fact]
    public void Elements_of_the_user_interface_move_by_the_placement_that_content_writes()
    {
        SceneObject window = new("window", layout: true);
        Clip("""<curve field="position.y" keys="0 30"/><curve field="size.x" keys="0 200"/>""").Sample(window, 0);
        // For an object with a layout, "position" means the anchored position. The height of 100
        // is what the layout began with, since the clip sets only the width.
        Assert.Equal((new Vector2(0, 30), new Vector2(200, 100)), (window.Layout!.AnchoredPosition, window.Layout.SizeDelta));
    }

    [Fact]
    public void States_blend_while_they_fade_and_what_none_moves_goes_back()
    {
        // Set before the animator exists: this is the pose that values return to when no state
        // moves them.
        hero.Transform.LocalPosition = new(1, 1, 1);
        Animator animator = hero.Add<Animator>();
        animator.Controller = Markup.Make<AnimatorController>("""
            <AnimatorController floats="wind">
              <state name="Rest"/>
              <state name="Far"><clip><AnimationClip><curve field="position.x" keys="0 9"/><curve path="arm" field="rotation.z" keys="0 170"/></AnimationClip></clip></state>
              <state name="High"><clip><AnimationClip><curve field="position.y" keys="0 5"/><curve path="arm" field="rotation.z" keys="0 -170"/></AnimationClip></clip></state>
              <state name="Blown" blendBy="wind">
                <motion at="0"><clip><AnimationClip><curve path="arm" field="Lamp.range" keys="0 0"/></AnimationClip></clip></motion>
                <motion at="10"><clip><AnimationClip><curve path="arm" field="Lamp.range" keys="0 100"/></AnimationClip></clip></motion>
              </state>
              <layer name="Face" weight="0.5">
                <state name="Look"><clip><AnimationClip><curve field="position.z" keys="0 3"/></AnimationClip></clip></state>
              </layer>
            </AnimatorController>
            """);
        Vector3 Pose(int frames = 1)
        {
            for (int i = 0; i < frames; i++) world.Step(0.05);
            return hero.Transform.LocalPosition;
        }

        // Rest moves nothing, while the layer Face pulls z from 1 towards 3 with weight 0.5, which
        // gives 2. Without the layer's weight z falls back to 1.
        Assert.Equal(new(1, 1, 2), Pose());
        animator.SetLayerWeight(1, 0);
        animator.Play("Far");
        Assert.Equal(new(9, 1, 1), Pose());
        animator.CrossFade("High", 0.1f);
        // The second frame is 0.05 into a fade of 0.1, so both states count half. High does not
        // move x and Far does not move y, so the resting 1 stands in for them: (9 + 1) / 2 = 5 and
        // (1 + 5) / 2 = 3.
        Assert.Equal(new(5, 3, 1), Pose(2)); // the first frame stands at the new state's beginning
        Assert.Equal(180, arm.Transform.LocalAngles.Z, 2); // from 170 to 190 degrees, not round the other way
        Assert.Equal(new(1, 5, 1), Pose());

        // The handler runs after the pose is written, so its step comes on top: 1 + 1 = 2. Hiding
        // the object takes that step back too.
        animator.Posed += () => hero.Transform.LocalPosition += Vector3.UnitX;
        Assert.Equal(new(2, 5, 1), Pose());
        hero.Active = false;
        Assert.Equal(Vector3.One, hero.Transform.LocalPosition); // a hidden object is as it was before

        hero.Active = true;
        animator.SetLayerWeight(1, 0);
        animator.Play("Blown");
        animator.SetFloat("wind", 2.5f);
        Pose();
        // 2.5 lies a quarter of the way between the motions at 0 and 10, so the range is a quarter
        // of 100.
        Assert.Equal(25, lamp.range);
        animator.Enabled = false; // halted: a body that falls keeps its pose
        Assert.Equal(25, lamp.range);
    }

    [Fact]
    public void Frames_need_no_memory()
    {
        // The event calls a property's setter by its method name, so this way of calling is
        // measured along with the curves.
        AnimationClip walk =
            Clip(
                """<curve field="position.y" keys="0 0; 1 1"/><curve path="arm" field="rotation.z" keys="0 0; 1 90"/><event time="0.5" method="set_name" text="walker"/>""");
        walk.loop = true;
        for (int i = 0; i < 20; i++)
        {
            SceneObject o = EngineObject.Copy(hero);
            o.Add<Animator>().Controller = new() { states = { new() { name = "Walk", clip = walk } } };
        }
        // Lets the first lookups and compilations happen before anything is counted. These 5
        // seconds are five rounds of the clip, so the event has been called and the loop passed as
        // well.
        for (int i = 0; i < 100; i++) world.Step(0.05);
        Assert.Equal(0, Garbage.Of(() =>
        {
            for (int i = 0; i < 100; i++) world.Step(0.05);
        }));
    }
}
