/*
 * Moves the body of each constructor that its own class calls, if Selection takes it, into a
 * private method, and points those calls at that method. Split groups the calls by the constructor
 * they reach; MoveBody moves one body and leaves a constructor that only passes its arguments on.
 * Instructions are moved, not copied, and Split relies on that when it changes the calls
 * afterwards.
 */
using Mono.Cecil;
using Mono.Cecil.Cil;

namespace Weaving;

/// <summary>
/// A constructor that others of its class begin with (<c>: this(...)</c>) hands its body to a method that all of them call. The slot's test
/// stays behind, so that a replacement runs once, on the finished object.
/// </summary>
static class ConstructorChains
{
    public static void Split(TypeDefinition type)
    {
        if (type.IsValueType) return; // there such a call may also mean another value
        // The array is complete before the loop adds methods to the type, which would otherwise
        // break the enumeration. If C() calls C(int) and that calls C(int, int), the second call
        // may have moved to another body by its turn, but it is still the same Instruction object.
        foreach (IGrouping<MethodDefinition, Instruction> calls in type.Methods
            .Where(method => method.IsConstructor && !method.IsStatic && method.HasBody)
            .SelectMany(method => method.Body.Instructions)
            .Where(instruction => instruction.OpCode == OpCodes.Call && Target(instruction)?.DeclaringType == type)
            .GroupBy(call => Target(call)!).ToArray())
        {
            if (!Selection.Takes(calls.Key)) continue;
            MethodReference body = MoveBody(calls.Key);
            // The operand is all that changes: the stack already holds this and the arguments, and
            // both targets return void.
            foreach (Instruction call in calls) call.Operand = body;
        }
    }

    /// <summary>
    /// Resolving leads from a reference on a generic instance to the definition, so that calls
    /// group by one key.
    /// </summary>
    static MethodDefinition? Target(Instruction call) =>
        call.Operand is MethodReference { Name: ".ctor" } constructor ? constructor.Resolve() : null;

    static MethodReference MoveBody(MethodDefinition constructor)
    {
        TypeDefinition type = constructor.DeclaringType;
        MethodBody from = constructor.Body;
        // Several methods may bear this name and differ by their parameters. The leading '<' also
        // makes Selection.Takes refuse them.
        MethodDefinition method = new("<New>", MethodAttributes.Private | MethodAttributes.HideBySig, constructor.ReturnType);
        foreach (ParameterDefinition each in constructor.Parameters)
            method.Parameters.Add(new(each.Name, ParameterAttributes.None, each.ParameterType));

        method.Body.InitLocals = from.InitLocals;
        // The same variable objects move in their old order, so instructions that name a local by
        // object or by index still mean the same one.
        VariableDefinition[] variables = [.. from.Variables];
        from.Variables.Clear();
        foreach (VariableDefinition variable in variables) method.Body.Variables.Add(variable);
        foreach (Instruction instruction in from.Instructions)
        {
            // Parameters belong to their method, so operands switch to the counterpart at the same
            // index. Branch targets are instruction objects and need no change.
            if (instruction.Operand is ParameterDefinition parameter) instruction.Operand = method.Parameters[parameter.Index];
            method.Body.Instructions.Add(instruction);
        }
        foreach (ExceptionHandler handler in from.ExceptionHandlers) method.Body.ExceptionHandlers.Add(handler);
        MethodDebugInformation lines = constructor.DebugInformation;
        foreach (SequencePoint line in lines.SequencePoints) method.DebugInformation.SequencePoints.Add(line);
        (method.DebugInformation.Scope, lines.Scope) = (lines.Scope, null);
        lines.SequencePoints.Clear();
        type.Methods.Add(method);

        MethodReference called = method;
        // Within a generic class the call must name the method on the class closed over its own
        // type parameters, not on the bare definition.
        if (type.HasGenericParameters)
        {
            called = new(method.Name, method.ReturnType, SlotWriter.SelfOf(type)) { HasThis = true };
            foreach (ParameterDefinition each in method.Parameters) called.Parameters.Add(new(each.ParameterType));
        }
        constructor.Body = new(constructor);
        ILProcessor il = constructor.Body.GetILProcessor();
        il.Emit(OpCodes.Ldarg_0);
        foreach (ParameterDefinition parameter in constructor.Parameters) il.Append(SlotWriter.LoadArgument(parameter));
        il.Emit(OpCodes.Call, called);
        il.Emit(OpCodes.Ret);
        return called;
    }
}
