namespace ryx.Hexwold;

/// <summary>Marks who goes along a route.</summary>
public class Soldier : Component;
