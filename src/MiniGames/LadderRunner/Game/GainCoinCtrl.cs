namespace VelkorEnter;

public class GainCoinCtrl : Singleton<GainCoinCtrl>
{
    public void Init() { }
    public void Clear() { }
}
