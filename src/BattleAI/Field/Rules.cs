using BattleInterface;

namespace Armies;

/// <summary>Whom a skill can hit; the bits of <see cref="ExternalHelper.GetSkillTargetType"/>.</summary>
[Flags]
public enum Targets
{
    Creature = 1, Building = 2, Ground = 0x100, Air = 0x200, Self = 0x1000, Friend = 0x2000, Enemy = 0x4000,
}

[Authored]
public class Monster : cfg_Monster
{
    public EntityClass kind = EntityClass.Creature;
    public bool flies;
    public int health = 100;
    /// <summary>Its way in a second.</summary>
    public int speed;
    /// <summary>How far it sees, and how much room it takes, from its middle.</summary>
    public int sight, radius = 24;
    /// <summary>Milliseconds that it only stands there at first.</summary>
    public int born;
    /// <summary>Its pictures have names that begin with this.</summary>
    public string look = "";
}

[Authored]
public class Skill : ISkill
{
    public int id;
    public Targets targets;
    /// <summary>As far as the edge of its target.</summary>
    public int range;
    public int damage;
    /// <summary>Milliseconds until it can be used again, until its caster can do something else, and until a blow lands.</summary>
    public int pause, stiffness, swing;
    /// <summary>The way of what is shot in a second; 0 for blows.</summary>
    public int flight;
    /// <summary>The picture of what is shot.</summary>
    public string shot = "";
    /// <summary>The monster that a cast calls, and how many.</summary>
    public int calls, number;

    SkillProp? prop;

    public SkillProp getSkillProp() => prop ??= new() { SearchType = (int)targets, AttackRange = range, MonsterNumber = number };
}

[Authored]
public class Buff
{
    public uint id, level = 1;
    /// <summary>Milliseconds.</summary>
    public int lasts = 1000;
    /// <summary>What it adds to the strength and speed of its owner, in percent.</summary>
    public int strength, speed;
}

/// <summary>Some of the same kind that begin the battle.</summary>
[Authored]
public class Squad
{
    public int monster, number = 1;
    /// <summary>How far from the own edge of the map the first row stands, and how far apart its members do.</summary>
    public int place, spacing = 90;
}

/// <summary>The tables of a battle, and the trees that its monsters think with.</summary>
public sealed class Rules : DataAsset, IBattleScheme, ISkillManager, IFileManager
{
    public int width = 1920, height = 800;
    public List<Monster> monsters = [];
    public List<Skill> skills = [];
    public List<Buff> buffs = [];
    /// <summary>What each army has at first.</summary>
    public List<Squad> squads = [];
    public List<TextAsset> trees = [];

    public cfg_Monster? Monster_0(int id) => Monster(id);
    public cfg_Monster? Monster_1(int groupId, int groupLevel) =>
        monsters.Find(row => row.groupId == groupId && row.groupLevel == groupLevel);
    public Monster? Monster(int id) => monsters.Find(row => row.id == id);

    public ISkill? getSkill(uint skillID) => Skill(skillID);
    public Skill? Skill(uint id)
    {
        foreach (Skill row in skills)
            if (row.id == id) return row;
        return null;
    }

    // An asset is called like its file, without folder and extension.
    TextAsset? File(string path) => trees.Find(file => file.Name == Path.GetFileName(path));

    public byte[]? FileOpen(string filePath, string ext) => FileExist(filePath, ext) ? File(filePath)!.Bytes : null;
    public void FileClose(string filePath, string ext, byte[] pBuffer) { }
    public bool FileExist(string filePath, string ext) => File(filePath) != null;
    public List<byte[]> DirOpen(string szDir, string ext) => [.. trees.Select(file => file.Bytes)];
}
