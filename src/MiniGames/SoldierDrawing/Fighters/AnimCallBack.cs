namespace TraxenEnter;

/// <summary>How soldiers grow out of the line; the curve ends at 1.</summary>
public class AnimCallBack : SingletonComponent<AnimCallBack>
{
    public Curve curve = Curve.Ease(0, 0, 1, 1);
}
