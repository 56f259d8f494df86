/*
 * Checks how a hashCheck list is parsed, filtered, queried, changed and written, in its JSON and
 * its binary form. The cases build a list from text or by hand, then compare Names, the getters or
 * ToJson with fixed results. The choice of variant also depends on static state, Preferences and
 * Config.HookResKey, so that theory resets both before it parses.
 */
using Engine;
using Ostra.Base;

namespace Framework.Tests;

public class HashCheckTests
{
    /// <summary>
    /// An entry holds, in this order, version, hash, size, checksum and drumal crc; later parts may
    /// be missing.
    /// </summary>
    const string Marked = """
        {"isDirty":false,
         "list":{"base":["1","0a","10","11","12"],"vip":["2","0b","x"],"both":["3"],"free":["4"]},
         "key2mark":{"allmarks":["common"],"gold":["common","extra"]},
         "mark2list":{"common":["both","base"],"extra":["vip","both"],"nobody":["free"]},"acc":null}
        """;

    /// <summary>
    /// In the first row allmarks chooses common. The mark extra is known through gold but not
    /// chosen, so vip and both go, although both is also in common. The file free stays, because no
    /// key names its mark nobody.
    /// </summary>
    [Theory]
    [InlineData("", "", "", "base free")] // a file of a chosen and an unchosen mark goes
    [InlineData("gold", "", "", "base both free vip")]
    [InlineData("extra", "", "", "free vip")] // a key without marks is one
    [InlineData("extra", "common", "", "base both free vip")]
    [InlineData("", "", "gold", "base both free vip")]
    public void Keys_choose_the_variant_of_the_content(string key, string channelKey, string preferred, string left)
    {
        Preferences.Open(null);
        if (preferred != "") Preferences.SetInt("mgame_" + preferred, 1);
        Config.HookResKey = "";
        hashCheck list = hashCheck.Parse(Marked, key, channelKey)!;
        Assert.Equal(left, string.Join(' ', list.Names().Order()));
        Assert.Equal(preferred, Config.HookResKey);
        Preferences.Open(null);
    }

    [Fact]
    public void Entries_answer_with_defaults_where_parts_are_missing()
    {
        hashCheck list = hashCheck.Parse(Marked, "gold", "")!;
        Assert.Equal(("1", "0a", 10, 11L, 12L),
            (list.GetVer("base"), list["base"], list.GetSize("base"), list.GetCheckSum("base"), list.GetDrumalCrc("base")));
        // The size "x" is no number and reads as 0, just like the parts that are missing.
        Assert.Equal(("2", "0b", 0, 0L, 0L),
            (list.GetVer("vip"), list["vip"], list.GetSize("vip"), list.GetCheckSum("vip"), list.GetDrumalCrc("vip")));
        Assert.Equal(("current", "", 0), (list.GetVer("none"), list["none"], list.GetSize("")));
        Assert.True(list.CheckSame("both", ["3"]));
        Assert.False(list.CheckSame("both", ["3", "0"]));

        Assert.False(list.Update("new", null));
        Assert.False(list.isDirty);
        // Removing an unknown name still succeeds and marks the list as changed, whereas the
        // refused null entry above leaves it unmarked.
        Assert.True(list.Remove("none"));
        Assert.True(list.isDirty);
    }

    [Fact]
    public void Lists_are_written_as_they_are_read()
    {
        hashCheck list = new() { list = new() { ["a"] = ["1", "ff"] }, acc = ["x"] };
        Assert.Equal("""{"isDirty":false,"list":{"a":["1","ff"]},"key2mark":null,"mark2list":null,"acc":["x"]}""", list.ToJson());
        Assert.Equal(list.ToJson(), hashCheck.Parse(list.ToJson().Replace("isDirty", "ISDIRTY"), "", "")!.ToJson());
        Assert.Null(hashCheck.Parse("", "", ""));
        Assert.Null(hashCheck.Parse("{\"list\":{\"a\":[\"1\"", "", ""));
        Assert.Null(hashCheck.Parse("[]", "", ""));
    }

    [Fact]
    public void Names_that_lead_out_of_the_folder_are_refused()
    {
        // Two dots are refused only as a whole path segment, so ui/a..b stays while a/../../x
        // goes.
        hashCheck list = hashCheck.Parse(
            """{"list":{"ui/a..b":["1"],"../x":["1"],"/etc/x":["1"],"a/../../x":["1"],"c:x":["1"],"..\\x":["1"],"":["1"]}}""", "", "")!;
        Assert.Equal(["ui/a..b"], list.Names());
    }

    [Fact]
    public void The_binary_form_carries_the_same_list()
    {
        hashCheck list = hashCheck.Parse(Marked, "gold", "")!;
        list.isDirty = true;
        list.list!["null"] = null;
        list.mark2list!.Clear();
        byte[] bytes = list.ToBytes();
        // The list starts at offset 2 and the given length covers three surplus zeros, so Parse
        // has to find the end by itself.
        byte[] padded = [7, 7, .. bytes, 0, 0, 0];
        Assert.Equal(list.ToJson(), hashCheck.Parse(padded, 2, bytes.Length + 3)!.ToJson());

        Assert.Null(hashCheck.Parse((byte[]?)null, 0, 0));
        Assert.Null(hashCheck.Parse(bytes, 0, bytes.Length / 2));
        Assert.Null(hashCheck.Parse(bytes, bytes.Length, 10));
    }

    [Fact]
    public async System.Threading.Tasks.Task Readers_and_writers_share_a_list()
    {
        hashCheck list = new() { list = [] };
        System.Threading.Tasks.Task writing = System.Threading.Tasks.Task.Run(() =>
        {
            for (int i = 0; i < 20_000; i++) list.Update("name" + i, ["1", "", i.ToString()]);
        });
        while (!writing.IsCompleted)
        {
            // While the writer runs, the entry is either absent, giving 0, or complete, giving
            // 100. Names walks through the list at the same time, which must not throw.
            Assert.InRange(list.GetSize("name100"), 0, 100);
            list.Names();
        }
        await writing;
        Assert.Equal(20_000, list.Names().Length);
    }
}
