namespace Olmeth;

/// <summary>A pointer that wanders over multipliers. Its animation says where it is.</summary>
public class PointerRotateBehaviour : Component
{
    static readonly int[] multipleArray = [2, 5, 10, 5, 2];

    public Text? multioleText;
    public int baseMoney = 120;
    int multiple = 2;

    public void RefreshTextHandler(int index)
    {
        multiple = multipleArray[index % multipleArray.Length];
        if (multioleText != null) multioleText.text = $"{multiple * baseMoney}";
    }

    public int GeCurrentMultiple() => multiple;
}
