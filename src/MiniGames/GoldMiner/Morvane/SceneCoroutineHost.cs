using System.Collections;

namespace Morvane;

/// <summary>Carries a scene's routines.</summary>
public class SceneCoroutineHost : Component;
