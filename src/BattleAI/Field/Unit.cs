using AIService;
using BattleCommon;
using BattleInterface;

namespace Armies;

/// <summary>Somebody or something in the battle. Who shows it finds all here that can be seen.</summary>
public sealed class Unit : IEntity, IMapUnit
{
    readonly Field field;
    readonly Map map;
    readonly CreateEntityContext context;
    readonly int[] props = new int[(int)ENTITYPROP.prop_max];
    readonly IEntityPart?[] parts = new IEntityPart?[5];
    Fixed64 x, y;

    internal Unit(Field field, Map map, uint sid, Monster row, CreateEntityContext context)
    {
        (this.field, this.map, this.context, Sid, Row) = (field, map, context, sid, row);
        Place(context.Position.x, context.Position.y);
        Before = Position;
        LooksLeft = Position.x > map.Width / 2;
        Set(ENTITYPROP.prop_id, row.id);
        Set(ENTITYPROP.prop_class, (int)row.kind);
        Set(ENTITYPROP.prop_move, row.flies ? 2 : row.speed > 0 ? 1 : 0);
        foreach (ENTITYPROP prop in (ReadOnlySpan<ENTITYPROP>)[ENTITYPROP.prop_hp, ENTITYPROP.prop_max_hp, ENTITYPROP.prop_max_hp_base])
            Set(prop, row.health);
        foreach (ENTITYPROP prop in (ReadOnlySpan<ENTITYPROP>)[ENTITYPROP.prop_attack, ENTITYPROP.prop_attack_base]) Set(prop, 100);
        foreach (ENTITYPROP prop in (ReadOnlySpan<ENTITYPROP>)[ENTITYPROP.prop_speed, ENTITYPROP.prop_speed_base]) Set(prop, row.speed);
        Set(ENTITYPROP.prop_eyeshot, row.sight);
        Set(ENTITYPROP.prop_born, row.born);
        Set(ENTITYPROP.prop_collisionRadius, row.radius);
        parts[2] = Buffs = new(this, field);
        parts[3] = new Fighting(this, field);
        if (row.speed > 0) parts[4] = Walk = new(this, map);
    }

    public uint Sid { get; }
    public Monster Row { get; }
    public uint Camp => context.CampID;
    public Vector2 Position { get; private set; }
    /// <summary>Where it stood a frame ago.</summary>
    public Vector2 Before { get; internal set; }
    public bool LooksLeft { get; internal set; }
    public bool Walks => Walk?.GetPointCount() > 0;
    public bool Dead { get; private set; }
    public int Health => Get(ENTITYPROP.prop_hp);
    public int MostHealth => Get(ENTITYPROP.prop_max_hp);
    public bool HasBuff => Buffs.Any;

    /// <summary>Frames in which things last happened to it; 0 for never.</summary>
    public uint CastAt { get; internal set; }
    public uint HurtAt { get; internal set; }
    public uint SpokeAt { get; internal set; }
    /// <summary>The number of what it said last.</summary>
    public uint Said { get; internal set; }

    /// <summary>What it is about, by the name that its tree has for it.</summary>
    public string? Doing => AI?.Doing;
    /// <summary>Whom it last attacked, or wanted to.</summary>
    public Unit? Target { get; internal set; }

    /// <summary>Who hit it last.</summary>
    internal uint KilledBy { get; set; }

    /// <summary>How many milliseconds ago something happened in that frame; very many for never.</summary>
    public double Since(uint frame, double now) => frame == 0 ? double.MaxValue : now - frame * (double)Field.FrameTime;

    internal CAIPart? AI => parts[1] as CAIPart;
    internal Buffs Buffs { get; }
    internal Walk? Walk { get; }

    int Get(ENTITYPROP prop) => props[(int)prop];
    void Set(ENTITYPROP prop, int value) => props[(int)prop] = value;

    internal void Think(IAIPart part) => parts[1] = part;
    internal void Die() => Dead = true;

    // ---- movement ----

    void Place(Fixed64 newX, Fixed64 newY)
    {
        Fixed64 edge = 8;
        (x, y) = (Within(newX, map.Width), Within(newY, map.Height));
        Position = new(x.Whole, y.Whole);

        Fixed64 Within(Fixed64 value, int size) => value < edge ? edge : value > size - edge ? size - edge : value;
    }

    /// <returns>Whether it has arrived.</returns>
    internal bool GoTowards(Vector2 goal)
    {
        double dx = (double)(goal.x - x), dy = (double)(goal.y - y), distance = Math.Sqrt(dx * dx + dy * dy);
        double step = Get(ENTITYPROP.prop_speed) * Field.FrameTime / 1000.0;
        if (Math.Abs(dx) > 4) LooksLeft = dx < 0;
        if (distance <= step) Place(goal.x, goal.y);
        else Place(x + (Fixed64)(dx / distance * step), y + (Fixed64)(dy / distance * step));
        return distance <= step;
    }

    internal void GiveWay(Unit other)
    {
        double dx = (double)(x - other.x), dy = (double)(y - other.y), distance = Math.Sqrt(dx * dx + dy * dy);
        double overlap = Row.radius + other.Row.radius - distance;
        if (overlap <= 0) return;
        if (distance == 0) (dx, dy, distance) = (Sid < other.Sid ? 1 : -1, 0, 1);
        double part = other.Row.speed == 0 ? 0.5 : 0.2; // of the overlap, in each frame: softly
        // A little aside, so that who walks finds a way around who stands.
        Place(x + (Fixed64)((dx - dy * 0.3) / distance * overlap * part), y + (Fixed64)((dy + dx * 0.3) / distance * overlap * part));
    }

    // ---- as the AI sees it ----

    public uint GetSID() => Sid;
    public IEntityPart? GetPart(int nID) => (uint)nID < parts.Length ? parts[nID] : null;
    public void SetPropValue(int nType, int nValue) => props[nType] = nValue;
    public int GetPropValue(int nType) => props[nType];
    public IMapUnit GetMapUnit() => this;
    public IBattleField GetBattleField() => field;
    public cfg_Monster GetMonsterScheme() => Row;
    /// <summary>Who leads it: its caller, or itself. Whoever a building calls leads itself.</summary>
    public uint GetMasterID() => IsBuilding() ? 0 : context.MasterID == 0 ? Sid : context.MasterID;
    public CreateEntityContext GetCreateEntityContext() => context;
    public EnEntityState GetEntityState() => Dead ? EnEntityState.DEAD : EnEntityState.ALIVE;
    public bool IsCreature() => (Row.kind & EntityClass.Creature) != 0;
    public bool IsBuilding() => (Row.kind & EntityClass.Building) != 0;
    public bool IsBase() => (Row.kind & EntityClass.Base) != 0;
    public int GetCollisionRadius() => Row.radius;
    public uint GetCampID() => context.CampID;
    public bool IsDecorate() => (Row.kind & EntityClass.Decorate) != 0;
    public bool IsFilter() => false;
    public Vector2 GetPosition() => Position;
    public IBattleMap GetBattleMap() => map;
    public IEntity GetEntity() => this;
}
