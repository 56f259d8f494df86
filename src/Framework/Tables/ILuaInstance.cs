namespace datatools.DataCenterLite;

/// <summary>
/// The few stack operations that an export needs, on one Lua state; each does what the C function of that name does.
/// Whole numbers arrive as such, texts as UTF-8.
/// </summary>
public interface ILuaInstance
{
    int lua_gettop();
    void lua_settop(int iTop);
    void lua_newtable();
    void lua_pop(int iNum);
    void lua_gettable(int iTab);
    void lua_settable(int iTab);
    void lua_pushnumber(int i);
    void lua_pushnumber(double i);
    void lua_pushinteger(long i);
    void lua_pushstring(string s);
    bool lua_isnil(int iPos);
    bool lua_istable(int iPos);
}
