namespace VelkorEnter;

/// <summary>Gives every five levels a sky, a light and an air of their own.</summary>
public class Daylight : Component
{
    /// <summary>A time of the day.</summary>
    [Authored]
    public class Hour
    {
        public Material sky = null!;
        public Color light;
        /// <summary>What far things fade into: at the height of the eye, above and below it.</summary>
        public Color ahead, above, below;
    }

    public Light sun = null!;
    public List<Hour> hours = [];
    public int levels = 5;

    protected override void OnCreated() => Send.RegisterMsg(SendType.SelectGame, Choose);
    protected override void OnDestroyed() => Send.UnregisterMsg(SendType.SelectGame, Choose);

    void Choose(object[] _objs)
    {
        Hour hour = hours[(GradeMgr.Instance.GetLv(BattleCtrl.Instance.curGameType) - 1) / levels % hours.Count];
        World.Current.Drawing.Sky = hour.sky;
        sun.Color = hour.light;
        Shader.Globals.SetColor("_AirAhead", hour.ahead);
        Shader.Globals.SetColor("_AirAbove", hour.above);
        Shader.Globals.SetColor("_AirBelow", hour.below);
    }
}
