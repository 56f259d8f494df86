/*
 * Builds a diagnostic report as text and saves it as GB2312 bytes. MemoryReport drives it: the
 * objects of two containers come first, then their counts by type, then the event handlers. All
 * sections append to one shared buffer, so the order of the calls is the order in the file.
 */
using System.Text;

namespace Morvane;

public class SceneObjectDetail(Type type)
{
    public readonly Type type = type;
    public readonly string desc = "Type:" + type.Name;
}

/// <summary>Writes down what a scene keeps alive: its objects, and who hears which event.</summary>
class MemoryDetector(IReadOnlyList<SceneObject> preContainer, UpdateContainer updateContainer, EventLoop loop) : IMemoryDetector
{
    /// <summary>
    /// .NET does not offer GB2312 by default; asking the provider directly spares registering it
    /// for the whole process.
    /// </summary>
    static readonly Encoding chinese = CodePagesEncodingProvider.Instance.GetEncoding("gb2312")!;

    readonly StringBuilder text = new();

    public void MemoryReport(string path)
    {
        // The buffer outlives a report, so without this a second one would repeat the first.
        text.Clear();
        Objects("PreContainer", preContainer.Select((o, i) => (i, o)), out Dictionary<string, int> waiting);
        List<(int, SceneObject)> updated = [];
        // The number shown is the object's own update index, while the list above shows the
        // position in the container.
        foreach (SceneObject o in updateContainer) updated.Add((o.m_innerUpdateIndex, o));
        Objects("UpdateContainer", updated, out Dictionary<string, int> updating);
        Counts("PreContainer", waiting);
        Counts("UpdateContainer", updating);
        Events();
        WholeFile.Write(path, chinese.GetBytes(text.ToString()));
    }

    void Objects(string name, IEnumerable<(int, SceneObject)> objects, out Dictionary<string, int> counts)
    {
        counts = [];
        WriteLine(name + ":");
        foreach ((int i, SceneObject o) in objects)
        {
            SceneObjectDetail detail = new(o.GetType());
            WriteLine($"[{i}]:{detail.desc}");
            // Counts go by short name, so classes of one name in two namespaces are added
            // together. Types A, B, A give A 2 and B 1.
            counts[detail.type.Name] = counts.GetValueOrDefault(detail.type.Name) + 1;
        }
        WriteLine("");
    }

    void Counts(string name, Dictionary<string, int> counts)
    {
        WriteLine(name + "统计信息：");
        foreach ((string type, int count) in counts) WriteLine($"Type:{type} Count:{count}");
        WriteLine("");
    }

    void Events()
    {
        WriteLine("EventLoop：");
        foreach ((Type type, Action<BaseEvent> handlers) in loop.Handlers)
        {
            WriteLine("EventType : " + type.FullName);
            int i = 0;
            // A handler that is a static method has no target, so its type is left blank.
            foreach (Action<BaseEvent> handler in Delegate.EnumerateInvocationList(handlers))
                WriteLine($"[{i++}] Type:{handler.Target?.GetType().FullName} Method:{handler.Method.Name}");
            WriteLine("");
        }
        WriteLine("EventLoop统计信息：");
        foreach ((Type type, Action<BaseEvent> handlers) in loop.Handlers)
            WriteLine($"EventType:{type.FullName} Count:{handlers.GetInvocationList().Length}");
        WriteLine("");
    }

    void WriteLine(string line) => text.Append(line).Append("\r\n");
}
