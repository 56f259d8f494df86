namespace Ostra.Battle;

public partial class BattlePlayer
{
    /// <summary>What a skill's timeline tells: "OnHit", "OnDie", "OnNext", "OnRevive" or "OnLuaCallback".</summary>
    public void OnEventEpisode(string eventName, string? param, Episode ep) => throw new NotImplementedException();
}
