/*
 * Judges from metadata alone, changing nothing, whether a type or a method is taken. The two Takes
 * overloads are independent: the one for methods doesn't ask about the declaring type. Both read
 * the [Replaceable] mark through Wish, where false excludes and silence leaves the other rules to
 * decide. For methods, LuaCanHold then examines the signature, going down into element types and
 * type arguments.
 */
using Mono.Cecil;

namespace Weaving;

/// <summary>Which types and methods take part. The rules are the contract's: see <c>Scripting.Replacement.Slot</c>.</summary>
static class Selection
{
    const string ReplaceableAttribute = "Scripting.Replacement.ReplaceableAttribute";

    /// <summary>
    /// The added dot keeps the match to whole names: "Game" takes Game and Game.Ui, but not
    /// GameTools.
    /// </summary>
    public static bool InNamespaces(TypeDefinition type, string[] namespaces) =>
        namespaces.Any(name => name == "*" || type.Namespace == name || type.Namespace.StartsWith(name + "."));

    /// <summary>
    /// IsClass holds for structs and enums too and only rules out interfaces, hence the separate
    /// tests.
    /// </summary>
    public static bool Takes(TypeDefinition type) =>
        type.IsClass && !type.IsEnum && !IsDelegate(type) && !IsRefStruct(type)
        && !Has(type, "System.Runtime.CompilerServices.CompilerGeneratedAttribute") && !type.Name.StartsWith('<')
        && Wish(type) is not false;

    public static bool Takes(MethodDefinition method)
    {
        if (!method.HasBody || method.Name is ".cctor" or "Finalize" || method.Name.StartsWith('<')) return false;
        // Accessors of automatic properties and events carry the mark too, but they are ordinary operations.
        if (Has(method, "System.Runtime.CompilerServices.CompilerGeneratedAttribute") && method.SemanticsAttributes == 0) return false;
        if (Has(method, "System.Runtime.InteropServices.LibraryImportAttribute")
            || Has(method, "System.Runtime.InteropServices.UnmanagedCallersOnlyAttribute")) return false;

        // The accessor's own mark wins over that of its property or event: a marked getter is
        // wanted even if the property says false.
        bool? wish = Wish(method) ?? Wish(Owner(method));
        // Generic methods take part only when a mark asks for them; for others silence is enough.
        if (wish is false || (method.HasGenericParameters && wish is null)) return false;
        // Modifiers are stripped first because a ref readonly return wraps its by-reference type
        // in one. Parameters by reference are allowed and judged by their element type. A byte
        // span passes only as a parameter, since LuaCanHold refuses ref structs.
        return method.CallingConvention is not MethodCallingConvention.VarArg
            && !method.ReturnType.WithoutModifiers().IsByReference && LuaCanHold(method.ReturnType)
            && method.Parameters.All(parameter => IsBytes(parameter.ParameterType) || LuaCanHold(parameter.ParameterType));
    }

    /// <summary>A script's string without a copy.</summary>
    static bool IsBytes(TypeReference type) => type.FullName == "System.ReadOnlySpan`1<System.Byte>";

    /// <summary>What [Replaceable] says, or null where nothing is said.</summary>
    static bool? Wish(ICustomAttributeProvider? member) =>
        member?.CustomAttributes.FirstOrDefault(each => each.AttributeType.FullName == ReplaceableAttribute) is { } attribute
            ? attribute.ConstructorArguments is not [{ Value: false }] : null;

    static ICustomAttributeProvider? Owner(MethodDefinition method) => method switch
    {
        { IsGetter: true } or { IsSetter: true } =>
            method.DeclaringType.Properties.First(each => each.GetMethod == method || each.SetMethod == method),
        { IsAddOn: true } or { IsRemoveOn: true } =>
            method.DeclaringType.Events.First(each => each.AddMethod == method || each.RemoveMethod == method),
        _ => null,
    };

    /// <summary>
    /// The order of the arms matters, since pointers and generic instances are TypeSpecifications
    /// too. For int*[] the array leads to its element, a pointer, and is refused;
    /// Dictionary&lt;string, Item[]&gt; needs Dictionary, string and Item to pass.
    /// </summary>
    static bool LuaCanHold(TypeReference type) => type switch
    {
        PointerType or FunctionPointerType => false,
        GenericInstanceType generic => Public(generic) && generic.GenericArguments.All(LuaCanHold),
        TypeSpecification of => LuaCanHold(of.ElementType),
        GenericParameter parameter => (parameter.Attributes & AllowsRefStructs) == 0,
        _ => type.IsPrimitive || Public(type),
    };

    const GenericParameterAttributes AllowsRefStructs = (GenericParameterAttributes)0x20;

    static bool Public(TypeReference reference)
    {
        TypeDefinition type = reference.Resolve() ?? throw new WeavingException($"{reference.FullName} is not in any referenced assembly");
        // The enclosing types count as well: a public class nested in a private one is refused.
        // Internal types pass.
        for (TypeDefinition outer = type; outer != null; outer = outer.DeclaringType)
            if (outer.IsNestedPrivate) return false;
        return !IsRefStruct(type);
    }

    static bool IsRefStruct(TypeDefinition type) => type.IsValueType && Has(type, "System.Runtime.CompilerServices.IsByRefLikeAttribute");

    static bool IsDelegate(TypeDefinition type) => type.BaseType?.FullName == "System.MulticastDelegate";

    /// <summary>
    /// Attributes are compared by full name, so their types needn't be resolved.
    /// </summary>
    static bool Has(ICustomAttributeProvider member, string attribute) =>
        member.HasCustomAttributes && member.CustomAttributes.Any(each => each.AttributeType.FullName == attribute);

    /// <summary>The type itself, without marks such as those of <c>in</c> parameters and <c>init</c> accessors.</summary>
    public static TypeReference WithoutModifiers(this TypeReference type)
    {
        while (type is IModifierType modified) type = modified.ElementType;
        // Only the outermost modifiers are gone; those on an element type further in remain.
        return type;
    }
}
