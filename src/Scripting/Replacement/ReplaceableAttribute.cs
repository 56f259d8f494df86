namespace Scripting.Replacement;

/// <summary>
/// <c>[Replaceable(false)]</c> keeps a type or member of a woven assembly out of the weaver's hands;
/// <c>[Replaceable]</c> gives a slot to a generic method, which has none otherwise.
/// </summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct | AttributeTargets.Method | AttributeTargets.Constructor
    | AttributeTargets.Property)]
public sealed class ReplaceableAttribute(bool replaceable = true) : Attribute
{
    public bool Replaceable => replaceable;
}
