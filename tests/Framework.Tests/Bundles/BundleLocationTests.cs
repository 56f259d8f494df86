/*
 * Checks how the bundle manager finds things: which hosts it derives and in what order it tries
 * them, how names turn into paths, and how renamed files and hidden settings are read from
 * built-in XML. The last test covers what is added to tracked events. Each test makes its own
 * BundleHouse, which resets the manager's static state, and then sets the static fields it needs
 * by hand. Tests with BuiltInContent create it before the house, so the tables are there when they
 * are asked for.
 */
using Engine;
using Ostra.Base;
using Ostra.Common;

namespace Framework.Tests;

public class BundleLocationTests
{
    /// <summary>
    /// Each row holds two update addresses, the given resource address and the hosts expected. In
    /// the first row the given address lies on cdn2, yet cdn1 still comes first, so the order
    /// follows the update addresses. A null second host means that none could be derived, as with
    /// equal addresses, a missing one, or cdn1 beside cdn11.
    /// </summary>
    [Theory]
    [InlineData("https://cdn1.x.com/u/update.json", "https://cdn2.x.com/u/update.json", "https://cdn2.x.com/res/",
        "https://cdn1.x.com/res/", "https://cdn2.x.com/res/")]
    [InlineData("https://cdn1.x.com/a/update.json", "https://cdn2.x.com/a/update.json", "https://cdn1.x.com/res/",
        "https://cdn1.x.com/res/", "https://cdn2.x.com/res/")]
    [InlineData("https://one.x.com/u/update.json", "https://two-b.y.com/u/update.json", "https://one.x.com/u/r/", "https://one.x.com/u/r/",
        "https://two-b.y.com/u/r/")]
    [InlineData("https://cdn1.x.com/u/update.json", "https://cdn11.x.com/u/update.json", "https://cdn1.x.com/res/",
        "https://cdn1.x.com/res/", null)]
    [InlineData("https://cdn1.x.com/u/update.json", "https://cdn1.x.com/u/update.json", "https://cdn1.x.com/res/",
        "https://cdn1.x.com/res/", null)]
    [InlineData("https://cdn1.x.com/u/update.json", null, "https://cdn1.x.com/res/", "https://cdn1.x.com/res/", null)]
    public void The_second_host_is_derived_from_the_update_addresses(string update1, string? update2, string given, string host0,
        string? host1)
    {
        using BundleHouse house = new();
        AssetBundleManager.InitResUrls(given, update2 == null ? [update1] : [update1, update2]);
        Assert.Equal(host1 == null ? [host0] : [host0, host1], AssetBundleManager.resource_urls!);
        Assert.Equal(host0, AssetBundleManager.resource_url);
    }

    [Fact]
    public void Retries_and_failures_take_the_next_host()
    {
        using BundleHouse house = new();
        AssetBundleManager.hashRemote = new hashCheck { list = new() { ["a"] = ["7"], ["b"] = [] } };
        AssetBundleManager.resource_urls = ["http://0/$file_ver/", "http://1/$file_ver/"];
        // The house has set DNS_LIST to null, and without that list the call leaves the first host
        // in place.
        AssetBundleManager.NEXT_DNS();
        Assert.Equal("http://0/7/a", AssetBundleManager.GetResUrlOffset("a"));
        AssetBundleManager.DNS_LIST = ["", ""];
        AssetBundleManager.NEXT_DNS();
        Assert.Equal("http://1/$file_ver/", AssetBundleManager.resource_url);
        Assert.Equal("http://1/7/a", AssetBundleManager.GetResUrlOffset("a"));
        // Retries count on from the current host, which is 1 here: one retry gives (1 + 1) % 2 =
        // 0, and two give (1 + 2) % 2 = 1.
        AssetBundleManager.cacheRetryTimesDic["a"] = 1;
        Assert.Equal("http://0/7/a", AssetBundleManager.GetResUrlOffset("a"));
        AssetBundleManager.cacheRetryTimesDic["a"] = 2;
        Assert.Equal("http://1/7/a", AssetBundleManager.GetResUrlOffset("a"));
        // The entry of "b" is empty, so "current" stands in for its version. A name that isn't in
        // the list gets null instead of an address.
        Assert.Equal("http://1/current/b", AssetBundleManager.GetResUrl("b"));
        Assert.Null(AssetBundleManager.GetResUrl("none"));
        Assert.Null(AssetBundleManager.GetResUrlOffset("none"));
        // From the last host it goes round to the first.
        AssetBundleManager.NEXT_DNS();
        Assert.Equal(0, AssetBundleManager.DNS_IND);
    }

    [Fact]
    public void Names_paths_and_offsets()
    {
        using BundleHouse house = new();
        Assert.Equal("x/luascript.zip", AssetBundleManager.GetEncryPath("x/luascript", false, "luascript"));
        Assert.Equal("x/luascript.zip", AssetBundleManager.GetEncryPath("x/luascript.zip", false, "luascript"));
        Assert.Equal("x/luascript", AssetBundleManager.GetEncryPath("x/luascript", true, "luascript"));
        Assert.Equal("ui", AssetBundleManager.GetEncryAssetBundleName("ui"));
        // The text has 10 characters. With 7 the offset grows by 3, what 7 leaves of 10; with 0 it
        // grows by the whole 10.
        Assert.Equal((103, 110),
            (AssetBundleManager.GetABOffset(100, 7, "0123456789"), AssetBundleManager.GetABOffset(100, 0, "0123456789")));

        // The built-in path is the answer until a file of that name exists in the saved folder,
        // which then takes precedence, even when it is empty as here.
        Assert.Equal(house.BuiltIn + "update.json", AssetBundleManager.LocalPathNoVer("update.json", false));
        File.WriteAllText(house.Saved + "update.json", "");
        Assert.Equal(house.Saved + "update.json", AssetBundleManager.LocalPathNoVer("update.json", false));
        Assert.True(AssetBundleManager.IsLocalFile("anything")); // before any list is there
    }

    [Fact]
    public void Built_in_files_can_be_stored_under_other_names()
    {
        using (BundleHouse plain = new()) Assert.False(AssetBundleManager.GetMixedRealABPath(plain.BuiltIn + "ui/main", out _));

        using BuiltInContent content = new(("garbleABPath.xml", """
            <ABPathKey>
              <keys>
                <item key="ui/main" value="q7"/>
                <item key="ui/main" value="second"/>
                <item key="n" value="-7"/>
              </keys>
            </ABPathKey>
            """));
        using BundleHouse house = new();
        string path;
        ABPathKey table = ABPathKey.Instance!;
        // The second pass shows that a repeated lookup gives the same answer. Of the two items
        // with the same key, the first one counts.
        for (int i = 0; i < 2; i++)
        {
            Assert.True(AssetBundleManager.GetMixedRealABPath(house.BuiltIn + "ui/main", out path));
            Assert.Equal(house.BuiltIn + "q7", path);
        }
        // Only paths below the built-in folder are translated; this one comes back unchanged, with
        // false.
        Assert.False(AssetBundleManager.GetMixedRealABPath(house.Saved + "ui/main", out path));
        Assert.Equal(house.Saved + "ui/main", path);
        // A value that isn't a number, such as "q7", reads as 0, just like a missing key.
        Assert.Equal((-7, 0, 0), (table.GetInt("n"), table.GetInt("ui/main"), table.GetInt("none")));
    }

    [Fact]
    public void Hidden_settings_are_read_as_texts_flags_and_numbers()
    {
        using BuiltInContent content = new(("bconfig.xml",
            """<ResKey><keys><item key="on" value="49"/><item key="yes" value="116; 114; 117; 101"/><item key="n" value="45; 55"/></keys></ResKey>"""));
        using BundleHouse house = new();
        ResKey keys = ResKey.Instance!;
        // The text of "yes" is "true", as the next assertion shows, but GetB doesn't accept that
        // word as a flag.
        Assert.Equal((true, false, false), (keys.GetB("on"), keys.GetB("yes"), keys.GetB("none")));
        Assert.Equal((-7, 0, "true", null), (keys.GetInt("n"), keys.GetInt("yes"), keys.Get("yes"), keys.Get("none")));
        // GetBytes hands out the stored array itself, so whoever changes the result changes the
        // setting.
        Assert.Same(keys.keys[0].value, keys.GetBytes("on"));

        byte[] bytes = [0, 0, 0, 0, 0, 0, 0, 0];
        ResKey.CalContent(bytes, 7, 0);
        ResKey.CalContent(bytes, 7, 3);
        // After both calls bytes 0, 3 and 6 are inverted: every third one among the first 7. The
        // eighth stays as it was, and the call with 0 returns too.
        Assert.Equal([255, 0, 0, 255, 0, 0, 255, 0], bytes);
    }

    [Fact]
    public void Every_event_carries_the_time_and_the_players_group()
    {
        using BundleHouse house = new();
        Preferences.SetText("utc0_timestamp", "1700000123");
        // These properties are static, and any left by another test would show up in the expected
        // JSON.
        AssetBundleManager.userUniformProperties.Clear();
        List<string> events = [];
        house.World.Step(0.25);
        AssetBundleManager.trackEvent = (name, json) => events.Add(name + json);
        // This listener throws after the first has recorded the event. TrackEvent must still
        // return, or the second event would never be sent.
        AssetBundleManager.trackEvent += (_, _) => throw new InvalidOperationException("a listener's fault");
        AssetBundleManager.TrackEvent("start", new() { ["times"] = 2 }, JsonModule.Compact);
        AssetBundleManager.TrackEvent("bare", null, JsonModule.Indented);
        AssetBundleManager.trackEvent = null;
        // The group, 123, equals the last three digits of the timestamp and is stored as well. An
        // event without properties gets no additions and is passed on as "null".
        Assert.Equal(["""start{"times":2,"since_start_time":0.25,"utc0_timestamp":1700000123,"random_ver":123}""", "barenull"], events);
        Assert.Equal(123, Preferences.GetInt("random_classify"));
    }
}
