/*
 * Tests ActionInfoList, the component that plays mesh frames on a runner and tells scripts what
 * the runner touches. Runner builds an object whose frames are meshes named by their index, so
 * Shown can tell the frame from the renderer's mesh. Playback is driven by world.Step, alone or at
 * the pace of a group; contacts come from moving a kinematic body into an obstacle and out again.
 * Groups are static state, so Dispose clears them before the World goes.
 */
using System.Numerics;
using Engine;
using Ostra.Script;
using Scripting;

namespace Framework.Tests;

/// <summary>Runners that show their frames and bump into obstacles.</summary>
public sealed class MemberEventTests : IDisposable
{
    readonly World world = new();

    public void Dispose()
    {
        ActionInfoList.ClearGroup();
        world.Dispose();
    }

    /// <summary>
    /// A group of 0 or more also turns group action on; the default of -1 leaves the runner to its
    /// own pace.
    /// </summary>
    static ActionInfoList Runner(int frames, float perFrame, int group = -1)
    {
        SceneObject o = new("runner");
        o.Add<MeshRenderer>();
        ActionInfoList member = o.Add<ActionInfoList>();
        member.playingFrames = [.. Enumerable.Range(0, frames).Select(i => new Mesh { Name = i.ToString() })];
        (member.isPlayInComponent, member.perFrameTime, member.groupId, member.enableGroupAction) = (true, perFrame, group, group >= 0);
        return member;
    }

    /// <summary>
    /// Gives an empty text if there is no mesh or if it has been destroyed.
    /// </summary>
    static string Shown(ActionInfoList member) => member.Get<MeshRenderer>()!.SharedMesh is { Alive: true } mesh ? mesh.Name : "";

    /// <summary>
    /// Time gathers until it makes at least one frame: in the third row 0.05 + 0.06 gives one step
    /// from 1 to 2. In the second, 0.25 makes two steps, 3 + 2 = 5 passes the last index 4 and
    /// gives 0; the 0.05 left over is dropped, so another 0.05 moves nothing.
    /// </summary>
    [Theory]
    [InlineData(5, 0, 0.25, 2, 0.1, 3)] // what is left of the time is lost
    [InlineData(5, 3, 0.25, 0, 0.05, 0)] // behind the last comes the first, however far it was
    [InlineData(5, 1, 0.05, 1, 0.06, 2)]
    public void Frames_follow_the_time(int frames, int from, double first, int then, double second, int last)
    {
        ActionInfoList member = Runner(frames, 0.1f);
        member.frameIndex = from;
        world.Step(first);
        Assert.Equal(then, member.frameIndex);
        world.Step(second);
        Assert.Equal((last, last == from ? "" : last.ToString()), (member.frameIndex, Shown(member)));
    }

    [Fact]
    public void A_group_moves_at_the_pace_of_its_first_member()
    {
        ActionInfoList first = Runner(8, 0.1f, group: 3), second = Runner(8, 0.02f, group: 3), alone = Runner(8, 0.05f, group: 4);
        ActionInfoList.AddGroupId(3);
        for (int i = 0; i < 3; i++) world.Step(0.1);
        // The second member follows the first with one frame per 0.1, though its own 0.02 would
        // make five. Group 4 was not added, so alone keeps its pace: two frames a step, 6 in all.
        Assert.Equal(("3", "3", "6"), (Shown(first), Shown(second), Shown(alone)));
        ActionInfoList.ClearGroup();
        world.Step(0.04);
        // Without the group each counts for itself again: 0.04 is too short for the first, and
        // makes two frames of 0.02 for the second, from 3 to 5.
        Assert.Equal(("3", "5"), (Shown(first), Shown(second)));
    }

    /// <summary>
    /// A wall has no organ, so a list of excluded types can't match it, but organsOnly silences it.
    /// A gate is a trigger and is reported by the trigger event instead of enter and exit.
    /// </summary>
    [Theory]
    [InlineData("tree", false, "", "enter:runner:tree:Unknown exit:runner:tree:Unknown")]
    [InlineData("tree", false, "Unknown", "")]
    [InlineData("tree", false, "Wood", "enter:runner:tree:Unknown exit:runner:tree:Unknown")] // only its first type counts
    [InlineData("wall", false, "Unknown", "enter:runner:wall:none exit:runner:wall:none")]
    [InlineData("wall", true, "", "")]
    [InlineData("gate", true, "", "trigger:runner:gate:Unknown")]
    public void Scripts_hear_what_a_runner_touches(string obstacle, bool organsOnly, string excluded, string expected)
    {
        using Lua lua = new();
        lua.Types.Add(typeof(EngineObject).Assembly);
        lua.Types.Add(typeof(ActionInfoList).Assembly);
        ActionInfoList member = Runner(0, 1);
        member.SceneObject.Add<SphereCollider3D>();
        member.SceneObject.Add<Body3D>().Kind = BodyKind.Kinematic;
        member.isTriggerCollideByHasOrganBase = organsOnly;
        if (excluded.Length > 0) member.excludeTriggerOrganTypes!.Add(excluded);

        SceneObject forest = new("forest"), target = new(obstacle, forest.Transform);
        target.Add<BoxCollider3D>().Trigger = obstacle == "gate";
        // The organ sits on the parent, not on the collider's own object, so it has to be looked
        // for upwards.
        if (obstacle != "wall") forest.Add<OrganBaseComponent>().componentSet = [new(), new() { componentType = "Wood" }];
        forest.Transform.Position = new(5, 0, 0);

        lua.Set("member", member);
        // A collision brings a contact and no collider, a trigger the reverse. If the assert
        // fails, nothing is logged and the comparison at the end shows it.
        lua.Run("""
            log = {}
            local names = {OnCollisionEnter = 'enter', OnCollisionExit = 'exit', OnTriggerEnter = 'trigger'}
            local function hear(event, runner, target, organ, contact, collider)
                assert((contact ~= nil) == (event ~= 'OnTriggerEnter') and (collider == nil) == (contact ~= nil))
                log[#log + 1] = table.concat({names[event], runner.Name, target.Name, organ and organ.componentSet[0].componentType or 'none'}, ':')
            end
            member:RegisterMemberEventHandler(hear)
            function stop() member:UnRegisterMemberEventHandler(hear) end
            """, "test");
        // Moves onto the obstacle at 5 and back to 0, with frames long enough for physics to
        // notice each move.
        void Visit()
        {
            foreach (float x in (float[])[5, 0])
            {
                member.Transform.Position = new(x, 0, 0);
                world.Step(0.04);
            }
        }
        Visit();
        lua.Run("stop()", "test");
        // The same visit after stop must add nothing, so the expected text holds the events of one
        // visit only.
        Visit();
        Assert.Equal(expected, (string)lua.Run("return table.concat(log, ' ')", "test")[0]!);
    }
}
