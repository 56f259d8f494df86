namespace Engine;

/// <summary>Bodies that hang together by joints, directly or by way of others.</summary>
sealed class Figure
{
    public int Since; // the step before which two of its bodies were joined that may collide
    public HashSet<ulong>? Passing; // pairs of colliders that overlapped then
}
