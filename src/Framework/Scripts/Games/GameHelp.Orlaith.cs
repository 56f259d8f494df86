using ryx.MiniGameBase;

namespace ryx.Orlaith;

/// <summary>What the scripts of one game ask of its objects.</summary>
public static class GameHelp
{
    public static CapsuleCollider2D[] GetChildrenCapsuleCollider2D(SceneObject go) => go.GetAllInChildren<CapsuleCollider2D>();
    public static Body2D[] GetChildrenRigidbody2D(SceneObject go) => go.GetAllInChildren<Body2D>();
    public static LuaContainer? GetLuaContainer(SceneObject go) => go.GetInParents<LuaContainer>();
}
