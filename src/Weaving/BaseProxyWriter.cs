/*
 * Gives the class of an overriding method a private method that calls the nearest inherited body
 * without virtual dispatch. Write handles one method and adds nothing when Inherited finds no body
 * to call. Inherited climbs the base types while Close carries their type arguments along, so that
 * Matches can compare signatures in the terms of the class at hand.
 */
using Mono.Cecil;
using Mono.Cecil.Cil;

namespace Weaving;

/// <summary>
/// For each override of a method that has a body, a private method <c>__Base_{name}</c> that runs the inherited body:
/// a replacement reaches it from outside the class, where no language has a word for it.
/// </summary>
sealed class BaseProxyWriter(ModuleDefinition module)
{
    public void Write(MethodDefinition method)
    {
        // Virtual without a new slot means an override; a method that opens its own slot has no
        // inherited body.
        if (!method.IsVirtual || method.IsNewSlot || Inherited(method) is not { } inherited) return;

        TypeDefinition type = method.DeclaringType;
        MethodDefinition proxy = new("__Base_" + method.Name, MethodAttributes.Private | MethodAttributes.HideBySig, method.ReturnType);
        foreach (ParameterDefinition parameter in method.Parameters)
            proxy.Parameters.Add(new(parameter.Name, parameter.Attributes, parameter.ParameterType));

        ILProcessor il = proxy.Body.GetILProcessor();
        il.Emit(OpCodes.Ldarg_0);
        // In a struct, argument 0 is a pointer to the value, but the inherited body belongs to a
        // reference type such as ValueType and expects an object. So the value is copied and
        // boxed, and the body works on that copy.
        if (type.IsValueType)
        {
            il.Emit(OpCodes.Ldobj, SlotWriter.SelfOf(type));
            il.Emit(OpCodes.Box, SlotWriter.SelfOf(type));
        }
        type.Methods.Add(proxy);
        foreach (ParameterDefinition parameter in proxy.Parameters) il.Append(SlotWriter.LoadArgument(parameter));
        // A plain call, since callvirt would dispatch back to the override.
        il.Emit(OpCodes.Call, inherited);
        il.Emit(OpCodes.Ret);
    }

    /// <summary>The nearest inherited body, named through the base type as this class closes it; null if that is abstract.</summary>
    MethodReference? Inherited(MethodDefinition method)
    {
        // With C : B<int> and B<T> : A<T[]>, the first ancestor is B<int>; its base A<T[]> is
        // closed over int, so the next is A<int[]>. Close passes on the null above System.Object,
        // which ends the loop.
        for (TypeReference ancestor = method.DeclaringType.BaseType; ancestor != null;
            ancestor = Close(ancestor.Resolve().BaseType, ancestor))
        {
            MethodDefinition? found =
                ancestor.Resolve().Methods.FirstOrDefault(candidate => candidate.IsVirtual && Matches(candidate, ancestor, method));
            if (found is null) continue;
            // The nearest match decides, even if a body exists further up, because an abstract
            // method can't be called directly.
            if (found.IsAbstract) return null;

            MethodReference open = module.ImportReference(found);
            // Only the declaring type is closed. Return and parameter types stay in the open form,
            // as metadata wants it: M(T) of B<int> is named with T, not with int.
            MethodReference inherited = new(open.Name, open.ReturnType, module.ImportReference(ancestor, method.DeclaringType))
                { HasThis = true };
            foreach (ParameterDefinition parameter in open.Parameters) inherited.Parameters.Add(new(parameter.ParameterType));
            return inherited;
        }
        return null;
    }

    static bool Matches(MethodDefinition candidate, TypeReference ancestor, MethodDefinition method)
    {
        if (candidate.Name != method.Name || candidate.Parameters.Count != method.Parameters.Count
            || candidate.HasGenericParameters != method.HasGenericParameters) return false;
        // M(T) of B<T>, seen from B<int>, closes to M(System.Int32) and so matches an override
        // M(int).
        for (int i = 0; i < method.Parameters.Count; i++)
            if (Close(candidate.Parameters[i].ParameterType, ancestor).FullName != method.Parameters[i].ParameterType.FullName)
                return false;
        return true;
    }

    /// <summary>Puts the type arguments of <paramref name="context"/> in place of its type parameters.</summary>
    static TypeReference Close(TypeReference? type, TypeReference context)
    {
        if (type is null || context is not GenericInstanceType closed || !type.ContainsGenericParameter) return type!;
        switch (type)
        {
            // Only parameters of the type are replaced; those of a generic method reach the
            // default arm and stay as they are.
            case GenericParameter { Type: GenericParameterType.Type } parameter: return closed.GenericArguments[parameter.Position];
            case ByReferenceType reference: return new ByReferenceType(Close(reference.ElementType, context));
            case ArrayType array: return new ArrayType(Close(array.ElementType, context), array.Rank);
            // Composite types are built anew, because the one passed in is part of the ancestor's
            // own signature and must not change.
            case GenericInstanceType instance:
                GenericInstanceType result = new(instance.ElementType);
                foreach (TypeReference argument in instance.GenericArguments) result.GenericArguments.Add(Close(argument, context));
                return result;
            case RequiredModifierType modified:
                return new RequiredModifierType(modified.ModifierType, Close(modified.ElementType, context));
            default: return type;
        }
    }
}
