namespace ryxTessolin.Plugins.Corvane.VemCore.ExSQLite;

/// <summary>What the player's device keeps.</summary>
public interface IData
{
    void Init();
}
