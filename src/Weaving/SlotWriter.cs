/*
 * Gives a method a private static delegate field, the slot, and weaves in IL that calls the
 * delegate if the slot holds one. Write works out the replacement's signature in Shape, takes a
 * System delegate or declares a nested one, adds the field, and then inserts the test: ahead of an
 * ordinary body, or where a constructor would return. Test builds the instructions for both places
 * with Arguments, ResultOf and Helper. What Arguments pushes has to match Shape's parameters one
 * for one, so a change to either needs the same change in the other.
 */
using Mono.Cecil;
using Mono.Cecil.Cil;
using Mono.Cecil.Rocks;

namespace Weaving;

/// <summary>
/// Writes a method's slot and the test of it: at the head, or at the end of a constructor. The contract between woven
/// code and the bridge stands in <c>Scripting.Replacement.Slot</c>.
/// </summary>
sealed class SlotWriter(ModuleDefinition module, AssemblyNameReference bridge)
{
    /// <summary>
    /// Weaver.AlreadyWoven takes a field whose name starts with this as proof of weaving, so no
    /// field in the source may begin with it.
    /// </summary>
    public const string Prefix = "__Slot";

    /// <summary>
    /// The method needs a body with at least one instruction, and overload must differ between
    /// methods of one name in a type, or two slots would share a name.
    /// </summary>
    public void Write(MethodDefinition method, int overload)
    {
        // The second overload of Hit gives 1_Hit, hence the field __Slot1_Hit and, where one is
        // needed, the delegate type __Call1_Hit.
        string name = $"{overload}_{(method.IsConstructor ? "ctor" : method.Name)}";
        // Shape throws on a signature it can't express. It does so before anything is added to the
        // type, so a refused method leaves no half-made slot.
        Shape shape = new(method);
        (TypeReference type, MethodReference invoke) = shape.FitsSystemDelegate ? SystemDelegate(shape) : OwnDelegate(shape, name);
        FieldDefinition field = new(Prefix + name, FieldAttributes.Private | FieldAttributes.Static, type);
        method.DeclaringType.Fields.Add(field);

        // Inside a generic Box<T> the field must be named on Box<T>, not on the open definition,
        // which running code can't load from.
        FieldReference slot = new(field.Name, type, SelfOf(method.DeclaringType));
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
            // The receiver of a struct is passed by value, although IL has its address: Arguments
            // loads the value behind it, so a replacement gets a copy.
            if (method.HasThis) Parameters.Add(new("self", ParameterAttributes.None, SelfOf(method.DeclaringType)));
            // Only the direction flags are kept. Optional or HasDefault would promise a constant
            // that the new parameter doesn't carry.
            foreach (ParameterDefinition parameter in method.Parameters)
                Parameters.Add(new(parameter.Name, parameter.Attributes & (ParameterAttributes.In | ParameterAttributes.Out),
                    Erase(parameter.ParameterType)));
            Result = Erase(method.ReturnType);
        }

        public bool Returns => Result.MetadataType != MetadataType.Void;
        /// <summary>
        /// Func and Action end at 16 parameters, and a by-reference type can't be a type argument.
        /// The receiver counts: an instance method with 16 parameters has 17 here and gets its own
        /// delegate.
        /// </summary>
        public bool FitsSystemDelegate => Parameters.Count <= 16 && Parameters.All(parameter => !parameter.ParameterType.IsByReference);

        /// <summary>
        /// In Pick&lt;T&gt;, a plain T becomes object, while List&lt;T&gt; or T[] throws. A generic
        /// method may not use its declaring type's parameters in its signature either, as
        /// ContainsGenericParameter is true for those too; in other methods they stay as they are.
        /// </summary>
        TypeReference Erase(TypeReference type)
        {
            type = type.WithoutModifiers();
            if (type is GenericParameter { Type: GenericParameterType.Method }) return Method.Module.TypeSystem.Object;
            if (Method.HasGenericParameters && type.ContainsGenericParameter)
                throw new WeavingException(
                    $"{Method.FullName} can't be replaceable: a replacement gets objects for type parameters, and {type.FullName} is built on one");
            return type;
        }
    }

    (TypeReference, MethodReference) SystemDelegate(Shape shape)
    {
        // The result goes last, as Func wants it: int Hit(string) of class Slime becomes
        // Func<Slime, string, int>, which metadata calls Func`3.
        List<TypeReference> arguments = shape.Parameters.Select(parameter => parameter.ParameterType).ToList();
        if (shape.Returns) arguments.Add(shape.Result);
        string name = shape.Returns ? "Func" : "Action";
        // No arguments means a static void method without parameters. Its delegate is the plain
        // Action, without arity suffix or generic instance.
        if (arguments.Count == 0) name = "Action";
        else name += "`" + arguments.Count;

        // The reference is made by hand and not imported by reflection, so it points to the
        // module's own core library and not to the one that the weaver runs on.
        TypeReference open = new("System", name, module, module.TypeSystem.CoreLibrary);
        foreach (TypeReference _ in arguments) open.GenericParameters.Add(new GenericParameter(open));
        TypeReference closed = open;
        if (arguments.Count > 0)
        {
            GenericInstanceType instance = new(open);
            foreach (TypeReference argument in arguments) instance.GenericArguments.Add(argument);
            closed = instance;
        }

        // A member of a generic instance is referenced with the signature of its definition:
        // Invoke on Func<Slime, int> takes the first type parameter and returns the second. With
        // Slime and int in their place the runtime wouldn't find the method.
        MethodReference invoke = new("Invoke", shape.Returns ? open.GenericParameters[^1] : module.TypeSystem.Void, closed)
            { HasThis = true };
        for (int i = 0; i < shape.Parameters.Count; i++) invoke.Parameters.Add(new(open.GenericParameters[i]));
        return (closed, invoke);
    }

    (TypeReference, MethodReference) OwnDelegate(Shape shape, string name)
    {
        IMetadataScope core = module.TypeSystem.CoreLibrary;
        // The delegate type is nested in the method's own type, so its signature may name private
        // types which that type can see.
        TypeDefinition owner = shape.Method.DeclaringType;
        TypeDefinition type = new("", "__Call" + name, TypeAttributes.NestedPrivate | TypeAttributes.Sealed,
            new TypeReference("System", "MulticastDelegate", module, core));
        // A nested type has no share in its owner's type parameters and must declare copies, in
        // the same order: metadata names a type parameter by position, so the owner's first one in
        // the signature reads as the first copy. Constraints come along because a type in the
        // signature may demand them.
        foreach (GenericParameter parameter in owner.GenericParameters)
        {
            GenericParameter copy = new(parameter.Name, type) { Attributes = parameter.Attributes };
            foreach (GenericParameterConstraint constraint in parameter.Constraints) copy.Constraints.Add(new(constraint.ConstraintType));
            type.GenericParameters.Add(copy);
        }

        const MethodAttributes attributes = MethodAttributes.Public | MethodAttributes.HideBySig;
        // The runtime supplies the bodies of a delegate's constructor and Invoke, so neither gets
        // one here.
        MethodDefinition constructor = new(".ctor", attributes | MethodAttributes.SpecialName | MethodAttributes.RTSpecialName,
            module.TypeSystem.Void) { ImplAttributes = MethodImplAttributes.Runtime };
        constructor.Parameters.Add(new(module.TypeSystem.Object));
        constructor.Parameters.Add(new(module.TypeSystem.IntPtr));
        type.Methods.Add(constructor);

        MethodDefinition invoke = new("Invoke", attributes | MethodAttributes.Virtual | MethodAttributes.NewSlot, shape.Result)
            { ImplAttributes = MethodImplAttributes.Runtime };
        // A Cecil parameter belongs to one method. Shape's parameters go to this definition, and
        // the reference below makes its own.
        foreach (ParameterDefinition parameter in shape.Parameters) invoke.Parameters.Add(parameter);
        type.Methods.Add(invoke);
        owner.NestedTypes.Add(type);

        TypeReference closed = SelfOf(type);
        MethodReference call = new("Invoke", shape.Result, closed) { HasThis = true };
        foreach (ParameterDefinition parameter in shape.Parameters) call.Parameters.Add(new(parameter.ParameterType));
        return (closed, call);
    }

    /// <summary>
    /// Jumps and exception handlers hold instruction objects, so a loop back to the old first
    /// instruction doesn't repeat the test, and a try block that began there doesn't cover it.
    /// Short jumps in the body keep their distances, since all new code lies before them.
    /// </summary>
    void TestAtHead(MethodDefinition method, FieldReference slot, MethodReference invoke)
    {
        Mono.Collections.Generic.Collection<Instruction> body = method.Body.Instructions;
        Instruction own = body[0];
        List<Instruction> head = Test(method, slot, invoke, ResultOf(method));
        for (int i = 0; i < head.Count; i++) body.Insert(i, head[i]);

        // The opening line covers the test, so that a stack trace through a replacement shows the method's source.
        MethodDebugInformation debug = method.DebugInformation;
        // A first sequence point that is hidden or lies further on stays where it is.
        if (debug.SequencePoints.FirstOrDefault() is { Offset: 0 } first && !first.IsHidden)
            debug.SequencePoints[0] = new SequencePoint(head[0], first.Document)
                { StartLine = first.StartLine, StartColumn = first.StartColumn, EndLine = first.EndLine, EndColumn = first.EndColumn };
        // The outermost scope must start with the new first instruction, or the test would lie
        // outside it.
        if (debug.Scope != null) debug.Scope.Start = new InstructionOffset(head[0]);
    }

    /// <summary>
    /// The constructor's body runs to its end first, and the replacement after it, so what the
    /// replacement gets is an object that this body has already set up.
    /// </summary>
    void TestAtEnd(MethodDefinition method, FieldReference slot, MethodReference invoke)
    {
        method.Body.SimplifyMacros(); // the returns become jumps, and short ones may not reach
        Mono.Collections.Generic.Collection<Instruction> body = method.Body.Instructions;
        List<Instruction> returns = body.Where(instruction => instruction.OpCode == OpCodes.Ret).ToList();
        List<Instruction> test = Test(method, slot, invoke, []);
        // Test ends with the pop for an empty slot. No code of the method follows here, so the
        // return must.
        test.Add(Instruction.Create(OpCodes.Ret));

        // Instructions are changed in place: jumps and source lines hang on them.
        if (returns.Count > 0 && returns[^1] == body[^1])
        {
            (body[^1].OpCode, body[^1].Operand) = (test[0].OpCode, test[0].Operand);
            // The old final return is now the test's first instruction: the code before it falls
            // into the test, and jumps that led to it still arrive.
            test[0] = body[^1];
            // It has to leave the list, or the loop below would make it a jump to itself.
            returns.RemoveAt(returns.Count - 1);
            foreach (Instruction instruction in test.Skip(1)) body.Add(instruction);
        }
        else if (returns.Count > 0)
            foreach (Instruction instruction in test) body.Add(instruction);
        // If the body ends in a throw, the appended test is reached by these jumps only. Without
        // any return, as in a constructor that just throws, the test is left out.
        foreach (Instruction instruction in returns) (instruction.OpCode, instruction.Operand) = (OpCodes.Br, test[0]);
        method.Body.OptimizeMacros();
    }

    /// <summary>Calls what the slot holds and returns, or goes on behind the test. One read: another thread may clear the slot.</summary>
    List<Instruction> Test(MethodDefinition method, FieldReference slot, MethodReference invoke, Instruction[] result)
    {
        // Both jumps arrive with one null on the stack, left by the dup, and this pop removes it
        // before the method's own code goes on.
        Instruction empty = Instruction.Create(OpCodes.Pop);
        TypeDefinition type = method.DeclaringType;
        // Where a derived object may be the receiver, the helper For gets the delegate and the
        // receiver, and a null from it leads to the method's own code. Static methods,
        // constructors, structs and sealed types go without that call.
        bool inherited = method.HasThis && !method.IsConstructor && !type.IsValueType && !type.IsSealed;
        Instruction[] pick = !inherited ? [] :
        [
            Instruction.Create(OpCodes.Ldarg_0),
            Instruction.Create(OpCodes.Call, Helper("For", slot.FieldType, parameter => [parameter, module.TypeSystem.Object])),
            Instruction.Create(OpCodes.Dup),
            Instruction.Create(OpCodes.Brfalse, empty),
        ];
        // For int Hit(int by) of a sealed class: ldsfld, dup, brfalse, ldarg.0, ldarg.1, callvirt,
        // ret, pop. The copy that dup leaves is the delegate Invoke is called on.
        return
        [
            Instruction.Create(OpCodes.Ldsfld, slot),
            Instruction.Create(OpCodes.Dup),
            Instruction.Create(OpCodes.Brfalse, empty),
            .. pick,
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
        foreach (ParameterDefinition parameter in method.Parameters)
        {
            yield return LoadArgument(parameter);
            // Shape made this parameter an object, so the value must be boxed to fit.
            if (parameter.ParameterType is GenericParameter { Type: GenericParameterType.Method } type)
                yield return Instruction.Create(OpCodes.Box, type);
        }
    }

    /// <summary>
    /// Sequence counts the receiver and Index doesn't: the first parameter of an instance method
    /// has 1 and gives ldarg.1. The short form has one byte for the number, hence the limit of 256.
    /// </summary>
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
        return [Instruction.Create(OpCodes.Call, Helper("Result", result, _ => [module.TypeSystem.Object]))];
    }

    /// <summary>One of the bridge's own methods for woven code: generic, and what it returns is of the type parameter.</summary>
    GenericInstanceMethod Helper(string name, TypeReference type, Func<GenericParameter, TypeReference[]> parameters)
    {
        // The reference is looked up by name first, so the module gets at most one from here, and
        // none as long as no helper is needed.
        if (module.AssemblyReferences.FirstOrDefault(each => each.Name == bridge.Name) is not { } scope)
            module.AssemblyReferences.Add(scope = new(bridge.Name, bridge.Version) { PublicKeyToken = bridge.PublicKeyToken });
        // Void only holds the place: the true return type is the helper's own type parameter,
        // which can't exist before the helper.
        MethodReference helper = new(name, module.TypeSystem.Void, new("Scripting.Replacement", "Slot", module, scope)) { HasThis = false };
        helper.GenericParameters.Add(new GenericParameter(helper));
        helper.ReturnType = helper.GenericParameters[0];
        foreach (TypeReference parameter in parameters(helper.GenericParameters[0])) helper.Parameters.Add(new(parameter));
        GenericInstanceMethod closed = new(helper);
        closed.GenericArguments.Add(type);
        return closed;
    }

    /// <summary>A type as its own code names it: a generic one closed over its own parameters.</summary>
    public static TypeReference SelfOf(TypeDefinition type)
    {
        if (!type.HasGenericParameters) return type;
        GenericInstanceType self = new(type);
        foreach (GenericParameter parameter in type.GenericParameters) self.GenericArguments.Add(parameter);
        return self;
    }
}
