namespace Ostra.Battle;

/// <summary>How a kind of floating text looks and moves.</summary>
public class BattleFloatTextStyle : DataAsset
{
    public enum AnimationDuration { Animation, FixedTime }

    /// <summary>What the size of a text goes by.</summary>
    public enum PlayerProperty
    {
        Unknown,
        /// <summary>The damage, as a part of the hero's whole health.</summary>
        HP,
        /// <summary>The number of the hit.</summary>
        Segment,
    }

    [Authored]
    public class AnimationInfo
    {
        public AnimationDuration durationType;
        /// <summary>Seconds, for a fixed time; -1 never ends.</summary>
        public float duration = 1;
    }

    [Authored]
    public class ScaleRange
    {
        public float max = 1, scale = 1;
    }

    [Authored]
    public class ScaleInfo
    {
        public PlayerProperty playerProperty;
        public bool enable;
        public ScaleRange[] scaleRanges = [];
    }

    public string styleName = "";
    public Font? font;
    public Color color = Color.White;
    public AnimationClip? animation;
    /// <summary>0 keeps the text's own.</summary>
    public int fontSize;
    public FontStyle fontStyle;
    /// <summary>Rules for the size; the first that has an answer counts.</summary>
    public ScaleInfo[] scaleInfos = [];
    /// <summary>What the last text came to: it stays for those that no rule concerns.</summary>
    public Vector3 scale = Vector3.One;
    /// <summary>A picture that stands beside each text of this style.</summary>
    public string identifyingName = "";
    public AnimationInfo animationInfo = new();

    public Vector3 Scale { get => scale; set => scale = value; }
}
