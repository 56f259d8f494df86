/*
 * Checks the way from CSV sheets through binary chunks to Lua tables, and the errors on that way.
 * Import turns the sheets in a temporary folder into a data set and its chunks, held in memory by
 * Files. Open reads the data set from there, and Export fills the Lua global t, which Ask then
 * queries. Some tests skip the importer and put a handmade definition and chunk into Files, to
 * reach states that they need byte by byte. The folder, the Lua state and Files are shared by the
 * helpers within one test.
 */
using System.Buffers.Binary;
using System.Text;
using ContentBuilder;
using ContentBuilder.Tables;
using datatools;
using datatools.DataCenterLite;
using Ostra.Script;
using Scripting;

namespace Framework.Tests;

/// <summary>From the sheets that an author writes to the tables that a script sees, and what is said when a file is broken.</summary>
public sealed class ExportTests : IDisposable
{
    readonly TempFolder folder = new();
    readonly Lua lua = new();
    readonly Files files = new();

    public void Dispose()
    {
        folder.Dispose();
        lua.Dispose();
    }

    /// <summary>
    /// Import fills this dictionary and the data center reads from it, so chunks never reach the
    /// disk. A missing name gives null, and GetLastError adds nothing, which matches the empty
    /// reason expected in the "gone" case.
    /// </summary>
    sealed class Files : Dictionary<string, byte[]>, IExternalFileSystem
    {
        public byte[]? ReadAllBytes(string strFilePath) => this.GetValueOrDefault(strFilePath);
        public bool IsFileExist(string strFilePath) => ContainsKey(strFilePath);
        public string GetLastError() => "";
    }

    /// <summary>Two tables that differ in byte order and encoding.</summary>
    IDataCenterLite Sample()
    {
        folder.Write("Item.csv", """
            {file}0
            {name}id,name,drops,power,big,rate
            {type}int32,string,int32[],int16[3],int64,float
            {index}name,id
            7,剑,4;-5,3;0;1,9007199254740993,1.5
            3,"Bow, ""long"" one",,8,-1,
            """);
        folder.Write("Place.csv", """
            {file}1,big,gbk
            {name}id,name,tags,unsigned
            {type}uint8,string,string[2],uint32
            200,北京,古;都,4294967295
            """);
        Import();
        return Open("Scheme.dsr");
    }

    /// <summary>
    /// Returns the problem lines instead of asserting on them. Sample ignores them and relies on
    /// Open to fail when the data set is missing.
    /// </summary>
    string[] Import()
    {
        Problems problems = new();
        foreach ((string name, byte[] bytes) in SheetImporter.Import("Scheme", new Sources(folder.Path).All, problems)) files[name] = bytes;
        return [.. problems.Lines()];
    }

    IDataCenterLite Open(string dataSet)
    {
        IDataCenterLite center = CBaseToolsExporter.CreateBaseToolsLib().CreateDataCenter();
        Assert.True(center.OpenDataSet(dataSet, "", files), center.GetLastError());
        return center;
    }

    /// <summary>Exports into the Lua global <c>t</c>.</summary>
    bool Export(IDataCenterLite center, int file, string target = "{}")
    {
        bool done = false;
        lua.SetFunction("export", stack =>
        {
            // The script passes its table as the only argument, so index -1, the top of the stack,
            // is the target. The export has to leave the stack as high as it found it.
            int top = stack.Top;
            done = center.ExportDataToLua(new GameSchemeMgr.LuaInstance(stack), -1, file);
            Assert.Equal(top, stack.Top);
            return 0;
        });
        // Lua reads this as two statements, the assignment and then the call, so target has to be
        // a complete table expression.
        lua.Run($"t = {target} export(t)", "test");
        return done;
    }

    string Ask(string expression) => (string)lua.Run($"return tostring({expression})", "test")[0]!;

    [Fact]
    public void Sheets_become_lua_tables()
    {
        Assert.True(Export(Sample(), -1));

        // The first key is the file id, the second is 1 for the indexes or 2 for the records.
        // Files and indexes count from 0, records and index entries from 1.
        Assert.Equal("2 2 1", Ask("#t[0][2] .. ' ' .. #t[0][1][1] .. ' ' .. #t[1][2]"));
        Assert.Equal("hero7 剑 1.5", Ask("'hero' .. t[0][2][1].id .. ' ' .. t[0][2][1].name .. ' ' .. t[0][2][1].rate"));
        Assert.Equal("2 4 -5 nil",
            Ask(
            "(function(d) return d.count .. ' ' .. d.data[0] .. ' ' .. d.data[1] .. ' ' .. tostring(d.data[2]) end)(t[0][2][1].drops)"));
        Assert.Equal("0 nil", Ask("t[0][2][2].drops.count .. ' ' .. tostring(next(t[0][2][2].drops.data))"));
        Assert.Equal("3 0 1 nil",
            Ask("(function(p) return p[0] .. ' ' .. p[1] .. ' ' .. p[2] .. ' ' .. tostring(p[3]) end)(t[0][2][1].power)"));
        // 2^53 + 1 is the first positive whole number that a double cannot hold, so a detour
        // through floating point would show here.
        Assert.Equal("9007199254740993 -1", Ask("t[0][2][1].big .. ' ' .. t[0][2][2].big"));
        Assert.Equal("200 北京 古都 4294967295",
            Ask("(function(r) return r.id .. ' ' .. r.name .. ' ' .. r.tags[0] .. r.tags[1] .. ' ' .. r.unsigned end)(t[1][2][1])"));
        // 4 for id, 4 each for the offsets of name and drops, 3 * 2 for power, 8 for big and 4 for
        // rate make 30 bytes.
        Assert.Equal("30", Ask("t[0].iRecordLen"));
        // Each index leads from its sorted keys to the records.
        Assert.Equal("Bow, \"long\" one 2 剑 1 3 7",
            Ask(
            "(function(n, i) return n[1].key .. ' ' .. n[1].record .. ' ' .. n[2].key .. ' ' .. n[2].record .. ' ' .. i[1].key .. ' ' .. i[2].key end)(t[0][1][0], t[0][1][1])"));
    }

    [Fact]
    public void A_second_export_reuses_the_tables_that_are_there()
    {
        IDataCenterLite center = Sample();
        // The file has two records, so slots 1 and 2 are overwritten, while slot 3 and the key
        // mine lie outside what the export writes and stay.
        Assert.True(Export(center, 0, "{[0] = {{}, {1, 2, 'kept'}, mine = true}}"));
        Assert.Equal("Bow, \"long\" one kept true", Ask("t[0][2][2].name .. ' ' .. t[0][2][3] .. ' ' .. tostring(t[0].mine)"));

        Assert.False(Export(center, 0, "{[0] = 5}"));
        Assert.Equal("创建文件时校验失败, 栈顶对象类型不是table", center.GetLastError());
        Assert.False(Export(center, 2));
        Assert.Equal("指定的数据文件不存在, id = 2", center.GetLastError());
    }

    [Theory]
    [InlineData("magic", "加载数据块头结构发生异常", "文件识别标记错误")]
    [InlineData("short head", "加载数据块头结构发生异常", "已达数据流尾")]
    [InlineData("record count", "加载索引头结构发生异常", "已达数据流尾")]
    [InlineData("index length", "加载索引头结构发生异常", "已达数据流尾")]
    [InlineData("array count", "加载记录数据发生异常", "已达数据流尾")]
    [InlineData("string offset", "加载记录数据发生异常", "字符串读取错误, 流数据中未发现结束符")]
    [InlineData("string end", "加载记录数据发生异常", "字符串读取错误, 流数据中未发现结束符")]
    [InlineData("encoding", "加载记录数据发生异常", "字符编码转换错误")]
    [InlineData("gone", "读取文件时发生异常", "")]
    public void A_broken_chunk_is_reported_with_stage_file_and_reason(string damage, string stage, string reason)
    {
        folder.Write("T.csv", """
            {file}0
            {name}text,numbers
            {type}string,int32[]
            {index}text
            甲,1;2
            """);
        Import();
        IDataCenterLite center = Open("Scheme.dsr");

        // Head 0-51, index head 51-63, its entry 63-71, the record's two offsets 71-79, then the text 79-83 and the array 83-95.
        byte[] chunk = files["Scheme.T.bin"];
        // The offsets used below hold only for this length, so a changed format stops here. Most
        // cases edit the array that Files hands out, and they do so after Open, because the chunk
        // is read during the export.
        Assert.Equal(95, chunk.Length);
        void Put(int at, uint value) => BinaryPrimitives.WriteUInt32LittleEndian(chunk.AsSpan(at), value);
        switch (damage)
        {
            case "magic": Array.Reverse(chunk, 0, 4); break;
            // One byte less than the 51 that the head takes.
            case "short head": files["Scheme.T.bin"] = chunk[..50]; break;
            case "record count": Put(14, 0x8000_0000); break;
            case "index length": Put(55, uint.MaxValue); break;
            case "array count": Put(83, int.MaxValue); break;
            case "string offset": Put(71, 0xFFFF_FFF0); break;
            // Text offsets count from 79, so 15 leads to 94, the last byte. It is the high byte of
            // the number 2, a 0 that would end an empty string, so it is set to 1 to leave no
            // terminator.
            case "string end": Put(71, 15); chunk[94] = 1; break;
            // The x breaks the three-byte character at 79-82. The index key uses the same text, so
            // it is moved to 79 + 3 = 82, the terminator, which leaves the record as the only
            // reader of the broken bytes.
            case "encoding": chunk[80] = (byte)'x'; Put(63, 3); break;
            case "gone": files.Remove("Scheme.T.bin"); break;
        }
        Assert.False(Export(center, 0));
        Assert.Equal($"{stage}.  File:Scheme.T.bin     Reason:{reason}", center.GetLastError());
    }

    /// <summary>Records may share an array, but a small file must not fill the memory by that.</summary>
    [Fact]
    public void Shared_data_is_exported_until_it_outgrows_every_honest_table()
    {
        files["d"] = """
            <D><FileInfo><F BIN_FILE_NAME='a' STRCUT_NAME='S' STR_ENCODING='1'/></FileInfo>
            <StructDefine><S><F NAME='x' FIELD_TYPE='TInt32Array'/></S></StructDefine></D>
            """u8.ToArray();
        Assert.True(Exports(records: 100, elements: 10));
        Assert.False(Exports(records: 20_000, elements: 20_000));

        // Each record is one 4-byte offset left at 0, so they all point to the single array behind
        // the records. 100 * 10 gives 1,000 elements and passes; 20,000 * 20,000 would give 400
        // million from a file of 160,055 bytes.
        bool Exports(int records, int elements)
        {
            byte[] chunk = new byte[51 + records * 4 + 4 + elements * 4];
            // The record length starts at byte 10 and the record count at byte 14. Neither is a
            // multiple of four, so both are shifted by 16 bits and the count is split over two
            // words.
            uint[] head = [0xFFEEDDBB, 0, 4 << 16, (uint)records << 16, (uint)records >> 16];
            for (int i = 0; i < head.Length; i++) BinaryPrimitives.WriteUInt32LittleEndian(chunk.AsSpan(i * 4), head[i]);
            chunk.AsSpan(18, 33).Fill(0xFF); // the digest that nobody reads
            BinaryPrimitives.WriteInt32LittleEndian(chunk.AsSpan(51 + records * 4), elements);
            files["a"] = chunk;
            return Export(Open("d"), 0);
        }
    }

    [Theory]
    [InlineData("Name='x' FIELD_TYPE='int32'", "S 结构中, 第0个字段的名称为空", null)]
    [InlineData("NAME='x' FIELD_TYPE='S'", "S.x 数据类型异常,  Type:S  ", null)]
    [InlineData("NAME='x' FIELD_TYPE='data'", null, "__SelectMethod 类型发生未预期情况. 发现非基础类型的动态数组 pFieldType=byte []")]
    [InlineData("NAME='x' FIELD_TYPE='Pair' FIELD_COUNT='2'", null, "__SelectMethod 类型发生未预期情况. 发现非基础类型的静态数组 pFieldType=Pair")]
    [InlineData("NAME='x' FIELD_TYPE='Pair'", null, "__SelectMethod 类型发生未预期情况. 预期的动态数组类型不带data字段.  pFieldType=Pair")]
    [InlineData("NAME='x' FIELD_TYPE='TInt8Array'", null, "加载记录数据发生异常.  File:a     Reason:动态不支持字符串类型")]
    public void A_field_that_has_no_reader_is_refused(string field, string? onOpening, string? onExport)
    {
        files["d"] = Encoding.UTF8.GetBytes($"""
            <!-- made by hand --><D><FileInfo><F BIN_FILE_NAME='a' STRCUT_NAME='S'/></FileInfo>
            <StructDefine><Pair><F NAME='a' FIELD_TYPE='int8'/></Pair><S><F {field}/></S></StructDefine></D>
            """);
        // One record of four bytes.
        files["a"] = [0xBB, 0xDD, 0xEE, 0xFF, 0, 0, 0, 0, 0, 0, 4, 0, 0, 0, 1, 0, 0, 0, .. new byte[33], 0, 0, 0, 0];

        IDataCenterLite center = CBaseToolsExporter.CreateBaseToolsLib().CreateDataCenter();
        // Where onOpening is null, opening has to succeed and the export has to fail. Otherwise no
        // export is tried, and the last error is the one from opening.
        Assert.Equal(onOpening == null, center.OpenDataSet("d", "", files));
        if (onExport != null) Assert.False(Export(center, 0));
        Assert.Equal(onOpening ?? onExport, center.GetLastError());
    }

    [Theory]
    [InlineData("{file}0\n{name}a,b\n{type}int32\n", 3, "2 names in {name}, but 1 types in {type}")]
    [InlineData("{file}0\n{name}a\n{type}int\n", 3, "int of column a is no type")]
    [InlineData("{file}0\n{name}a\n{type}int8\n\n300\n", 5, "'300' in column a is no int8")]
    [InlineData("{file}0\n{name}a\n{type}int8\n3,4\n", 4, "2 cells, but the table has 1 columns")]
    [InlineData("{file}0\n{name}a\n{type}string\n\"x\"y\n", 4, "a cell that begins with a quote ends with one")]
    [InlineData("{file}0,gbk\n{name}a\n{type}string\n😀\n", 4, "'😀' in column a is no string that the encoding can hold")]
    [InlineData("{file}1\n{name}a\n{type}int8\n", 0, "the file ids of a data set run from 0")]
    public void A_wrong_sheet_is_reported_with_its_line(string sheet, int line, string message)
    {
        folder.Write("T.csv", sheet);
        Assert.StartsWith($"T.csv{(line > 0 ? $"({line},1)" : "")}: error: {message}", Assert.Single(Import()));
        Assert.Empty(files);
    }
}
