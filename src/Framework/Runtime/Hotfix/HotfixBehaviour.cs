/*
 * Gives scripts a component with lists of values and two callbacks, one for integers and one for
 * strings, which are hooked and unhooked through the Register and UnRegister methods.
 * HotfixBehaviour holds all of this, and the numbered classes add only a type of their own.
 * Nothing here raises the callbacks: that is up to whoever holds the component.
 */
using Scripting.Replacement;

namespace Ostra.Hotfix;

/// <summary>A component that scripts give its behaviour.</summary>
[Replaceable(false)]
public abstract class HotfixBehaviour : Component
{
    /// <summary>
    /// The first entry of IntCallback, so that the field isn't null after creation, nor when the
    /// last registered function has been removed.
    /// </summary>
    static readonly Action<int> nothing = static _ => { };

    public List<int> intList = [];
    public List<float> floatList = [];
    public List<EngineObject> objList = [];
    public List<Curve> curveList = [];
    public List<Sprite> spriteList = [];
    public Action<int>? IntCallback;
    /// <summary>
    /// Null until the first function is registered and again after the last is removed, so check
    /// before invoking.
    /// </summary>
    public Action<string>? StrCallback;

    /// <summary>
    /// Assigns instead of adding, so a function registered before this call is dropped.
    /// </summary>
    protected override void OnCreated() => IntCallback = nothing;

    public void RegisterIntFunc(Action<int> func) => IntCallback += func;
    /// <summary>
    /// Takes away one matching entry: a function registered twice needs two calls, and an unknown
    /// one changes nothing.
    /// </summary>
    public void UnRegisterIntFunc(Action<int> func) => IntCallback -= func;
    public void RegisterStrFunc(Action<string> func) => StrCallback += func;
    public void UnRegisterStrFunc(Action<string> func) => StrCallback -= func;
}

// They are many and differ by name only, because saved scenes tell them apart by it.
[Replaceable(false)] public class HotfixBehaviour1 : HotfixBehaviour;
[Replaceable(false)] public class HotfixBehaviour2 : HotfixBehaviour;
[Replaceable(false)] public class HotfixBehaviour3 : HotfixBehaviour;
[Replaceable(false)] public class HotfixBehaviour4 : HotfixBehaviour;
[Replaceable(false)] public class HotfixBehaviour5 : HotfixBehaviour;
[Replaceable(false)] public class HotfixBehaviour6 : HotfixBehaviour;
[Replaceable(false)] public class HotfixBehaviour7 : HotfixBehaviour;
[Replaceable(false)] public class HotfixBehaviour8 : HotfixBehaviour;
[Replaceable(false)] public class HotfixBehaviour9 : HotfixBehaviour;
[Replaceable(false)] public class HotfixBehaviour10 : HotfixBehaviour;
[Replaceable(false)] public class HotfixBehaviour11 : HotfixBehaviour;
[Replaceable(false)] public class HotfixBehaviour12 : HotfixBehaviour;
[Replaceable(false)] public class HotfixBehaviour13 : HotfixBehaviour;
[Replaceable(false)] public class HotfixBehaviour14 : HotfixBehaviour;
[Replaceable(false)] public class HotfixBehaviour15 : HotfixBehaviour;
[Replaceable(false)] public class HotfixBehaviour16 : HotfixBehaviour;
[Replaceable(false)] public class HotfixBehaviour17 : HotfixBehaviour;
[Replaceable(false)] public class HotfixBehaviour18 : HotfixBehaviour;
[Replaceable(false)] public class HotfixBehaviour19 : HotfixBehaviour;
[Replaceable(false)] public class HotfixBehaviour20 : HotfixBehaviour;
