using Mono.Cecil;
using Mono.Cecil.Cil;
using Mono.Cecil.Rocks;

namespace Weaving;

/// <summary>
/// Writes a method's slot and the test of it: at the head, or at the end of a constructor. The contract between woven
/// code and the bridge stands in <c>Scripting.Replacement.Slot</c>.
/// </summary>
sealed class SlotWriter(ModuleDefinition module)
{
    public const string Prefix = "__Slot";

    public void Write(MethodDefinition method, int overload)
    {
        var name = $"{overload}_{(method.IsConstructor ? "ctor" : method.Name)}";
        var shape = new Shape(method);
        var (type, invoke) = shape.FitsSystemDelegate ? SystemDelegate(shape) : OwnDelegate(shape, name);
        var field = new FieldDefinition(Prefix + name, FieldAttributes.Private | FieldAttributes.Static, type);
        method.DeclaringType.Fields.Add(field);

        var slot = new FieldReference(field.Name, type, SelfOf(method.DeclaringType));
        if (method.IsConstructor) TestAtEnd(method, slot, invoke);
        else TestAtHead(method, slot, invoke);
    }

    /// <summary>The signature that a replacement is called with: receiver first, type parameters of a generic method as objects.</summary>
    sealed class Shape
    {
        public readonly MethodDefinition Method;
        public readonly List<ParameterDefinition> Parameters = [];
        public readonly TypeReference Result;

        public Shape(MethodDefinition method)
        {
            Method = method;
            if (method.HasThis) Parameters.Add(new("self", ParameterAttributes.None, SelfOf(method.DeclaringType)));
            foreach (var parameter in method.Parameters)
                Parameters.Add(new(parameter.Name, parameter.Attributes & (ParameterAttributes.In | ParameterAttributes.Out), Erase(parameter.ParameterType)));
            Result = Erase(method.ReturnType);
        }

        public bool Returns => Result.MetadataType != MetadataType.Void;
        public bool FitsSystemDelegate => Parameters.Count <= 16 && Parameters.All(parameter => !parameter.ParameterType.IsByReference);

        TypeReference Erase(TypeReference type)
        {
            type = type.WithoutModifiers();
            if (type is GenericParameter { Type: GenericParameterType.Method }) return Method.Module.TypeSystem.Object;
            if (Method.HasGenericParameters && type.ContainsGenericParameter)
                throw new WeavingException($"{Method.FullName} can't be replaceable: a replacement gets objects for type parameters, and {type.FullName} is built on one");
            return type;
        }
    }

    (TypeReference, MethodReference) SystemDelegate(Shape shape)
    {
        var arguments = shape.Parameters.Select(parameter => parameter.ParameterType).ToList();
        if (shape.Returns) arguments.Add(shape.Result);
        var name = shape.Returns ? "Func" : "Action";
        if (arguments.Count == 0) name = "Action";
        else name += "`" + arguments.Count;

        var open = new TypeReference("System", name, module, module.TypeSystem.CoreLibrary);
        foreach (var _ in arguments) open.GenericParameters.Add(new GenericParameter(open));
        TypeReference closed = open;
        if (arguments.Count > 0)
        {
            var instance = new GenericInstanceType(open);
            foreach (var argument in arguments) instance.GenericArguments.Add(argument);
            closed = instance;
        }

        var invoke = new MethodReference("Invoke", shape.Returns ? open.GenericParameters[^1] : module.TypeSystem.Void, closed) { HasThis = true };
        for (var i = 0; i < shape.Parameters.Count; i++) invoke.Parameters.Add(new(open.GenericParameters[i]));
        return (closed, invoke);
    }

    (TypeReference, MethodReference) OwnDelegate(Shape shape, string name)
    {
        var core = module.TypeSystem.CoreLibrary;
        var owner = shape.Method.DeclaringType;
        var type = new TypeDefinition("", "__Call" + name, TypeAttributes.NestedPrivate | TypeAttributes.Sealed, new TypeReference("System", "MulticastDelegate", module, core));
        foreach (var parameter in owner.GenericParameters)
        {
            var copy = new GenericParameter(parameter.Name, type) { Attributes = parameter.Attributes };
            foreach (var constraint in parameter.Constraints) copy.Constraints.Add(new(constraint.ConstraintType));
            type.GenericParameters.Add(copy);
        }

        const MethodAttributes attributes = MethodAttributes.Public | MethodAttributes.HideBySig;
        var constructor = new MethodDefinition(".ctor", attributes | MethodAttributes.SpecialName | MethodAttributes.RTSpecialName, module.TypeSystem.Void) { ImplAttributes = MethodImplAttributes.Runtime };
        constructor.Parameters.Add(new(module.TypeSystem.Object));
        constructor.Parameters.Add(new(module.TypeSystem.IntPtr));
        type.Methods.Add(constructor);

        var invoke = new MethodDefinition("Invoke", attributes | MethodAttributes.Virtual | MethodAttributes.NewSlot, shape.Result) { ImplAttributes = MethodImplAttributes.Runtime };
        foreach (var parameter in shape.Parameters) invoke.Parameters.Add(parameter);
        type.Methods.Add(invoke);
        owner.NestedTypes.Add(type);

        var closed = SelfOf(type);
        var call = new MethodReference("Invoke", shape.Result, closed) { HasThis = true };
        foreach (var parameter in shape.Parameters) call.Parameters.Add(new(parameter.ParameterType));
        return (closed, call);
    }

    void TestAtHead(MethodDefinition method, FieldReference slot, MethodReference invoke)
    {
        var body = method.Body.Instructions;
        var own = body[0];
        var head = Test(method, slot, invoke, ResultOf(method));
        for (var i = 0; i < head.Count; i++) body.Insert(i, head[i]);

        // The opening line covers the test, so that a stack trace through a replacement shows the method's source.
        var debug = method.DebugInformation;
        if (debug.SequencePoints.FirstOrDefault() is { Offset: 0 } first && !first.IsHidden)
            debug.SequencePoints[0] = new SequencePoint(head[0], first.Document) { StartLine = first.StartLine, StartColumn = first.StartColumn, EndLine = first.EndLine, EndColumn = first.EndColumn };
        if (debug.Scope != null) debug.Scope.Start = new InstructionOffset(head[0]);
    }

    void TestAtEnd(MethodDefinition method, FieldReference slot, MethodReference invoke)
    {
        method.Body.SimplifyMacros();   // the returns become jumps, and short ones may not reach
        var body = method.Body.Instructions;
        var returns = body.Where(instruction => instruction.OpCode == OpCodes.Ret).ToList();
        var test = Test(method, slot, invoke, []);
        test.Add(Instruction.Create(OpCodes.Ret));

        // Instructions are changed in place: jumps and source lines hang on them.
        if (returns.Count > 0 && returns[^1] == body[^1])
        {
            (body[^1].OpCode, body[^1].Operand) = (test[0].OpCode, test[0].Operand);
            test[0] = body[^1];
            returns.RemoveAt(returns.Count - 1);
            foreach (var instruction in test.Skip(1)) body.Add(instruction);
        }
        else if (returns.Count > 0)
            foreach (var instruction in test) body.Add(instruction);
        foreach (var instruction in returns) (instruction.OpCode, instruction.Operand) = (OpCodes.Br, test[0]);
        method.Body.OptimizeMacros();
    }

    /// <summary>Calls what the slot holds and returns, or goes on behind the test. One read: another thread may clear the slot.</summary>
    static List<Instruction> Test(MethodDefinition method, FieldReference slot, MethodReference invoke, Instruction[] result)
    {
        var empty = Instruction.Create(OpCodes.Pop);
        return
        [
            Instruction.Create(OpCodes.Ldsfld, slot),
            Instruction.Create(OpCodes.Dup),
            Instruction.Create(OpCodes.Brfalse, empty),
            .. Arguments(method),
            Instruction.Create(OpCodes.Callvirt, invoke),
            .. result,
            Instruction.Create(OpCodes.Ret),
            empty,
        ];
    }

    static IEnumerable<Instruction> Arguments(MethodDefinition method)
    {
        if (method.HasThis)
        {
            yield return Instruction.Create(OpCodes.Ldarg_0);
            if (method.DeclaringType.IsValueType) yield return Instruction.Create(OpCodes.Ldobj, SelfOf(method.DeclaringType));
        }
        foreach (var parameter in method.Parameters)
        {
            yield return LoadArgument(parameter);
            if (parameter.ParameterType is GenericParameter { Type: GenericParameterType.Method } type) yield return Instruction.Create(OpCodes.Box, type);
        }
    }

    public static Instruction LoadArgument(ParameterDefinition parameter) => parameter.Sequence switch
    {
        0 => Instruction.Create(OpCodes.Ldarg_0),
        1 => Instruction.Create(OpCodes.Ldarg_1),
        2 => Instruction.Create(OpCodes.Ldarg_2),
        3 => Instruction.Create(OpCodes.Ldarg_3),
        < 256 => Instruction.Create(OpCodes.Ldarg_S, parameter),
        _ => Instruction.Create(OpCodes.Ldarg, parameter),
    };

    /// <summary>The replacement of a generic method returns an object: the bridge's helper makes it what the caller expects.</summary>
    Instruction[] ResultOf(MethodDefinition method)
    {
        if (method.ReturnType is not GenericParameter { Type: GenericParameterType.Method } result) return [];
        var helper = new MethodReference("Result", module.TypeSystem.Void, new TypeReference("Scripting.Replacement", "Slot", module, Selection.HelperScope(method))) { HasThis = false };
        helper.GenericParameters.Add(new GenericParameter(helper));
        helper.ReturnType = helper.GenericParameters[0];
        helper.Parameters.Add(new(module.TypeSystem.Object));
        var closed = new GenericInstanceMethod(helper);
        closed.GenericArguments.Add(result);
        return [Instruction.Create(OpCodes.Call, closed)];
    }

    /// <summary>A type as its own code names it: a generic one closed over its own parameters.</summary>
    public static TypeReference SelfOf(TypeDefinition type)
    {
        if (!type.HasGenericParameters) return type;
        var self = new GenericInstanceType(type);
        foreach (var parameter in type.GenericParameters) self.GenericArguments.Add(parameter);
        return self;
    }
}
