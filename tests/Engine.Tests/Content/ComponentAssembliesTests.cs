using System.Reflection;
using System.Reflection.Emit;
using ContentBuilder;

namespace Engine.Tests.Content;

public sealed class ComponentAssembliesTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("assemblies").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    /// <summary>With a class that has a field of each type, or the types' names alone, as a program names its parts.</summary>
    Type Write(string name, Type[] fields, params string[] parts)
    {
        PersistedAssemblyBuilder assembly = new(new(name), typeof(object).Assembly);
        foreach (string part in parts)
            assembly.SetCustomAttribute(new(typeof(AssemblyMetadataAttribute).GetConstructors()[0], [part, "part"]));
        TypeBuilder made = assembly.DefineDynamicModule(name).DefineType(name, TypeAttributes.Public);
        for (int i = 0; i < fields.Length; i++) made.DefineField($"f{i}", fields[i], FieldAttributes.Public);
        made.CreateType();
        assembly.Save(Path.Combine(folder, name + ".dll"));
        return made;
    }

    /// <summary>A published program has all of .NET beside it, where everything refers to nearly everything.</summary>
    [Fact]
    public async Task Each_assembly_is_looked_at_once_and_those_that_use_the_engine_are_found()
    {
        List<Type> libraries = [];
        for (int i = 0; i < 40; i++) libraries.Add(Write($"Library{i}", [.. libraries]));
        Type framework = Write("Framework", [libraries[^1], typeof(Component)]);
        Type rules = Write("Rules", [libraries[^1]]);
        Write("Game", [framework, rules]);
        Write("Tool", [framework]); // of which the program knows nothing
        Write("Program", [.. libraries, rules], "Game", "Rules", "Absent");

        ComponentAssemblies found = await Task.Run(() => new ComponentAssemblies(Path.Combine(folder, "Program.dll")))
            .WaitAsync(TimeSpan.FromSeconds(30));
        Assert.Equal(["Framework", "Game", "Program"], found.Names);
    }
}
