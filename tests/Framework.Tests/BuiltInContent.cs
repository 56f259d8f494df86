/*
 * Packs the given texts into one built-in bundle with the real Builder and points the static
 * Resources.Folder at the result until Dispose.
 */
using ContentBuilder;
using Engine;
using Ostra.Common;

namespace Framework.Tests;

/// <summary>Files packed as the program's own resources, which the next world finds by name.</summary>
sealed class BuiltInContent : IDisposable
{
    readonly TempFolder folder = new();
    /// <summary>
    /// Read before the constructor changes the folder, so that Dispose can put it back.
    /// </summary>
    readonly string before = Resources.Folder;

    public BuiltInContent(params (string Name, string Text)[] files)
    {
        folder.Write("content/bundles.xml", """<bundles><bundle folder="own" builtIn="true"/></bundles>""");
        foreach ((string name, string text) in files)
            folder.Write("content/own/" + name, text);
        Builder builder =
            new(folder["content"], folder["program"], folder["cache"], 1, () => new TypeCatalog([typeof(ABPathKey).Assembly]));
        // A failed build stops the test here, with the builder's own messages.
        Assert.True(builder.Run(), string.Join('\n', builder.Problems.Lines()));
        Resources.Folder = folder["program/resources"];
    }

    public void Dispose()
    {
        Resources.Folder = before;
        folder.Dispose();
    }
}
