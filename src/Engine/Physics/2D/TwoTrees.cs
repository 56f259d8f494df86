using System.Runtime.InteropServices;
using nkast.Aether.Physics2D.Collision;
using nkast.Aether.Physics2D.Dynamics;
using Point = nkast.Aether.Physics2D.Common.Vector2;

namespace Engine;

/// <summary>
/// Finds what is near each other, for the solver: boxes in two trees, of colliders that stand by themselves and of those that a body
/// moves. Things that stand are never compared among themselves, so a long ground can be made anew in each frame.
/// </summary>
sealed class TwoTrees : IBroadPhase
{
    const int None = -1;

    sealed class Tree : DynamicTree<FixtureProxy>
    {
        public readonly List<int> PlaceInMoved = []; // by the tree's own numbers
        public readonly int[] Layers = new int[32]; // boxes on each
        public int LayerMask;

        public void Count(int layer, int more)
        {
            Layers[layer] += more;
            LayerMask = Layers[layer] > 0 ? LayerMask | 1 << layer : LayerMask & ~(1 << layer);
        }
    }

    readonly Tree moving = new(), standing = new();
    readonly List<int> moved = []; // since the last search for pairs; None for what is gone again
    readonly BroadPhaseQueryCallback meetMoving, meetStanding, tellMoving, tellStanding;
    readonly BroadPhaseRayCastCallback hitMoving, hitStanding;
    BroadphaseDelegate? pairs;
    BroadPhaseQueryCallback? query;
    BroadPhaseRayCastCallback? ray;
    int asking;
    bool ended;
    float reach;

    public TwoTrees()
    {
        // A box is known to the solver by its number in its tree and one bit for the tree.
        (meetMoving, meetStanding) = (id => Meet(id << 1), id => Meet(id << 1 | 1));
        (tellMoving, tellStanding) = (id => Tell(id << 1), id => Tell(id << 1 | 1));
        hitMoving = (ref RayCastInput input, int id) => Hit(ref input, id << 1);
        hitStanding = (ref RayCastInput input, int id) => Hit(ref input, id << 1 | 1);
    }

    /// <summary>Where the boxes belong that are added next.</summary>
    public bool AddStanding { get; set; }

    public int ProxyCount { get; private set; }

    Tree TreeOf(int proxy) => (proxy & 1) == 0 ? moving : standing;
    ref int PlaceInMoved(int proxy) => ref CollectionsMarshal.AsSpan(TreeOf(proxy).PlaceInMoved)[proxy >> 1];

    public int AddProxy(ref AABB box)
    {
        Tree tree = AddStanding ? standing : moving;
        int id = tree.AddProxy(ref box), proxy = id << 1 | (AddStanding ? 1 : 0);
        while (tree.PlaceInMoved.Count <= id) tree.PlaceInMoved.Add(None);
        ProxyCount++;
        TouchProxy(proxy);
        return proxy;
    }

    public void RemoveProxy(int proxy)
    {
        ref int place = ref PlaceInMoved(proxy);
        if (place != None) moved[place] = None;
        place = None;
        ProxyCount--;
        TreeOf(proxy).Count(LayerOf(GetProxy(proxy)), -1);
        TreeOf(proxy).SetUserData(proxy >> 1, default); // the tree would hold it until it needs the place again
        TreeOf(proxy).RemoveProxy(proxy >> 1);
    }

    public void MoveProxy(int proxy, ref AABB box, Point way)
    {
        if (TreeOf(proxy).MoveProxy(proxy >> 1, ref box, way)) TouchProxy(proxy);
    }

    public void TouchProxy(int proxy)
    {
        ref int place = ref PlaceInMoved(proxy);
        if (place != None) return;
        place = moved.Count;
        moved.Add(proxy);
    }

    /// <summary>Follows each <see cref="AddProxy"/>.</summary>
    public void SetProxy(int proxy, ref FixtureProxy value)
    {
        TreeOf(proxy).SetUserData(proxy >> 1, value);
        TreeOf(proxy).Count(LayerOf(value), 1);
    }

    static int LayerOf(in FixtureProxy proxy) => ((Collider2D)proxy.Fixture.Tag).SolverLayer;

    public FixtureProxy GetProxy(int proxy) => TreeOf(proxy).GetUserData(proxy >> 1);
    public void GetFatAABB(int proxy, out AABB box) => TreeOf(proxy).GetFatAABB(proxy >> 1, out box);

    public bool TestOverlap(int a, int b)
    {
        GetFatAABB(a, out AABB boxA);
        GetFatAABB(b, out AABB boxB);
        return AABB.TestOverlap(ref boxA, ref boxB);
    }

    public void UpdatePairs(BroadphaseDelegate callback)
    {
        pairs = callback;
        for (int i = 0; i < moved.Count; i++)
        {
            asking = moved[i];
            if (asking == None) continue;
            GetFatAABB(asking, out AABB box);
            moving.Query(meetMoving, ref box);
            if ((asking & 1) == 0) standing.Query(meetStanding, ref box);
        }
        foreach (int proxy in moved)
            if (proxy != None) PlaceInMoved(proxy) = None;
        moved.Clear();
    }

    /// <summary>Two that both moved find each other twice: the lower number tells.</summary>
    bool Meet(int other)
    {
        if (other > asking) pairs!(asking, other);
        else if (other < asking && PlaceInMoved(other) == None) pairs!(other, asking);
        return true;
    }

    public void Query(BroadPhaseQueryCallback callback, ref AABB box)
    {
        (query, ended) = (callback, false);
        moving.Query(tellMoving, ref box);
        if (!ended) standing.Query(tellStanding, ref box);
    }

    bool Tell(int proxy)
    {
        ended = !query!(proxy);
        return !ended;
    }

    public void RayCast(BroadPhaseRayCastCallback callback, ref RayCastInput input) => RayCast(callback, input, -1);

    /// <summary>Passes over trees that have nothing on these layers.</summary>
    public void RayCast(BroadPhaseRayCastCallback callback, RayCastInput input, int layerMask)
    {
        (ray, ended, reach) = (callback, false, input.MaxFraction);
        if ((moving.LayerMask & layerMask) != 0) moving.RayCast(hitMoving, ref input);
        input.MaxFraction = reach;
        if (!ended && (standing.LayerMask & layerMask) != 0) standing.RayCast(hitStanding, ref input);
    }

    float Hit(ref RayCastInput input, int proxy)
    {
        float wanted = ray!(ref input, proxy);
        ended = wanted == 0;
        if (wanted > 0) reach = wanted;
        return wanted;
    }

    public void ShiftOrigin(Point by)
    {
        moving.ShiftOrigin(by);
        standing.ShiftOrigin(by);
    }
}
