/*
 * Provides the component, asset and value types that test content names in its markup, and the
 * catalog that tells the builder about them. The catalog takes in the types nested in Game and
 * OtherGame along with some of the engine's own. LaterGame stays out of it, as its Weapon is a
 * changed form of the one in Game.
 */
using ContentBuilder;

namespace Engine.Tests.Content;

/// <summary>Component types as a small game would have them, with a field of every kind that content can write.</summary>
public static class Game
{
    /// <summary>
    /// GetNestedTypes without flags returns public types only, so a new test type must be public to
    /// be known to content.
    /// </summary>
    public static readonly TypeCatalog Types =
        new([.. typeof(Game).GetNestedTypes(), .. typeof(OtherGame).GetNestedTypes(), typeof(Image), typeof(Text), typeof(Button),
            typeof(SpriteAtlas), typeof(TextureSource), typeof(MaterialSource), typeof(MeshSource), typeof(Layers),
        typeof(SoundSource), typeof(SoundMixer), typeof(SoundGroup)]);

    public enum WindowLayer { Background, Normal, Top }
    /// <summary>
    /// Values are single bits and can be joined: Left with Top is 1 + 4 = 5.
    /// </summary>
    [Flags] public enum Sides { None = 0, Left = 1, Right = 2, Top = 4 }

    public sealed class WindowInfo : Component
    {
        public WindowLayer layer;
        public int group;
        /// <summary>
        /// Private but marked as authored; Mask lets a test read what content put in.
        /// </summary>
        [Authored] bool mask = false;
        public bool Mask => mask;
    }

    public sealed class MainWindow : Component
    {
        [Runtime] public int Started;
        void StartGame(int level) => Started = level;
    }

    public sealed class Follower : Component
    {
        public Transform? target;
        public List<Vector3> offsets = [];
        public Curve path = new();
    }

    /// <summary>
    /// A value type with two fields, used below both alone and in an array.
    /// </summary>
    [Authored] public struct Price { public int coins; public float discount; }
    /// <summary>
    /// Being abstract, a field of this type has to hold one of the classes below, and Chain holds
    /// further tricks, so values can nest to any depth.
    /// </summary>
    [Authored] public abstract class Trick;
    public sealed class Jump : Trick { public float height; }
    public sealed class Chain : Trick { public List<Trick> tricks = []; }

    public sealed class Everything : Component
    {
        public int layerMask;
        public string sortingLayer = "";
        public byte small;
        [Between(0, 4)] public int cell;
        [Authored, Between(-0.5, 0.1)] public List<Vector2> Offsets { get; set; } = [];
        public long large;
        public double precise;
        public char letter;
        public Sides sides;
        public Vector2 two;
        public Quaternion turn;
        public Rect area;
        public Bounds box;
        public float[] numbers = [];
        public List<string> words = [];
        public Price price;
        public Price[] prices = [];
        public Trick? trick;
        public SceneObject? thing;
        public Follower? follower;
        public Component? any;
        public List<EngineObject> mixed = [];
        public SceneObject? bullet;
        public Weapon? weapon;
        public List<Weapon> weapons = [];
        public TextAsset? story;
        public SceneEvent<bool> onToggle = new();
        [Runtime] public bool Toggled;
        /// <summary>
        /// The parameter fits what onToggle passes, and Toggled keeps the last value for a test to
        /// read.
        /// </summary>
        void Take(bool on) => Toggled = on;
    }

    public sealed class Weapon : DataAsset
    {
        public float damage;
        public Weapon? next;
        [Runtime] public float DamageWhenEnabled;
        /// <summary>
        /// Records the damage at the moment of enabling: for damage="3" it is 3 if the fields were
        /// filled before the call, and 0 if they were not.
        /// </summary>
        protected internal override void OnEnabled() => DamageWhenEnabled = damage;
    }

    /// <summary>
    /// OtherGame has a type of the same name, and both are in the catalog, so the short name alone
    /// does not tell which is meant.
    /// </summary>
    public sealed class Twice : Component { }
}

/// <summary>What the first game's programmers make of it.</summary>
public static class LaterGame
{
    public sealed class Weapon : DataAsset { public float damage, reach; }
}

public static class OtherGame
{
    public sealed class Twice : Component { }
}
