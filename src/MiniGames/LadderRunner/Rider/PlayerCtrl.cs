namespace VelkorEnter;

public class PlayerCtrl : Singleton<PlayerCtrl>
{
    public void Init() { }
    public void Clear() { }
}
