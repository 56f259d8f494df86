namespace VelkorEnter;

/// <summary>Lets parts of a panel pop up, one after the other, whenever it is shown.</summary>
public class UIAnim : Component
{
    public List<UIAnimData> dataList = [];
    [Runtime] public readonly List<Vector3> scaleList = [];

    protected override void OnCreated() => scaleList.AddRange(dataList.Select(data => data.target.LocalScale));

    protected override void OnEnabled()
    {
        for (int i = 0; i < dataList.Count; i++) dataList[i].OnOpen(i < scaleList.Count ? scaleList[i] : Vector3.One);
    }
}
