namespace ryxTessolin.Plugins.Corvane.VemCore.Manager;

/// <summary>Begins and ends with the others; what it would show, the engine does.</summary>
public class DebugManager : BaseManager<DebugManager>;
