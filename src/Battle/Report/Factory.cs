/*
 * Keeps used episodes and roles so that they can be taken again instead of made anew. Episodes lie
 * in one stack for each concrete type, roles in a single stack, and what came back last goes out
 * first. Creating sets the player field and giving back empties it. Callers must clear an object
 * first and give it back just once, because neither is checked here.
 */
namespace Ostra.Battle;

/// <summary>Episodes and roles of one player, used again as they were given back.</summary>
public class Factory
{
    public Stack<Role> rolePool = [];
    public Dictionary<Type, Stack<Episode>> pools = [];

    public T CreateEpisode<T>(BattlePlayer player) where T : Episode, new()
    {
        // The cast holds because DestroyEpisode files by GetType(), the very type asked for here.
        T episode = GetPool(typeof(T)).TryPop(out Episode? used) ? (T)used : new T();
        episode.player = player;
        return episode;
    }

    /// <summary>After its <see cref="Episode.Clear"/>.</summary>
    public void DestroyEpisode(Episode episode)
    {
        episode.player = null;
        GetPool(episode.GetType()).Push(episode);
    }

    public Stack<Episode> GetPool(Type type)
    {
        if (!pools.TryGetValue(type, out Stack<Episode>? pool)) pools[type] = pool = [];
        return pool;
    }

    public Role CreateRole(BattlePlayer player)
    {
        Role role = rolePool.TryPop(out Role? used) ? used : new Role(player);
        role.player = player;
        return role;
    }

    /// <summary>After its <see cref="Role.Clear"/>.</summary>
    public void Destroy(Role role)
    {
        role.player = null;
        rolePool.Push(role);
    }
}
