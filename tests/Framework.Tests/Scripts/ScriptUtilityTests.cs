/*
 * Calls the text, number, file and archive helpers of Utility with small inputs and compares exact
 * results, also for wrong input, where some throw and others answer null, false or something
 * empty. Encryption and archives are checked from the other side by outside programs, which the
 * ToolFact attributes name. Tests that touch files work in a TempFolder of their own. Confine and
 * the zip code page are settings for the whole process, so the tests that change them put them
 * back in a finally block. Extract unpacks through Utility, and AssertSame compares two folders.
 */
using System.Text;
using ICSharpCode.SharpZipLib.Zip;
using Ostra.Common;

namespace Framework.Tests;

using Utility = Ostra.Script.Utility; // here, because there is also a namespace of that name

public class ScriptUtilityTests
{
    /// <summary>
    /// Parts are compared from the left as numbers, so 10 is above 9. If all shared parts are
    /// equal, the version with more parts is higher, even if the extra one is 0. An empty part
    /// raises nothing.
    /// </summary>
    [Theory]
    [InlineData("1.2.10", "1.2.9", true)]
    [InlineData("1.2", "1.2.0", false)]
    [InlineData("1.2.0", "1.2", true)]
    [InlineData("2..1", "2.1", false)]
    [InlineData("3", "3", false)]
    [InlineData("1.9", "1.10", false)]
    public void Versions_are_compared_as_numbers(string left, string right, bool higher) =>
        Assert.Equal(higher, Utility.VersionIsHigher(left, right));

    [Fact]
    public void Texts_are_measured_and_cut_as_scripts_expect()
    {
        // The limit counts UTF-8 bytes: é takes two, so 4 bytes hold two of them. The emoji takes
        // four and needs a limit of 5 after the "a".
        Assert.Equal("éé", Utility.LimitString(4, "ééé"));
        Assert.Equal("a", Utility.LimitString(4, "a😀b")); // never half a character
        Assert.Equal("a😀", Utility.LimitString(5, "a😀b"));
        Assert.ThrowsAny<Exception>(() => Utility.LimitString(-1, ""));
        // 2 + 3 + 2 bytes.
        Assert.Equal(7, Utility.GetStringByteLen("é中é"));

        // Positions count from 1, as in Lua. A piece that would run past the end gives null and is
        // not shortened.
        Assert.Equal("de", Utility.GetSubString("abcde", 4, 2));
        Assert.Null(Utility.GetSubString("abcde", 5, 2));
        Assert.Equal("a", Utility.GetCharInString("abc", 1));
        Assert.Null(Utility.GetCharInString("abc", 4));
        // Position 0 throws, while a position past the end gives null.
        Assert.ThrowsAny<Exception>(() => Utility.GetCharInString("abc", 0));
        // A carriage return and line feed are two characters here, although Unicode's rules for
        // text segments keep them together.
        Assert.Equal(["a", "中", "\r", "\n"], Utility.GetCharArray("a中\r\n"));
        const string mixed = "中😀👨‍👩‍👧e\u0301b"; // five characters to a reader
        Assert.Equal(["中", "😀", "👨‍👩‍👧", "e\u0301", "b"], Utility.GetCharArray(mixed));
        Assert.Equal("👨‍👩‍👧", Utility.GetCharInString(mixed, 3));
        Assert.Equal("😀👨‍👩‍👧e\u0301", Utility.GetSubString(mixed, 2, 3));
        // Position 6 is just behind the last of the five characters: a length of 0 is allowed
        // there and gives an empty text.
        Assert.Equal(("", null), (Utility.GetSubString(mixed, 6, 0), Utility.GetSubString(mixed, 5, 2)));
        // The emoji is left out by skipping its two UTF-16 halves. 3 bytes and 18 make 21, one too
        // many, so the family goes as a whole.
        Assert.Equal("中", Utility.LimitString(20, mixed[..1] + mixed[3..])); // the family has 18 bytes

        Assert.Equal(97u, Utility.BKDRHash("a"));
        // The hash so far is multiplied by 131 before the next character is added: 97 * 131 + 98 =
        // 12805.
        Assert.Equal((97 * 131 + 98) % 32749u, Utility.BKDRHash("ab"));
        Assert.Equal("A9993E364706816ABA3E25717850C26C9CD0D89D", Utility.SHA1("abc"));
        Assert.Matches("^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$", Utility.NewGUID());
        Utility.SetSeed(1);
        // These are the first numbers of the Windows C runtime's rand for seed 1, so a seed fixes
        // the whole sequence.
        Assert.Equal([41d, 18467d, 6334d], new[] { Utility.GenerateNum(), Utility.GenerateNum(), Utility.GenerateNum() });
    }

    [Theory]
    [InlineData(5, "0 2")]
    [InlineData(-1, "0 1 2 3 4 5 6 7 8 9 10 11 12 13 14 15 16 17 18 19 20 21 22 23 24 25 26 27 28 29 30")]
    [InlineData(1L << 40, "31")]
    public void Numbers_are_taken_apart_into_bits(long number, string set)
    {
        Scripting.LuaTable bits = Utility.IntToBiteArray(number);
        // The table is read from index 0, the lowest bit: 5 is 101 in binary and sets 0 and 2.
        // Index 31 does not follow the binary form: it is clear for -1 and set for 1 << 40.
        Assert.Equal(set, string.Join(' ', Enumerable.Range(0, 32).Where(i => bits.Get<int>(i) == 1)));
    }

    [ToolFact("openssl")]
    public void Short_texts_are_encrypted_so_that_openssl_reads_them()
    {
        // 16 characters make the 16 bytes that AES in CBC mode needs as its first block.
        const string vector = "0123456789abcdef";
        string encrypted = Utility.Encryptor("你好, player", vector);
        Assert.Equal("你好, player", Utility.Decryptor(encrypted, vector));
        // The key is the text of the hash, turned into UTF-8 bytes, so openssl is given the hex
        // form of those bytes.
        string key = AlgorithmUtils.HashUtf8MD5(BuildSettings.TextPassphrase);
        byte[] plain = Tool.Run("openssl", Encoding.ASCII.GetBytes(encrypted), "enc", "-aes-256-cbc", "-d", "-base64", "-A",
            "-K", Convert.ToHexString(Encoding.UTF8.GetBytes(key)), "-iv", Convert.ToHexString(Encoding.UTF8.GetBytes(vector)));
        Assert.Equal("你好, player", Encoding.UTF8.GetString(plain));
    }

    [Fact]
    public void Battle_records_come_in_two_layouts()
    {
        byte[] battle = Encoding.UTF8.GetBytes(string.Concat(Enumerable.Repeat("round and round; ", 500)));
        byte[] file = Utility.CompressBattle(battle);
        // The file begins with six letters and four bytes of length. The packed data starts at
        // byte 10, and DecompressBattle2 wants it without this head.
        Assert.Equal("BATREC"u8, file.AsSpan(0, 6));
        Assert.Equal(battle.Length, BitConverter.ToInt32(file, 6));
        Assert.True(file.Length < battle.Length / 10);
        Assert.Equal(battle, Utility.DecompressBattle2(file[10..]));

        // The other layout: two bytes that do not matter here, the length with its highest byte
        // first, then the same packed data from byte 6. DecompressBattle is given that 6 and finds
        // the length in the four bytes before it.
        byte[] Message(uint length) => [9, 9, .. BitConverter.GetBytes(length).Reverse(), .. file[10..]];
        Assert.Equal(battle, Utility.DecompressBattle(Message((uint)battle.Length), 6));
        Assert.Equal((uint)battle.Length, Utility.ReadUint(Message((uint)battle.Length), 2));

        using LogCapture log = new();
        // A stated length that is too large does no harm, but one that is too small gives an empty
        // result, as do data cut short and a message without room for a length.
        Assert.Equal(battle, Utility.DecompressBattle(Message((uint)battle.Length + 5), 6));
        Assert.Empty(Utility.DecompressBattle(Message((uint)battle.Length - 5), 6));
        Assert.Empty(Utility.DecompressBattle(Message(10)[..8], 6));
        Assert.Empty(Utility.DecompressBattle([1, 2, 3], 3));
        Assert.Empty(Utility.DecompressBattle2([1, 2, 3]));
        // One more than 2 to the 24th: the message comes back as the same array, still packed, and
        // the log tells why.
        byte[] tooLong = Message(16777217);
        Assert.Same(tooLong, Utility.DecompressBattle(tooLong, 6));
        Assert.Contains(log.Lines, line => line.Text.StartsWith("DecompressBattle:ulength=16777217 too long check||"));
    }

    [Fact]
    public void Files_are_written_whole_and_found_by_pattern()
    {
        using TempFolder folder = new();
        string path = folder["a.txt"];
        Assert.True(Utility.WriteTextFile(path, "old and long"));
        // The second text is shorter, so a rest of the first would show. Comparing bytes also
        // shows that no byte order mark is written.
        Assert.True(Utility.WriteTextFile(path, "new"));
        Assert.Equal("new"u8, File.ReadAllBytes(path));
        Assert.Equal("new", Utility.ReadTextFile(path));
        Assert.Equal("", Utility.ReadTextFile(folder["none"]));
        Assert.Null(Utility.ReadAllBytes(null));
        Assert.False(Utility.WriteTextFile("", "x"));
        // The parent of this path is a file, so no folder can be made there. The failure is
        // answered with false, not thrown.
        Assert.False(Utility.WriteTextFile(folder["a.txt/b.txt"], "x"));

        folder.Write("sub/b.txt", "");
        Assert.Equal([path], Utility.GetFiles(folder.Path));
        // With a pattern, the search starts in the folder part of the path: "name" does not exist
        // and is dropped. To search a folder itself, its path must end with a slash, as in the
        // next line.
        Assert.Equal([path], Utility.GetFiles(folder["name"], "*.txt", SearchOption.TopDirectoryOnly));
        Assert.Equal(2, Utility.GetFiles(folder.Path + "/", "*.txt", SearchOption.AllDirectories).Length);
        Assert.Empty(Utility.GetFiles(folder["none/"], "*", SearchOption.AllDirectories));
    }

    [ToolFact("zip", "unzip")]
    public void Archives_with_and_without_password_pass_between_us_and_the_zip_tools()
    {
        using TempFolder folder = new();
        folder.Write("in/a.txt", "first");
        folder.Write("in/sub/图片.txt", new string('x', 20_000));
        foreach (string? password in new[] { null, "secret" })
        {
            // A folder, named with and without a slash at its end, and a list of which one file is missing.
            Utility.CreateZip(folder["1.zip"], password, folder["in"], 9, FileAccess.Read, FileShare.ReadWrite);
            Utility.CreateZip(folder["2.zip"], password, folder["in"] + "/", 0, FileAccess.Read, FileShare.ReadWrite);
            // The name that has no file is passed over, and the rest is packed.
            Utility.CreateZip(folder["3.zip"], password, folder["in"], ["a.txt", "none", "sub\\图片.txt".Replace('\\', '/')], 5,
                FileAccess.Read, FileShare.ReadWrite);
            foreach (string archive in new[] { "1.zip", "2.zip", "3.zip" })
            {
                Tool.Run("unzip", [], ["-q", "-o", .. Password("-P", password), folder[archive], "-d", folder["out-" + archive]]);
                AssertSame(folder["in"], folder["out-" + archive]);
            }

            // The old archive is deleted first, because zip would add to it and the second round
            // would keep entries without a password.
            Tool.Run("sh", [], "-c",
                $"cd '{folder["in"]}' && rm -f ../4.zip && zip -q -r {string.Join(' ', Password("-P", password))} ../4.zip .");
            Assert.True(Extract(folder["4.zip"], folder["out-4"], password));
            AssertSame(folder["in"], folder["out-4"]);
        }
        // The last round left 4.zip with the password "secret". A wrong one gives false.
        Assert.False(Extract(folder["4.zip"], folder["out-5"], "wrong"));
    }

    /// <summary>Scripts come over the network, and must not change other programs.</summary>
    [Fact]
    public void Nothing_is_written_outside_of_the_games_own_folder()
    {
        using TempFolder folder = new();
        using LogCapture log = new();
        folder.Write("game/in/a.txt", "first");
        Engine.GameFiles.Confine(folder["game"]);
        try
        {
            Assert.True(Utility.WriteTextFile(folder["game/b.txt"], "x"));
            // The first name begins like the allowed folder without being inside it, so comparing
            // the start of the text is not enough. The second leaves the folder through "..".
            foreach (string path in (string[])["game2.txt", "game/../c.txt"])
            {
                // WriteTextFile turns the refusal into false, while the two calls below let the
                // exception through.
                Assert.False(Utility.WriteTextFile(folder[path], "x"));
                Assert.Throws<UnauthorizedAccessException>(() =>
                    Utility.CreateZip(folder[path], null, folder["game/in"], 9, FileAccess.Read, FileShare.ReadWrite));
                Assert.Throws<UnauthorizedAccessException>(() => new Engine.ScriptFile(folder[path], FileMode.Create));
            }
            Assert.Throws<UnauthorizedAccessException>(() => new Engine.ScriptFile("/etc/hostname", FileMode.Open));
        }
        finally
        {
            Engine.GameFiles.Confine(null);
        }
        // Both paths lead to this folder, and nothing was left there.
        Assert.Empty(Directory.GetFiles(folder.Path));
    }

    [Fact]
    public void An_archive_is_whole_or_not_there()
    {
        using TempFolder folder = new();
        folder.Write("in/a.txt", "first");
        // In the second round the archive already lies in the folder being packed, and it must not
        // become an entry of itself.
        for (int i = 0; i < 2; i++)
        {
            Utility.CreateZip(folder["in/self.zip"], null, folder["in"], 9, FileAccess.Read, FileShare.ReadWrite);
            using ZipFile zip = new(folder["in/self.zip"]);
            Assert.Equal("a.txt", Assert.Single(zip.Cast<ZipEntry>()).Name);
        }
        Assert.ThrowsAny<Exception>(() =>
            Utility.CreateZip(folder["in/self.zip"], null, folder["none"], 9, FileAccess.Read, FileShare.ReadWrite));
        // After the failure there are still a.txt and the earlier archive, and no half-written
        // file beside them.
        Assert.Equal(2, Directory.GetFiles(folder["in"]).Length);

        byte[] archive = File.ReadAllBytes(folder["in/self.zip"]);
        folder.Write("out/a.txt", "mine");
        // Cut shortly after the first entry's name, so the archive ends too early.
        File.WriteAllBytes(folder["cut.zip"], archive[..(archive.AsSpan().IndexOf("a.txt"u8) + 20)]);
        Assert.False(Extract(folder["cut.zip"], folder["out"], null));
        // The file that was there before keeps its text, and no part of the new one is left beside
        // it.
        Assert.Equal("mine", File.ReadAllText(Assert.Single(Directory.GetFiles(folder["out"]))));
    }

    [Fact]
    public void An_entry_never_leaves_the_target_folder()
    {
        using TempFolder folder = new();
        using (ZipOutputStream zip = new(File.Create(folder["evil.zip"])))
        {
            // The letter pairs stand for "..", "//" and ".." and are exchanged in the finished
            // bytes. Both have two characters, so the lengths and offsets stored in the archive
            // stay right, and Latin-1 carries every byte there and back unchanged.
            foreach (string name in new[] { "XX/XX/up.txt", "YYroot.txt", "empty/", "a/ZZ/kept.txt" })
            {
                zip.PutNextEntry(new ZipEntry(name));
                if (!name.EndsWith('/')) zip.Write("text"u8);
            }
        }
        string bytes = Encoding.Latin1.GetString(File.ReadAllBytes(folder["evil.zip"]));
        bytes = bytes.Replace("XX", "..").Replace("YY", "//").Replace("ZZ", "..");
        File.WriteAllBytes(folder["evil.zip"], Encoding.Latin1.GetBytes(bytes));

        Assert.True(Extract(folder["evil.zip"], folder["x/y/out"], null));
        // The target lies two folders below x, so "../../up.txt" would land in x, where this
        // search would find it. "a/../kept.txt" stays inside and is written; the entries that lead
        // out are skipped, and the answer is still true.
        Assert.Equal([folder["x/y/out/kept.txt"]], Directory.GetFiles(folder["x"], "*", SearchOption.AllDirectories));
    }

    [Fact]
    public void Names_without_the_utf8_mark_are_read_in_the_chosen_code_page()
    {
        using TempFolder folder = new();
        using (ZipOutputStream zip = new(File.Create(folder["gbk.zip"])))
        {
            zip.PutNextEntry(new ZipEntry("name"));
            zip.Write("text"u8);
        }
        byte[] archive = File.ReadAllBytes(folder["gbk.zip"]);
        // Byte 7 is the upper half of the flags in the entry's header, where the bit for UTF-8
        // names lies.
        archive[7] = 0; // the mark
        // The name follows the 30 fixed bytes of the header. Four bytes replace four, so its
        // stored length still holds.
        new byte[] { 0xCD, 0xBC, 0xC6, 0xAC }.CopyTo(archive, 30); // 图片 in code page 936, in place of "name"
        File.WriteAllBytes(folder["gbk.zip"], archive);

        Utility.SetFlintZipDefaultCodePage(936);
        try
        {
            Assert.True(Extract(folder["gbk.zip"], folder["out"], null));
            Assert.Equal("text", File.ReadAllText(folder["out/图片"]));
        }
        finally
        {
            // 65001 is UTF-8. The setting is static and would reach other tests.
            Utility.SetFlintZipDefaultCodePage(65001);
        }
    }

    static string[] Password(string option, string? password) => password == null ? [] : [option, password];

    static bool Extract(string archive, string target, string? password)
    {
        using ZipInputStream zip = new(File.OpenRead(archive)) { Password = password };
        return Utility.DecompressFile(zip, archive, target);
    }

    static void AssertSame(string expected, string actual)
    {
        // A file becomes its path below the root and its text. The list is sorted, because the
        // order of GetFiles is not guaranteed; empty folders do not show up in it.
        string[] List(string root) =>
            [.. Directory.GetFiles(root, "*", SearchOption.AllDirectories)
                .Select(file => file[root.Length..] + ":" + File.ReadAllText(file)).Order()];
        Assert.Equal(List(expected), List(actual));
    }
}
