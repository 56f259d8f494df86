namespace BrylloEnter;

public sealed partial class Ball
{
    /// <summary>The balls beside it on the grid, as they were when <see cref="connectNearBalls"/> looked last.</summary>
    [Runtime] public List<Ball> nearBalls = [];
    public int countNEarBalls => nearBalls.Count;

    const int Match = 3, BoostedMatch = 2;
    const float HangsBelow = 0.5f; // the upper border

    public void connectNearBalls()
    {
        nearBalls.Clear();
        Vector3 here = Transform.Position;
        foreach (Ball other in creatorBall.Instance!.Hanging)
            if (!ReferenceEquals(other, this) && Vector3.Distance(other.Transform.Position, here) <= creatorBall.Near) nearBalls.Add(other);
    }

    public void DestroyMatchColors() => checkNearestColor(mainscript.Instance!.SeekAndDestroyAloneBall);

    /// <summary>Destroys the group of its colour that the ball has completed.</summary>
    /// <param name="done">Called in any case, once all of that is over.</param>
    public void checkNearestColor(Action done)
    {
        if (destroyed)
        {
            done();
            return;
        }
        mainscript main = mainscript.Instance!;
        List<Ball> group = [this];
        for (int i = 0; i < group.Count; i++) group[i].checkNextNearestColor(group);
        main.countOfPreparedToDestroy = group.Count;
        bool enough = group.Count >= (colorBoost ? BoostedMatch : Match);
        if (!enough)
        {
            main.bounceCounter++;
            main.ComboCount = 0;
        }
        TouchSpecials();
        if (!enough)
        {
            done();
            return;
        }
        main.ComboCount++;
        IEnumerable<Ball> breaking = group.SelectMany(b => b.nearBalls).Where(b => b.ItemKind.itemType == ItemTypes.Breakable);
        main.destroyBallsArray(group.Concat(breaking), byPower: false, done);
    }

    /// <summary>Adds those of the same colour that lie beside it.</summary>
    void checkNextNearestColor(List<Ball> group)
    {
        foreach (Ball near in nearBalls)
            if (near.ItemKind.Matches && (near.Color == Color || colorBoost) && !group.Contains(near)) group.Add(near);
    }

    /// <summary>A light goes off together with the ball that touches it, a cloud changes its colour.</summary>
    void TouchSpecials()
    {
        foreach (Ball near in nearBalls.ToArray())
            if (near.Tag == "light")
            {
                mainscript.Instance!.DestroySingle(near);
                mainscript.Instance.DestroySingle(this);
            }
            else if (near.Tag == "cloud") ColorManager.SetColor(near, creatorBall.Instance!.GetRandomColor());
    }

    /// <summary>Whether it hangs from the top, itself or by others.</summary>
    /// <param name="b">Those asked on the way; in the end all of a group that hangs from nothing.</param>
    public bool checkNearestBall(List<Ball> b)
    {
        HashSet<Ball> held = mainscript.Instance!.controlArray;
        if (held.Contains(this) || Transform.Position.Y >= creatorBall.Instance!.TopBorder!.Position.Y - HangsBelow)
        {
            held.Add(this);
            held.UnionWith(b);
            b.Clear();
            return true;
        }
        b.Add(this);
        foreach (Ball near in nearBalls)
            if (!b.Contains(near) && near.checkNearestBall(b)) return true;
        return false;
    }
}
