/*
 * Counts the layers of each buff on each role and keeps one pooled icon per buff, however many
 * layers it has. The first AddBuff takes an icon from the pool, later ones only raise its number,
 * and RemoveBuff gives the icon back with the last layer. ClearAllBuff returns all of them at
 * once.
 */
namespace Ostra.Battle;

// The icons of what helps or harms a hero, with the number of layers on each.
public partial class BattleHud
{
    public class ShownBuff(SceneObject icon)
    {
        public readonly SceneObject icon = icon;
        public int count = 1;
    }

    /// <summary>By role, then by buff. They are made when the first one comes.</summary>
    [Runtime] public Dictionary<uint, Dictionary<int, ShownBuff>>? buffs;

    /// <param name="icon">A name among the style's icons.</param>
    public void AddBuff(Role role, int buffID, string? icon)
    {
        buffs ??= [];
        if (!buffs.TryGetValue(role.id, out Dictionary<int, ShownBuff>? own)) buffs[role.id] = own = [];
        if (own.TryGetValue(buffID, out ShownBuff? shown))
        {
            UpdateBuffGo(shown.icon, null, ++shown.count);
            return;
        }
        // Without a style, icons or a template nothing is recorded, so a later RemoveBuff for this
        // buff finds no entry and does nothing.
        if (manager == null || manager.style == null || manager.style.buffIcons == null || manager.style.buffTemplate == null) return;
        // The field's own row for the role's position comes first; the row on this bar is the
        // fallback.
        Transform? row = manager.buffListDict?.GetValueOrDefault((uint)role.position);
        SceneObject? made = GameObjectPool.GetPrefabPoolGameObject(manager.style.buffTemplate, PoolType.BuffIcon, row ? row : buffList);
        if (made == null) return;
        // A pooled icon may come back with the scale of its last use, so it is set anew.
        made.Transform.LocalScale = Vector3.One;
        made.Active = true;
        own[buffID] = new(made);
        UpdateBuffGo(made, icon, 1);
    }

    public void RemoveBuff(uint roleID, int buffID)
    {
        if (buffs?.GetValueOrDefault(roleID) is not { } own || !own.TryGetValue(buffID, out ShownBuff? shown)) return;
        if (--shown.count > 0)
        {
            UpdateBuffGo(shown.icon, null, shown.count);
            return;
        }
        own.Remove(buffID);
        GameObjectPool.ReleasePrefabPoolGameObject(PoolType.BuffIcon, shown.icon);
    }

    /// <param name="icon">None leaves the picture as it is.</param>
    public void UpdateBuffGo(SceneObject shown, string? icon, int count)
    {
        if (icon != null && shown.Get<Image>() is { Alive: true } image) image.Sprite = manager!.style!.buffIcons!.GetSpriteByName(icon);
        if (shown.GetInChildren<Text>(includeInactive: true) is not { Alive: true } number) return;
        // A single layer shows no number; from two on it is seen.
        number.Enabled = count > 1;
        number.text = count.ToString();
    }

    public void ClearAllBuff()
    {
        if (buffs == null) return;
        foreach (ShownBuff shown in buffs.Values.SelectMany(static own => own.Values))
            GameObjectPool.ReleasePrefabPoolGameObject(PoolType.BuffIcon, shown.icon);
        buffs.Clear();
    }
}
