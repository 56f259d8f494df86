namespace VelkorEnter;

/// <summary>For making levels: brings a thing into line, and to the road's other side.</summary>
public class objSymmetry : Component
{
    public float dist = 1.6f;

    public void Symmetry()
    {
        Vector3 place = Transform.LocalPosition;
        Transform.LocalPosition = new(-place.X, place.Y, objRank.Nearest(place.Z, dist));
    }
}
