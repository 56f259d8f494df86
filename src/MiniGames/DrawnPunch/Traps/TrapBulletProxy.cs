namespace DovrikEnter;

/// <summary>A barrel: balls leave it where it stands, along it.</summary>
public class TrapBulletProxy : Component;
