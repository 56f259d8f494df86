/*
 * Checks how a PrefabAssets table loaded from built-in XML counts and looks up its entries when
 * two paths end in the same file name.
 */
using Engine;
using Ostra.UI;

namespace Framework.Tests.Ui;

public sealed class AssetTableTests
{
    [Fact]
    public void A_table_finds_the_first_of_a_name_and_complains_of_the_next()
    {
        using BuiltInContent content = new(("Icons.xml", """<PrefabAssets m_PrefabList="./One.xml; ./two/One.xml; ./Two.xml"/>"""),
            ("One.xml", "<object/>"), ("two/One.xml", "<object/>"), ("Two.xml", "<object/>"));
        using World world = new();
        using LogCapture log = new();
        PrefabAssets table = Resources.Load<PrefabAssets>("Icons")!;
        // The repeated One still counts, giving 3, while its name leads to index 0.
        Assert.Equal((3, table.GetPrefabByIndex(0)), (table.GetPrefabCount(), table.GetPrefabByName("One")!));
        Assert.Null(table.GetPrefabByName("Three"));
        Assert.Contains(log.Lines, l => l == (LogLevel.Error, "[Icons]PrefabAssets中已存在名叫[One]的Prefab！"));
    }
}
