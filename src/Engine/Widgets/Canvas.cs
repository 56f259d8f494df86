namespace Engine;
public sealed class Canvas : Component;
