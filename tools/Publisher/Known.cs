using System.Reflection;

namespace Publisher;

/// <summary>What the build told this tool; see the project file.</summary>
static class Known
{
    public static string Value(string name) =>
        typeof(Known).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().Single(a => a.Key == name).Value!;
}
