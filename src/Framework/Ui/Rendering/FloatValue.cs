/*
 * Pairs a property's name with a number and writes that number either into a property block or
 * straight into a material.
 */
namespace CustomMaterialProperty;

/// <summary>A number of a material by its name.</summary>
[Authored]
public class FloatValue(string propertyName, float value)
{
    public string propertyName = propertyName;
    public float value = value;

    public FloatValue() : this("", 0) { }

    public void SetValue(PropertyBlock block) => block.SetFloat(propertyName, value);
    public void SetValue(Material material) => material.SetFloat(propertyName, value);
}
