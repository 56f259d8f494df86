namespace Engine;

/// <summary>
/// On a private field or a property with its own storage: content fills it and copies carry it, as they do public fields.
/// On a class or struct: its values can stand inside authored fields, and are copied with them.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property | AttributeTargets.Class | AttributeTargets.Struct)]
public sealed class AuthoredAttribute : Attribute;

/// <summary>On a class that shares its simple name with another: content means the other one unless it writes the namespace too.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class WrittenInFullAttribute : Attribute;

/// <summary>On an authored number, or several: content that gives it a value outside of these ends isn't built.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class BetweenAttribute(double lowest, double highest) : Attribute
{
    public double Lowest => lowest;
    public double Highest => highest;
}

/// <summary>On a public field: run-time state that content can't fill and copies don't carry.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class RuntimeAttribute : Attribute;
