namespace TraxenEnter;

public static class TransformHelper
{
    /// <summary>The child of that name or path; else the first one deeper down.</summary>
    public static Transform? FindChildByRecursion(Transform parent, string name)
    {
        if (parent.Find(name) is { Alive: true } own) return own;
        foreach (Transform child in parent.Children)
            if (FindChildByRecursion(child, name) is { Alive: true } found) return found;
        return null;
    }

    /// <summary>Turns a node part of the way towards a point.</summary>
    public static void LookAtTarget(Vector3 target, Transform node, float rotationSpeed)
    {
        if (target == node.Position) return;
        Quaternion looking = Angles.Looking(target - node.Position, Vector3.UnitY);
        node.Rotation = Quaternion.Lerp(node.Rotation, looking, Math.Clamp(rotationSpeed, 0, 1));
    }

    public static Vector3 BezierPoint(float t, Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3)
    {
        float u = 1 - t;
        return u * u * u * p0 + 3 * t * u * u * p1 + 3 * t * t * u * p2 + t * t * t * p3;
    }

    /// <summary>Where the level's camera shows a point, measured on the windows' canvas from its middle.</summary>
    public static Vector3 WorldToScreen(Vector3 point)
    {
        if (LevelMgr.Instance.camera is not { Alive: true } camera || UIRootTwoD.Instance is not { Alive: true } root
            || root.normalCanvas is not LayoutRect { Alive: true } canvas) return default;
        Vector2 size = canvas.Size, at = camera.WorldToScreen(point).AsVector2() / Screen.Size;
        return new((at - new Vector2(0.5f)) * size, 0);
    }
}

public static class FindChild
{
    public static Transform? FindChildByRecursion(Transform parent, string name) => TransformHelper.FindChildByRecursion(parent, name);
}
