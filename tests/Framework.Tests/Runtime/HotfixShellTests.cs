/*
 * Checks the shell classes that scripts patch: a component shell that keeps callback lists, and
 * asset shells whose methods do nothing until a Lua script replaces them. xUnit makes a new
 * instance, and so a new World, for each test. The second test also makes its own Lua, which must
 * be given the shells' assembly before hotfix can name one of them.
 */
using System.Collections;
using Engine;
using Ostra.Hotfix;
using Scripting;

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
        // Registering add twice made it run twice; one removal takes off one entry, so the sum
        // goes from 2 to 3. Removing an unknown listener changes nothing.
        shell.UnRegisterIntFunc(add);
        shell.UnRegisterIntFunc(_ => { });
        shell.IntCallback!(1);
        Assert.Equal(3, sum);

        Action<string> hear = _ => { };
        shell.RegisterStrFunc(hear);
        shell.UnRegisterStrFunc(hear);
        // The string list has no standing listener, so it is null again once its last one is gone.
        Assert.Null(shell.StrCallback);
    }

    [Fact]
    public void Asset_shells_do_nothing_until_a_script_replaces_it_for_one_of_them()
    {
        HotfixScriptable4 asset = DataAsset.Create<HotfixScriptable4>();
        Assert.Equal(0, asset.Func1());
        IEnumerator steps = asset.CoroutineFunc(null!);
        Assert.True(steps.MoveNext());
        Assert.Null(steps.Current);
        Assert.False(steps.MoveNext());

        using Lua lua = new();
        lua.Types.Add(typeof(HotfixAsset).Assembly);
        lua.Run("hotfix(native.Ostra.Hotfix.HotfixScriptable4, 'Func1', function(self) return 5 end)", "test");
        Assert.Equal(5, asset.Func1());
        Assert.Equal(0, DataAsset.Create<HotfixScriptable5>().Func1());
    }
}
