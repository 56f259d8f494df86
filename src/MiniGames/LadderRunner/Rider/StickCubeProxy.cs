/*
 * Handles one segment of a pair of sticks as two cubes that share a single length between 0 and
 * maxLength. AddLength and RemoveHieght change that length and rescale both cubes through
 * SetLength. Once nothing is left, they give the cubes up through Remove and then have stickProxy
 * drop its last segment. Cubes and cut pieces go back to the object pool, either directly or after
 * Throw has loosened and pushed them.
 */
namespace VelkorEnter;

/// <summary>A cube on each leg, both of one length.</summary>
public class StickCubeProxy
{
    public int index;
    public RollerStickProxy stickProxy;
    public SceneObject stickCubeL, stickCubeR;
    public float curLength, maxLength = 1;

    public StickCubeProxy(RollerStickProxy stick, int index, SceneObject left, SceneObject right)
    {
        (stickProxy, this.index, stickCubeL, stickCubeR) = (stick, index, left, right);
        // Segment n hangs n model heights below its parent: with a scale of 0.5, index 3 lies at
        // -1.5.
        foreach (Transform cube in (ReadOnlySpan<Transform>)[left.Transform, right.Transform])
            (cube.LocalPosition, cube.LocalRotation) = (new(0, -stick.stickCubeModelScaleY * index, 0), Quaternion.Identity);
    }

    public void SetLength(float value)
    {
        curLength = Math.Clamp(value, 0, maxLength);
        stickCubeL.Transform.LocalScale = stickCubeR.Transform.LocalScale = new(1, curLength, 1);
    }

    /// <param name="mayAddCube">A full cube gets an empty one below it.</param>
    public void AddLength(float value, bool mayAddCube, bool flying)
    {
        SetLength(curLength + value);
        // Growth above the limit is dropped, not carried over: 0.9 plus 0.3 with a maximum of 1
        // gives 1, and the next segment is asked for with 0.
        if (mayAddCube && value > 0 && curLength >= maxLength) stickProxy.AddStickCube(0);
        if (value >= 0 || curLength > 0) return;
        Remove(flying);
        stickProxy.RemoveLastStickCube();
    }

    public void RemoveHieght(float value, bool flying)
    {
        curLength -= value;
        // A cut that uses up the segment takes the cubes themselves away, so no separate piece is
        // made.
        if (curLength <= 0)
        {
            Remove(flying);
            stickProxy.RemoveLastStickCube();
            return;
        }
        AddOffsetCube(value);
        SetLength(curLength);
    }

    /// <summary>What was cut off flies away.</summary>
    public void AddOffsetCube(float length)
    {
        Cut(stickCubeL, -1);
        Cut(stickCubeR, 1);

        void Cut(SceneObject cube, int side)
        {
            if (ObjectPool.Instance.GetObj("Quenlar/" + stickProxy.stickCubeName) is not { Alive: true } piece) return;
            (piece.Transform.Position, piece.Transform.Rotation) = (cube.Transform.Position, cube.Transform.Rotation);
            piece.Transform.LocalScale = new(1, length, 1);
            piece.Active = true;
            Throw(piece, side * ToolMgr.Instance.RangeWithMax(5, 9));
        }
    }

    public void Remove(bool flying)
    {
        if (flying)
        {
            // One draw serves both sides with opposite signs, so the pair is pushed apart equally
            // hard.
            int push = ToolMgr.Instance.RangeWithMax(5, 9);
            Throw(stickCubeL, -push);
            Throw(stickCubeR, push);
            return;
        }
        ObjectPool.Instance.Reclaim(stickCubeL, false);
        ObjectPool.Instance.Reclaim(stickCubeR, false);
    }

    static void Throw(SceneObject cube, int push)
    {
        // The body has to be dynamic before the push, since a kinematic body does not react to
        // impulses.
        SetFree(cube, true);
        if (cube.Get<Body3D>() is { Alive: true } body) body.AddImpulse(new(push, 0, 0));
        ObjectPool.Instance.Reclaim(cube, true);
    }

    /// <summary>On a leg it only stands; free, it falls and rolls.</summary>
    public static void SetFree(SceneObject cube, bool free)
    {
        if (cube.Get<Collider3D>() is { Alive: true } shape) shape.Enabled = free;
        if (cube.Get<Body3D>() is { Alive: true } body) body.Kind = free ? BodyKind.Dynamic : BodyKind.Kinematic;
    }

    public void SetMaterial() { }
}
