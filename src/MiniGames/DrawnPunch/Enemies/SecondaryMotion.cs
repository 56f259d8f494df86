namespace DovrikEnter;

/// <summary>Marks what swings along with a cannon, and can be switched off with it.</summary>
public class SecondaryMotion : Component;
