using Scripting.Functions;

namespace ryx.MiniGameBase;

/// <summary>What a script's table can hear of the life of a scene object; it leaves out what it doesn't need.</summary>
[OptionalMethods]
public interface ILuaGameObject
{
    void OnEnable();
    void OnDisable();
    void Update();
    void FixedUpdate();
    void LateUpdate();
    void OnDestroy();
}

/// <summary>Tells a script's table of the life of its object, from the moment that it is bound.</summary>
public class LuaContainer : Component
{
    ILuaGameObject? luaGameObject;

    /// <summary>In place of the one bound before.</summary>
    public void BindLuaGameObject(ILuaGameObject? luaGameObject) => this.luaGameObject = luaGameObject;

    protected override void OnEnabled() => luaGameObject?.OnEnable();
    protected override void OnUpdate() => luaGameObject?.Update();
    protected override void OnFixedUpdate() => luaGameObject?.FixedUpdate();
    protected override void OnLateUpdate() => luaGameObject?.LateUpdate();
    protected override void OnDisabled() => Farewell(static bound => bound.OnDisable());

    protected override void OnDestroyed()
    {
        Farewell(static bound => bound.OnDestroy());
        luaGameObject = null;
    }

    /// <summary>When everything ends, scripts stumble over what is gone already: nobody needs to hear of that.</summary>
    void Farewell(Action<ILuaGameObject> call)
    {
        try
        {
            if (luaGameObject != null) call(luaGameObject);
        }
        catch
        {
        }
    }
}

/// <summary>Short ways to components, for scripts.</summary>
public static class GameObjectComs
{
    public static Component? RegisterCom(SceneObject go, Type comType) => go.Get(comType);

    /// <param name="path">Of a child; none if there is no such child.</param>
    public static Component? RegisterCom(SceneObject go, Type comType, string path) =>
        go.Transform.Find(path) is { Alive: true } child ? child.SceneObject.Get(comType) : null;

    public static Component AddCom(SceneObject go, Type comType) => go.Add(comType);

    public static Component? AddCom(SceneObject go, Type comType, string path) =>
        go.Transform.Find(path) is { Alive: true } child ? child.SceneObject.Add(comType) : null;

    public static LuaContainer? GetLuaContainer(SceneObject go) => go.Get<LuaContainer>();

    public static LuaContainer AddOrGetLuaContainer(SceneObject go) => go.GetOrAdd<LuaContainer>();
}
