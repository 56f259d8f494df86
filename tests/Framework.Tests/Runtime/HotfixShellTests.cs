using System.Collections;
using System.Reflection;
using Engine;
using Ostra.Hotfix;

namespace Framework.Tests;

public sealed class HotfixShellTests : IDisposable
{
    readonly World world = new();
    public void Dispose() => world.Dispose();

    [Fact]
    public void A_component_shell_keeps_listeners_by_identity()
    {
        HotfixBehaviour7 shell = new SceneObject("shell").Add<HotfixBehaviour7>();
        int sum = 0;
        Action<int> add = value => sum += value;
        shell.IntCallback!(1); // a listener that does nothing is always there
        shell.RegisterIntFunc(add);
        shell.RegisterIntFunc(add);
        shell.IntCallback!(1);
        Assert.Equal(2, sum);
        shell.UnRegisterIntFunc(add);
        shell.UnRegisterIntFunc(_ => { });
        shell.IntCallback!(1);
        Assert.Equal(3, sum);

        Action<string> hear = _ => { };
        shell.RegisterStrFunc(hear);
        shell.UnRegisterStrFunc(hear);
        Assert.Null(shell.StrCallback);
    }

    [Fact]
    public void Asset_shells_do_nothing_and_have_slots_of_their_own()
    {
        HotfixScriptable4 asset = DataAsset.Create<HotfixScriptable4>();
        Assert.Equal(0, asset.Func1());
        IEnumerator steps = asset.CoroutineFunc(null!);
        Assert.True(steps.MoveNext());
        Assert.Null(steps.Current);
        Assert.False(steps.MoveNext());

        const BindingFlags slots = BindingFlags.Static | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        FieldInfo slot = typeof(HotfixScriptable4).GetField("__Slot0_Func1", slots)!;
        slot.SetValue(null, (Func<HotfixScriptable4, int>)(_ => 5));
        Assert.Equal(5, asset.Func1());
        Assert.Equal(0, DataAsset.Create<HotfixScriptable5>().Func1());
        slot.SetValue(null, null);
        Assert.DoesNotContain(typeof(HotfixBehaviour7).GetFields(slots), f => f.Name.StartsWith("__Slot"));
    }
}
