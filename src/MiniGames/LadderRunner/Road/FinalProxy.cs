namespace VelkorEnter;

/// <summary>The steps behind the road: their coins are back for every run.</summary>
public class FinalProxy : Component
{
    [Runtime] public List<SceneObject> coinList = [];

    protected override void OnCreated()
    {
        if (Transform.Find("coin") is not { Alive: true } holder) return;
        foreach (Transform coin in holder.Children) coinList.Add(coin.SceneObject);
    }

    protected override void OnEnabled()
    {
        foreach (SceneObject coin in coinList)
            if (coin.Alive) coin.Active = true;
    }
}
