namespace ryxTessolin.Plugins.Corvane.VemCore.ExSQLite;

/// <summary>A table that is only read.</summary>
public interface IStatic
{
    /// <summary>Opens it.</summary>
    void Parse();
}
