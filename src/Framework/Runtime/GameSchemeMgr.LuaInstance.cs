/*
 * Forwards each stack call of the data-table library to the LuaStack that it was made with, so
 * that the library can fill a Lua table without knowing the scripting library. Export in
 * GameSchemeMgr makes one for an export and hands it over with the target table's position.
 */
using datatools.DataCenterLite;
using Scripting;

namespace Ostra.Script;

public partial class GameSchemeMgr
{
    /// <summary>The stack of one Lua state, as the data-table library asks for it.</summary>
    public sealed class LuaInstance(LuaStack L_) : ILuaInstance
    {
        readonly LuaStack L_ = L_;

        public int lua_gettop() => L_.Top;
        public void lua_settop(int iTop) => L_.Top = iTop;
        public void lua_newtable() => L_.NewTable();
        public void lua_pop(int iNum) => L_.Pop(iNum);
        public void lua_gettable(int iTab) => L_.GetTable(iTab);
        public void lua_settable(int iTab) => L_.SetTable(iTab);
        public void lua_pushnumber(int i) => L_.Push(i);
        public void lua_pushnumber(double i) => L_.Push(i);
        public void lua_pushinteger(long i) => L_.Push(i);
        public void lua_pushstring(string s) => L_.Push(s);
        public bool lua_isnil(int iPos) => L_.IsNil(iPos);
        public bool lua_istable(int iPos) => L_.IsTable(iPos);
    }
}
