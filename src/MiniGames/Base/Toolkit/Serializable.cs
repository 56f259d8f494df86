using Scripting.Replacement;

namespace Ostra.Base;

/// <summary>The base of records that a game saves whole.</summary>
[Replaceable(false)]
public class Serializable
{
    protected Serializable() { }
}
