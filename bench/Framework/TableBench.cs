/*
 * Writes a generated table twice, as a CSV sheet and as Lua source with the same records, then
 * times how long each takes to become a Lua table. Run imports the sheet into a temporary folder,
 * where Compare opens the result as a data set. The folder is deleted even when a step fails.
 */
using System.Text;
using ContentBuilder;
using ContentBuilder.Tables;
using datatools;
using Ostra.Script;
using Scripting;

namespace Framework.Bench;

/// <summary>Copying a table of 100,000 records with ten fields into Lua, beside a Lua source file that builds the same table.</summary>
static class TableBench
{
    static readonly string[] names = ["id", "name", "price", "level", "attack", "defence", "speed", "weight", "drop", "text"];
    static readonly string[] types = ["int32", "string", "int32", "uint8", "int16", "int16", "float", "float", "uint32", "string"];

    public static void Run()
    {
        string folder = Directory.CreateTempSubdirectory("ostra-tables-").FullName;
        try
        {
            // The doubled braces yield literal ones, so the sheet starts with the lines {file}0,
            // {name}id,name,price... and {type}int32,string,int32...
            StringBuilder sheet = new($"{{file}}0\n{{name}}{string.Join(',', names)}\n{{type}}{string.Join(',', types)}\n");
            StringBuilder source = new("return {\n");
            for (int i = 1; i <= 100_000; i++)
            {
                // Cells stand in the order of names and types, and the remainders keep them within
                // their types: i % 100 fits uint8, i % 30000 fits int16.
                string[] cells = [$"{i}", $"name {i}", $"{i * 7}", $"{i % 100}", $"{i % 30000}", $"{i % 20000}", $"{i % 50}.5",
                    $"{i % 9}.25", $"{i * 3}", $"text {i % 1000}"];
                sheet.AppendJoin(',', cells).Append('\n');
                // A cell that starts with a letter becomes a quoted Lua string, another a bare
                // number: name="name 7", but price=49.
                source.Append('{').AppendJoin(',',
                    names.Zip(cells, (name, cell) => char.IsLetter(cell[0]) ? $"{name}=\"{cell}\"" : $"{name}={cell}")).Append("},\n");
            }
            File.WriteAllText(Path.Combine(folder, "Big.csv"), sheet.ToString());
            foreach ((string name, byte[] bytes) in SheetImporter.Import("Scheme", new Sources(folder).All,
                new())) File.WriteAllBytes(Path.Combine(folder, name), bytes);
            Compare(folder, Encoding.UTF8.GetBytes(source.Append('}').ToString()));
        }
        finally
        {
            Directory.Delete(folder, true);
        }
    }

    static void Compare(string folder, byte[] source)
    {
        datatools.DataCenterLite.IDataCenterLite center = CBaseToolsExporter.CreateBaseToolsLib().CreateDataCenter();
        // Opened once, outside both timings, so that exported covers a new Lua state and the
        // export alone.
        if (!center.OpenDataSet(Path.Combine(folder, "Scheme.dsr"), folder, null)) throw new(center.GetLastError());

        double built = Measure.Best(5, () =>
        {
            using Lua lua = new();
            lua.Run(source, "source");
        });
        double exported = Measure.Best(5, () =>
        {
            using Lua lua = new();
            lua.SetFunction("export", stack =>
            {
                if (!center.ExportDataToLua(new GameSchemeMgr.LuaInstance(stack), -1, 0)) throw new(center.GetLastError());
                return 0;
            });
            lua.Run("export({})", "export");
        });
        Measure.Print("config table, 100,000 x 10", $"{exported * 1000:F0} ms",
            $"at most {built * 1000:F0} ms, what Lua needs to build it from source");
    }
}
