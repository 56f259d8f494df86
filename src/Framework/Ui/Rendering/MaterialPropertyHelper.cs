using CustomMaterialProperty;

/// <summary>Gives the renderer beside it, and no other with the same material, some numbers whenever it is enabled.</summary>
public class MaterialPropertyHelper : Component
{
    public List<FloatValue> propertySet = [];

    protected override void OnEnabled()
    {
        if (Get<Renderer>() is not { Alive: true, Material: { Alive: true } material }) return;
        foreach (FloatValue number in propertySet) number.SetValue(material);
    }

    /// <summary>Counts from the next enabling on.</summary>
    public void SetFloatValue(string name, float value)
    {
        if (propertySet.Find(n => n.propertyName == name) is { } known) known.value = value;
        else propertySet.Add(new(name, value));
    }
}
