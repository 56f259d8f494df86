namespace Ostra.Hotfix;

// Authored data for scripts. What the assets do is the same for all, and nothing until a script replaces it: see HotfixAsset.template.

public partial class HotfixScriptable1 : DataAsset
{
    public List<string> strList = [];
    public List<EngineObject> objectList = [];
    public List<float> floatList = [];
    public List<int> intList = [];
}

public partial class HotfixScriptable2 : DataAsset
{
    public int i1, i2, i3;
    public float f1, f2, f3;
    public Color color;
    public System.Numerics.Vector3 vector;
}

public partial class HotfixScriptable3 : DataAsset
{
    public List<string> strList = [];
    public List<float> floatList = [];
    public List<int> intList = [];
}

public partial class HotfixScriptable4 : DataAsset
{
    public List<string> strList = [];
    public List<double> floatList = [];
    public List<int> intList = [];
    public List<System.Numerics.Vector4> vecList = [];
    public List<Color> colorList = [];
}

public partial class HotfixScriptable5 : DataAsset
{
    public List<string> strList = [];
    public List<double> floatList = [];
    public List<int> intList = [];
    public List<Component> vecList = [];
}

public partial class HotfixScriptable6 : DataAsset
{
    public List<string> strList = [];
    public List<double> floatList = [];
    public List<int> intList = [];
    public List<Curve> vecList = [];
}

public partial class HotfixScriptable7 : DataAsset
{
    public List<string> strList = [];
    public List<double> floatList = [];
    public List<int> intList = [];
    public List<Sprite> vecList = [];
}

/// <summary>A list of anything; an asset type is made by deriving from it with a type in place of T.</summary>
public partial class HotfixList<T> : DataAsset
{
    public List<T> config = [];
}
