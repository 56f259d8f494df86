/*
 * Checks the loading of XML scripts: the two forms of a tree, refused input, number properties,
 * and the encrypted container. Load writes the bytes to a temporary file and runs the loader on
 * it, returning the script even after a failure so that its error can be read. Show folds a tree
 * into one string for comparison. Encrypt builds a container for the loader, while the last test
 * calls the decoder directly.
 */
using System.Buffers.Binary;
using System.Text;
using datatools;
using Ostra.Common;

namespace Framework.Tests;

public sealed class ResScriptTests : IDisposable
{
    readonly TempFolder folder = new();

    public void Dispose() => folder.Dispose();

    (bool Loaded, IResScript2 Script) Load(byte[] bytes)
    {
        File.WriteAllBytes(folder["s.xml"], bytes);
        IResScript2 script = CBaseToolsExporter.CreateBaseToolsLib().CreateResScript(0);
        return (script.LoadResScript(folder["s.xml"], null), script);
    }

    /// <summary>Names, ids and properties of a tree on one line.</summary>
    static string Show(IResObject2 node) =>
        $"{node.GetObjectName()}#{node.GetID()}({node.GetPropertyString("p", "")})" +
        string.Concat(Enumerable.Range(0, node.GetSubObjectCount()).Select(i => $"[{Show(node.GetSubObjectByIndex(i)!)}]"));

    /// <summary>
    /// Plain ids count up from 0 in document order, so the first b is 1 although it carries 9. The
    /// magic value is compared with its case, so RS100 still means plain. In the tagged form the
    /// outer element is a wrapper, and the tree starts at its first child.
    /// </summary>
    [Theory]
    // Plain: the tags are the names, comments don't matter, reserved keys are no properties.
    [InlineData("<a p='1'><b _r_nid_='9' p='2'/><!-- --><b><c/></b></a>", "a#0(1)[b#1(2)][b#2()[c#3()]]")]
    [InlineData("<a magic='RS100'/>", "a#0()")]
    // Tagged: ids and names are attributes, and a comment ends a list of children.
    [InlineData("<x magic='rs100' maxobjid='9'><n _r_nid_='0' _r_nname_='root'><n _r_nid_='7' _r_nname_='b' p='2'/><!-- --><n/></n></x>",
        "root#0()[b#7(2)]")]
    public void Both_forms_of_a_script_load(string xml, string tree)
    {
        (bool loaded, IResScript2 script) = Load(Encoding.UTF8.GetBytes(xml));
        Assert.True(loaded, script.GetLastError());
        Assert.Equal(tree, Show(script.GetResObjectRoot()));
    }

    /// <summary>
    /// Without maxobjid the highest id allowed is 0, so an id of 1 is refused.
    /// </summary>
    [Theory]
    [InlineData("<x magic='rs100'><!-- --><n _r_nid_='0'/></x>", "RootElement 结点为null")]
    [InlineData("<x magic='rs100'><n _r_nid_='1'/></x>", "注册结点时ID产生异常,  ObjID: 1     MaxObjID:0 ")]
    [InlineData("<x magic='rs100' maxobjid='5'><n _r_nid_='0'><n _r_nid_='0'/></n></x>", "注册结点时发现重复的ObjID: 0")]
    [InlineData("<!DOCTYPE a [<!ENTITY e SYSTEM 'file:///etc/passwd'>]><a p='1'>&e;</a>", "DTD")]
    [InlineData("<a>", "a")]
    public void A_broken_script_is_refused(string xml, string reason)
    {
        (bool loaded, IResScript2 script) = Load(Encoding.UTF8.GetBytes(xml));
        Assert.False(loaded);
        Assert.Contains(reason, script.GetLastError());
    }

    [Theory]
    [InlineData("<a>", "</a>")]
    [InlineData("<a magic='rs100' maxobjid='99999' _r_nid_='1'>", "</a>")]
    public void A_script_nested_beyond_reason_is_refused(string open, string close)
    {
        // Unlimited recursion could overflow the stack at this depth, which .NET code cannot catch
        // and which would end the whole test run. The tagged case also repeats its ids, yet the
        // depth is what has to be reported.
        string xml = string.Concat(Enumerable.Repeat(open, 200_000)) + string.Concat(Enumerable.Repeat(close, 200_000));
        (bool loaded, IResScript2 script) = Load(Encoding.UTF8.GetBytes(xml));
        Assert.False(loaded);
        Assert.Contains("嵌套过深", script.GetLastError());
    }

    [Fact]
    public void Numbers_are_whole_or_an_error()
    {
        IResObject2 root = Load("<a x=' 42 ' y='4x'/>"u8.ToArray()).Script.GetResObjectRoot();
        // Spaces around a number are accepted. The default stands in only for a missing property,
        // not for one that cannot be parsed.
        Assert.Equal((42, 7), (root.GetPropertyInt("x", 0), root.GetPropertyInt("none", 7)));
        Assert.Throws<FormatException>(() => root.GetPropertyInt("y", 0));
    }

    [Fact]
    public void Scripts_may_be_in_gbk_and_encrypted()
    {
        byte[] text = CodePagesEncodingProvider.Instance.GetEncoding("gbk")!.GetBytes("<?xml version='1.0' encoding='gbk'?><a p='武器'/>");
        (bool loaded, IResScript2 script) = Load(Encrypt(text));
        Assert.True(loaded, script.GetLastError());
        Assert.Equal("武器", script.GetResObjectRoot().GetPropertyString("p", ""));
    }

    static byte[] Encrypt(byte[] text)
    {
        TResScriptEncryptHead head = new() { dwDecryptDataLen = (uint)text.Length };
        // The body is padded to whole words, 5 bytes to 8 for example, while the head keeps the
        // true length of the text.
        byte[] file = new byte[TResScriptEncryptHead.GetSizeof() + (text.Length + 3) / 4 * 4];
        head.Serialize(false, file);
        text.CopyTo(file, TResScriptEncryptHead.GetSizeof());
        // Each word is XORed with the encrypted word before it, and the first with the key, so the
        // words have to be handled from the front.
        uint previous = BuildSettings.ScriptContainerKey;
        for (Span<byte> word = file.AsSpan(TResScriptEncryptHead.GetSizeof()); word.Length > 0; word = word[4..])
            BinaryPrimitives.WriteUInt32LittleEndian(word, previous ^= BinaryPrimitives.ReadUInt32LittleEndian(word));
        return file;
    }

    /// <summary>
    /// Behind a head of 29 bytes, a length of 59 leaves 30, which is no multiple of four, and 33
    /// leaves 4, too few for a text of 5.
    /// </summary>
    [Theory]
    [InlineData(28, 1, 28, "")] // too short for a head: not encrypted
    [InlineData(37, 2, 8, "")] // of another version: not encrypted
    [InlineData(59, 1, 8, "数据解码异常.   bit align fail.")]
    [InlineData(29, 1, 0, "数据解码异常.   data length fail.")]
    [InlineData(33, 1, 5, "数据解码异常.   data length fail.")]
    public void Containers_are_told_from_other_files_and_checked(int length, uint version, uint textLength, string reason)
    {
        byte[] file = new byte[length];
        new TResScriptEncryptHead { dwVer = version, dwDecryptDataLen = textLength }.Serialize(false, file);
        CResScriptFileEncrypt container = new();
        Assert.Equal(reason == "", container.Decrypt(out bool encrypted, out byte[]? text, file));
        // A file that is no container counts as a success with encrypted false and no text, so the
        // return value alone doesn't say that anything was decoded.
        Assert.Equal((reason, reason != "", (byte[]?)null), (container.strLastError, encrypted, text));
    }
}
