using System.Collections;

namespace SnarvelMiniGame;

/// <summary>Marks a rope in content.</summary>
public sealed class RopeLocker : Component;
