namespace VelkorEnter;

public class RoadCtrl : Singleton<RoadCtrl>
{
    public void Init() { }
    public void Clear() { }
}
