namespace ryxTessolin.RovoveRidor02.Scripts.UI;

/// <summary>The panels' layers, from the back to the front.</summary>
public enum UILayer { bot, mid, top }
