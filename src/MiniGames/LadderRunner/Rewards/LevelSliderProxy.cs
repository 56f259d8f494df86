namespace VelkorEnter;

/// <summary>How far the rider has come.</summary>
public class LevelSliderProxy : Component
{
    public void InitCtrl() { }
    public void OnPreOpen() { }
    public void OnOpen() { }
    public void InitMsg() { }
    public void ClearMsg() { }
}
