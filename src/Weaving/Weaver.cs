/*
 * Weaves the chosen types of a module, nested ones first: constructor chains are split, then each
 * chosen method gets its slot and then its proxy. A second run would add slots again, which
 * AlreadyWoven lets a caller find out.
 */
using Mono.Cecil;

namespace Weaving;

/// <summary>Gives every replaceable method of a module its slot, head test and base-call proxy.</summary>
sealed class Weaver(ModuleDefinition module, string[] namespaces, AssemblyNameReference bridge)
{
    readonly SlotWriter slots = new(module, bridge);
    readonly BaseProxyWriter proxies = new(module);

    public bool AlreadyWoven => module.GetTypes().Any(type => type.Fields.Any(each => each.Name.StartsWith(SlotWriter.Prefix)));

    public void Weave()
    {
        foreach (TypeDefinition type in module.Types.ToArray())
            if (Selection.InNamespaces(type, namespaces)) Weave(type);
    }

    void Weave(TypeDefinition type)
    {
        if (!Selection.Takes(type)) return;
        // Nested types come before the methods, whose slots may add delegate types that must not
        // be visited.
        foreach (TypeDefinition nested in type.NestedTypes.ToArray()) Weave(nested);

        ConstructorChains.Split(type);
        Dictionary<string, int> overloads = new();
        foreach (MethodDefinition method in type.Methods.Where(Selection.Takes).ToArray())
        {
            // Three methods named Hit get 0, 1 and 2.
            int overload = overloads.GetValueOrDefault(method.Name);
            overloads[method.Name] = overload + 1;
            slots.Write(method, overload);
            proxies.Write(method);
        }
    }
}
