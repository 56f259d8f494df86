/*
 * Checks that code in one folder of a project, a room, uses only types of its own room or of rooms
 * listed earlier.
 */
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Ostra.Analyzers;

namespace Analyzers.Tests;

public class RoomTests
{
    [Fact]
    public async Task A_room_uses_only_those_before_it()
    {
        // Floor uses Roof from a later room, while Roof may use Floor. Guest's path leads out of
        // the project directory, so nothing is said of it. Tent's folder is missing from the list.
        SyntaxTree[] sources =
        [
            CSharpSyntaxTree.ParseText("class Floor { Roof? above; }", path: "/house/Ground/Floor.cs"),
            CSharpSyntaxTree.ParseText("class Roof { Floor? below; Roof? other; }", path: "/house/Top/Roof.cs"),
            CSharpSyntaxTree.ParseText("class Guest { Roof? any; }", path: "/house/../hotel/Guest.cs"),
            CSharpSyntaxTree.ParseText("class Tent { Roof? any; }", path: "/house/Garden/Tent.cs"),
        ];
        string[] found = await Analysis.Of(new RoomAnalyzer(), sources, ("ostra_rooms", "Ground, Top"), ("build_property.ProjectDir", "/house/"));
        // Both sides are in sorted order, as analyzers may report in any.
        Assert.Equal(
            [
                "'Garden' is none of this project's rooms, which are Ground, Top",
                "Roof lies in Top, which is built on Ground: move what Ground needs into Ground or a room before it, or this code into Top",
            ],
            found.Order());
    }
}
