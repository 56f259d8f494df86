namespace DovrikEnter;

/// <summary>What a fighter does. None is one that is not in play, Idle one whose battle hasn't begun.</summary>
public enum RoleState { None, Idle, Move, DrawMove, ATK, Die }

/// <summary>What a fighter holds. For enemies it also says of what kind they are.</summary>
public enum EnemyWeaponType { None, BaseBall, Plunger, Gun, CrossBow, Shield, Cannon, DoubleAxe }

public enum BulletType { None, Gun, Arrow, Cannon }

/// <summary>Whether something that is used again and again is free, or in use.</summary>
public enum ItemState { None, Use }

/// <summary>The shapes that fire a skill.</summary>
public enum DrawType { None, Circle, Triangle, TriangleDown }

/// <summary>Whose part something is, told by its layer.</summary>
static class Sides
{
    public const string Hero = "L13", Enemy = "L12", Neutral = "Default", Hidden = "Ignore Raycast";

    /// <summary>Bears what can be struck.</summary>
    public const string Tag = "CanBeGrabbed";

    public static bool IsOn(this SceneObject o, string layer) => World.Current.Drawing.Layers.NameOf(o.Layer) == layer;

    /// <summary>Moves an object to a layer, with all that lies below it.</summary>
    public static void PutOn(this SceneObject o, string layer)
    {
        int number = Math.Max(0, World.Current.Drawing.Layers.Number(layer));
        foreach (Transform t in o.GetAllInChildren<Transform>(true)) t.SceneObject.Layer = number;
    }

    /// <summary>The direction from one place to another, one unit long; none between the same places.</summary>
    public static Vector3 Way(Vector3 from, Vector3 to) => from == to ? default : Vector3.Normalize(to - from);
}
