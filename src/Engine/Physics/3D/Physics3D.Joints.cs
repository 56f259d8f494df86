/*
 * Keeps the joints that a physics step works on, and sorts the bodies they connect into figures.
 * Joined and Parted put both ends of a joint into rejoined; Synced then walks the joints from
 * those ends and gives each connected group of two or more bodies a new Figure. Within it, bodies
 * linked by joints without Collide share a unit number, by which ArePassing lets their colliders
 * through each other. Solved gathers the welds that break and makes them leave, and Told reports
 * them and empties that list.
 */
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.Dynamics.Constraints;

namespace Engine;

/// <summary>What joints add to a step, and which of the bodies that they join pass through each other.</summary>
public sealed partial class Physics3D
{
    readonly List<DrivenJoint3D> driven = [];
    readonly List<FixedJoint3D> welds = [], broken = [];
    readonly List<Body3D> rejoined = []; // at the ends of joints that came, went or changed
    readonly Stack<Body3D> toVisit = [];
    readonly List<Body3D> members = [];
    readonly List<Arbiter> outdated = [];
    /// <summary>
    /// gathering and units only count up, so marks that earlier walks left on bodies are out of
    /// date without being cleared.
    /// </summary>
    int step = 1, gathering, units;

    internal int StepNumber => step;

    internal RigidBody Ground => solver.NullBody;

    internal T Make<T>(RigidBody a, RigidBody b) where T : Constraint, new() => solver.CreateConstraint<T>(a, b);

    internal void Remove(Constraint c) => solver.Remove(c);

    internal void Joined(Joint3D joint)
    {
        if (joint is DrivenJoint3D d) driven.Add(d);
        else welds.Add((FixedJoint3D)joint);
        NoteEnds(joint);
    }

    internal void Parted(Joint3D joint)
    {
        if (joint is DrivenJoint3D d) driven.Remove(d);
        else welds.Remove((FixedJoint3D)joint);
        NoteEnds(joint);
    }

    void NoteEnds(Joint3D joint)
    {
        rejoined.Add(joint.Own!);
        if (!ReferenceEquals(joint.Other, null)) rejoined.Add(joint.Other);
    }

    void FeelJoints(Jitter2.TimeStep part)
    {
        foreach (FixedJoint3D j in welds) j.Feel();
    }

    private protected override void Solved()
    {
        step++;
        foreach (FixedJoint3D j in welds)
            if (j.Breaks(Clock.FixedStep)) broken.Add(j);
        foreach (FixedJoint3D j in broken) j.Leave();
    }

    private protected override void Told()
    {
        // By index, since Tell might lead to changes of this list, which would make a foreach
        // throw.
        for (int i = 0; i < broken.Count; i++) broken[i].Tell();
        broken.Clear();
    }

    // ---- who hangs together ----

    /// <summary>Finds out anew which bodies belong together, for those whose joints changed.</summary>
    private protected override void Synced()
    {
        if (rejoined.Count == 0) return;
        gathering++;
        // Where a joint between A and B went, the walk from A marks B only if another way leads
        // there; else B starts a figure of its own.
        foreach (Body3D start in rejoined)
            if (start.gathered != gathering) Gather(start);
        rejoined.Clear();
    }

    void Gather(Body3D start)
    {
        members.Clear();
        Spread(start, all: true);
        Figure? figure = members.Count > 1 ? new() : null;
        foreach (Body3D b in members)
        {
            if (figure != null)
            {
                // Pairs let through earlier outlast the regrouping, also when two figures become
                // one.
                if (b.figure?.Passing is { } known) (figure.Passing ??= []).UnionWith(known);
                figure.Bodies.Add(b);
                foreach (Joint3D j in b.joints)
                {
                    if (!j.Acts) continue;
                    if (ReferenceEquals(j.Own, b)) figure.Joints.Add(j);
                    if (j.Collide && j.Since == step) figure.Since = step;
                }
            }
            (b.figure, b.unit) = (figure, 0);
        }
        if (figure == null) return;
        // Unit 0 means not numbered yet. In a chain A-B-C gathered from A, where only B-C has
        // Collide, C gets one number, then B and A share the next.
        for (int i = members.Count - 1; i >= 0; i--)
            if (members[i].unit == 0)
            {
                units++;
                Spread(members[i], all: false);
            }
        foreach (Body3D b in members) // the solver keeps old contacts whatever the filters say
            if (b.place >= 0)
                foreach (Arbiter a in b.InSolver.Contacts)
                    if (a.Body1 == b.InSolver && a.Body2.Tag is Body3D other && other.unit == b.unit) outdated.Add(a);
        // Removed only now, because removal changes the Contacts walked above.
        foreach (Arbiter a in outdated) solver.Remove(a);
        outdated.Clear();
    }

    /// <summary>Finds the members of a figure, or gives one number to those that pass through each other.</summary>
    void Spread(Body3D start, bool all)
    {
        Reach(start, null);
        while (toVisit.TryPop(out Body3D? b))
            foreach (Joint3D j in b.joints)
            {
                if (!j.Acts || !all && j.Collide || ReferenceEquals(j.Other, null)) continue;
                Body3D next = ReferenceEquals(j.Own, b) ? j.Other : j.Own!;
                if (all ? next.gathered != gathering : next.unit == 0) Reach(next, (j, b));
            }

        void Reach(Body3D b, (Joint3D, Body3D)? by)
        {
            toVisit.Push(b);
            if (all)
            {
                (b.gathered, b.reached) = (gathering, by);
                // A body is added after the one it was reached from. Settle counts on this order
                // going forwards, Load going backwards.
                members.Add(b);
            }
            else b.unit = units;
        }
    }

    /// <summary>Whether two colliders pass through each other because their bodies are joined.</summary>
    static bool ArePassing(Collider a, Collider b)
    {
        if (ReferenceEquals(a.mover, null) || ReferenceEquals(b.mover, null)) return false;
        Body3D x = (Body3D)a.mover, y = (Body3D)b.mover;
        return x.figure != null && x.figure == y.figure && (x.unit == y.unit || x.figure.Passing?.Contains(Touches.KeyOf(a, b)) == true);
    }

    /// <summary>Before they meet for the first time: two that overlap already go on doing so.</summary>
    void LetOverlapping(Collider3D a, Collider3D b, RigidBodyShape p, RigidBodyShape q)
    {
        if (ReferenceEquals(a.mover, null) || ReferenceEquals(b.mover, null)) return;
        Figure? figure = ((Body3D)a.mover).figure;
        // Only in the step in which a joint with Collide came, and not for pairs already in
        // contact; the costly shape test comes last.
        if (figure == null || figure.Since != step || figure != ((Body3D)b.mover).figure || HasArbiter(p, q) || !Overlap(p, q)) return;
        (figure.Passing ??= []).Add(Touches.KeyOf(a, b));
    }
}
