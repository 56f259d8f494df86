namespace ryxTessolin.Plugins.Corvane.VemCore.Behaviour;

/// <summary>Marks objects that scripts look after.</summary>
public class LuaBehaviour : Component;
