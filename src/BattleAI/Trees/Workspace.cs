using System.Text;
using BattleInterface;

namespace BattleTrees;

/// <summary>The trees of a battle, its clocks and its agents.</summary>
/// <param name="files">Gives the tree files.</param>
public class Workspace(Vocabulary words, IFileManager files)
{
    /// <summary>The one that new agents belong to.</summary>
    public static Workspace? Current;

    const string TreeFile = ".tree";

    readonly Dictionary<string, Tree> trees = [];
    readonly List<Agent> agents = [];

    /// <summary>The folder of the tree files.</summary>
    public string FilePath = "";
    /// <summary>The file in that folder that holds most trees. Any other tree lies in a file of its own, NAME.tree.</summary>
    public string MetaFile = "";
    public uint FrameCounter;
    /// <summary>By which trees wait.</summary>
    public long IntTime;

    bool metaRead;

    public Tree? Find(string name)
    {
        if (!metaRead)
        {
            metaRead = true;
            Read(Path.ChangeExtension(MetaFile, null), Path.GetExtension(MetaFile));
        }
        if (!trees.ContainsKey(name) && files.FileExist($"{FilePath}/{name}", TreeFile)) Read(name, TreeFile);
        return trees.GetValueOrDefault(name);
    }

    /// <summary>Logs all that is wrong with a file; trees without a mistake can be used.</summary>
    void Read(string name, string extension)
    {
        string path = $"{FilePath}/{name}";
        if (files.FileOpen(path, extension) is not { } bytes)
        {
            Log.Error($"There is no file {path}{extension} with behaviour trees.");
            return;
        }
        TreeReader reader = new(words, Encoding.UTF8.GetString(bytes));
        files.FileClose(path, extension, bytes);
        foreach (Tree tree in reader.Trees) trees[tree.Name] = tree;
        foreach (TreeMistake mistake in reader.Mistakes) Log.Error($"{path}{extension}{mistake}");
    }

    internal void Add(Agent agent) => agents.Add(agent);
    internal void Remove(Agent agent) => agents.Remove(agent);

    /// <summary>A tick of each agent's tree, for hosts that don't tick them one by one.</summary>
    public void UpdateAgents()
    {
        for (int i = 0; i < agents.Count; i++) agents[i].Tick();
    }

    public void CleanUp()
    {
        agents.Clear();
        trees.Clear();
        metaRead = false;
        if (Current == this) Current = null;
    }
}
