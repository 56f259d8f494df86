using Scripting.Replacement;

namespace Ostra.Base;

/// <summary>Marks an object in content.</summary>
[Replaceable(false)]
public class AABB : Component;
