namespace ContentBuilder;

/// <summary>What earlier runs made, so that the next one makes only what changed. Losing it costs time and nothing else.</summary>
sealed class BuildCache
{
    const int Version = 5;

    /// <param name="Stamp">Of the file itself.</param>
    /// <param name="Inputs">The other files looked at while compiling, with their stamps.</param>
    /// <param name="Types">The names of types that the file was compiled with, with the stamps that those types had.</param>
    public sealed record Entry(long Stamp, Compiled Compiled, Dictionary<string, long> Inputs, Dictionary<string, long> Types);

    readonly string folder;
    readonly long tool;

    /// <summary>Stamp of the program whose types the files were compiled with; 0 if no earlier run left anything.</summary>
    public long Program { get; set; }

    /// <summary>Compiled files by content path.</summary>
    public Dictionary<string, Entry> Files { get; } = [];

    /// <param name="Hash">Of what the file was made of.</param>
    /// <param name="Listed">Its entry in the hash list, if it has one.</param>
    public sealed record Output(long Hash, string[] Listed);

    /// <summary>For each program that has content: one for another system has a folder of its own, as has a release.</summary>
    readonly Dictionary<string, Dictionary<string, Output>> outputs = [];

    /// <summary>Written files by their path in the program's folder.</summary>
    public Dictionary<string, Output> Outputs { get; }

    /// <param name="output">The program's folder.</param>
    /// <param name="tool">Stamp of the builder: what another one compiled is worth nothing.</param>
    public BuildCache(string folder, string output, long tool)
    {
        (this.folder, this.tool) = (folder, tool);
        Read();
        output = Path.GetFullPath(output);
        if (!outputs.TryGetValue(output, out Dictionary<string, Output>? written)) outputs[output] = written = [];
        Outputs = written;
    }

    void Read()
    {
        if (!File.Exists(Index)) return;
        try
        {
            using BinaryReader r = new(new MemoryStream(File.ReadAllBytes(Index)));
            if (r.ReadInt32() != Version) return;
            for (int folders = r.ReadInt32(); folders > 0; folders--)
            {
                Dictionary<string, Output> written = outputs[r.ReadString()] = [];
                for (int n = r.ReadInt32(); n > 0; n--) written[r.ReadString()] = new(r.ReadInt64(), ReadTexts(r));
            }
            if (r.ReadInt64() != tool) return;
            Program = r.ReadInt64();
            for (int n = r.ReadInt32(); n > 0; n--)
            {
                string path = r.ReadString();
                Entry entry = new(r.ReadInt64(), new(r.ReadString(), r.ReadBytes(r.ReadInt32()), ReadTexts(r)), [], []);
                ReadStamps(r, entry.Inputs);
                ReadStamps(r, entry.Types);
                Files[path] = entry;
            }
        }
        catch (IOException)
        {
            Files.Clear();
            Program = 0;
        }
    }

    string Index => Path.Combine(folder, "index");

    static string[] ReadTexts(BinaryReader r)
    {
        string[] texts = new string[r.ReadInt32()];
        for (int i = 0; i < texts.Length; i++) texts[i] = r.ReadString();
        return texts;
    }

    static void WriteTexts(BinaryWriter w, string[] texts)
    {
        w.Write(texts.Length);
        foreach (string text in texts) w.Write(text);
    }

    static void ReadStamps(BinaryReader r, Dictionary<string, long> into)
    {
        for (int n = r.ReadInt32(); n > 0; n--) into[r.ReadString()] = r.ReadInt64();
    }

    static void WriteStamps(BinaryWriter w, Dictionary<string, long> stamps)
    {
        w.Write(stamps.Count);
        foreach ((string key, long stamp) in stamps)
        {
            w.Write(key);
            w.Write(stamp);
        }
    }

    public void Save()
    {
        MemoryStream memory = new();
        using (BinaryWriter w = new(memory))
        {
            w.Write(Version);
            KeyValuePair<string, Dictionary<string, Output>>[] there = [.. outputs.Where(static o => Directory.Exists(o.Key))];
            w.Write(there.Length);
            foreach ((string output, Dictionary<string, Output> written) in there)
            {
                w.Write(output);
                w.Write(written.Count);
                foreach ((string path, Output o) in written)
                {
                    w.Write(path);
                    w.Write(o.Hash);
                    WriteTexts(w, o.Listed);
                }
            }
            w.Write(tool);
            w.Write(Program);
            w.Write(Files.Count);
            foreach ((string path, Entry e) in Files)
            {
                w.Write(path);
                w.Write(e.Stamp);
                w.Write(e.Compiled.Kind);
                w.Write(e.Compiled.Data.Length);
                w.Write(e.Compiled.Data);
                WriteTexts(w, e.Compiled.Needs);
                WriteStamps(w, e.Inputs);
                WriteStamps(w, e.Types);
            }
        }
        OutputFile.Write(Index, memory.ToArray());
    }
}
