using System.Collections;

namespace Ostra.Hotfix;

/// <summary>Authored data for scripts. What it does is nothing, until a script replaces it for one of the types below.</summary>
public abstract class HotfixAsset : DataAsset
{
    /// <summary>Steps that wait one frame and end.</summary>
    public IEnumerator CoroutineFunc(Component go)
    {
        yield return null;
    }

    public int Func1() => 0;
    public void Func2() { }
    protected override void OnEnabled() { }
    protected override void OnDisabled() { }
    protected override void OnDestroyed() { }
}

public class HotfixScriptable1 : HotfixAsset
{
    public List<string> strList = [];
    public List<EngineObject> objectList = [];
    public List<float> floatList = [];
    public List<int> intList = [];
}

public class HotfixScriptable2 : HotfixAsset
{
    public int i1, i2, i3;
    public float f1, f2, f3;
    public Color color;
    public System.Numerics.Vector3 vector;
}

public class HotfixScriptable3 : HotfixAsset
{
    public List<string> strList = [];
    public List<float> floatList = [];
    public List<int> intList = [];
}

public class HotfixScriptable4 : HotfixAsset
{
    public List<string> strList = [];
    public List<double> floatList = [];
    public List<int> intList = [];
    public List<System.Numerics.Vector4> vecList = [];
    public List<Color> colorList = [];
}

public class HotfixScriptable5 : HotfixAsset
{
    public List<string> strList = [];
    public List<double> floatList = [];
    public List<int> intList = [];
    public List<Component> vecList = [];
}

public class HotfixScriptable6 : HotfixAsset
{
    public List<string> strList = [];
    public List<double> floatList = [];
    public List<int> intList = [];
    public List<Curve> vecList = [];
}

public class HotfixScriptable7 : HotfixAsset
{
    public List<string> strList = [];
    public List<double> floatList = [];
    public List<int> intList = [];
    public List<Sprite> vecList = [];
}

/// <summary>A list of anything; an asset type is made by deriving from it with a type in place of T.</summary>
public class HotfixList<T> : HotfixAsset
{
    public List<T> config = [];
}
