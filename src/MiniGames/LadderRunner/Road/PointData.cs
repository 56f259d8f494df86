namespace VelkorEnter;

/// <summary>A place on or beside the road, and how things are turned there.</summary>
public class PointData
{
    public Vector3 pos, euler, dir;
    public string desc;

    public PointData() => desc = "";
    public PointData(Vector3 pos, Vector3 euler, string desc = "") => (this.pos, this.euler, this.desc) = (pos, euler, desc);

    public void SetPos(Vector3 pos) => this.pos = pos;
    public void SetEuler(Vector3 euler) => this.euler = euler;
    public void SetDir(Vector3 dir) => this.dir = dir;
    public void Reset() => (pos, euler, dir, desc) = (default, default, default, "");
}
