/*
 * Checks which component type a plain name in content XML stands for when several games share one
 * program. GameOf emits an assembly per game, tied by its attribute to a folder under games/, and
 * Program joins those types with Engine's Image and the Follower of the test's Game into one
 * catalog. The single test builds the same content folder three times, changing files and catalog
 * in between, so each build rests on the files that the earlier steps left there.
 */
using System.Reflection;
using System.Reflection.Emit;
using ContentBuilder;

namespace Engine.Tests.Content;

/// <summary>Several games in one program name their components as they like.</summary>
public sealed class GameFolderTests : IDisposable
{
    readonly ContentFolder content = new();

    public void Dispose() => content.Dispose();

    /// <summary>A game with components that have a single field each.</summary>
    static IEnumerable<Type> GameOf(string name, params (string Type, string Field)[] components)
    {
        AssemblyBuilder assembly = AssemblyBuilder.DefineDynamicAssembly(new(name), AssemblyBuilderAccess.Run);
        assembly.SetCustomAttribute(new(typeof(GameFolderAttribute).GetConstructors()[0], ["games/" + name.ToLowerInvariant()]));
        ModuleBuilder module = assembly.DefineDynamicModule(name);
        foreach ((string type, string field) in components)
        {
            TypeBuilder made = module.DefineType($"{name}.{type}", TypeAttributes.Public, typeof(Component));
            made.DefineField(field, typeof(int), FieldAttributes.Public);
            // Being an iterator, the method runs anew for each enumeration: a sequence passed to
            // Program twice defines a second assembly with new types.
            yield return made.CreateType();
        }
    }

    static TypeCatalog Program(params IEnumerable<Type>[] games) =>
        new([typeof(Image), typeof(Game.Follower), .. games.SelectMany(g => g)]);

    [Fact]
    public void A_plain_name_means_the_files_own_game_first()
    {
        IEnumerable<Type> mine = GameOf("Mine", ("Slot", "ore"), ("Image", "depth"));
        content.Types = Program(mine);
        // Mine has no Follower, so that name falls through to the shared one. The folder
        // games/minecart only begins like games/mine, and its Image must still be Engine's, which
        // has a color.
        content.With("games/mine/Cart.xml", """<object><Slot ore="1"/><Image depth="3"/><Follower/></object>""")
            .With("games/minecart/Cart.xml", """<object><Image color="#fff"/></object>""")
            .With("home/Home.xml", """<object><Image color="#fff"/><object template="games/mine/Cart.xml"><Mine.Slot ore="2"/></object></object>""");
        Assert.Equal("", content.Build().Problems);

        // Another game comes: nobody else's files have to change.
        content.Types = Program(mine, GameOf("Pool", ("Slot", "ball"), ("Follower", "cue"), ("Image", "shade")));
        content.With("games/pool/Table.xml",
            """<object><Slot ball="1"/><Follower cue="2"/><Image shade="1"/><Engine.Image color="#fff"/></object>""");
        Assert.Equal("", content.Build().Problems);

        // Slot stays Mine.Slot here, although only Pool.Slot has a field 'ball'.
        content.With("games/mine/Cart.xml", """<object><Slot ball="1"/></object>""").With("home/Home.xml", """<object><Slot/></object>""");
        content.Types = Program(mine, GameOf("Pool", ("Slot", "ball"), ("Cue", "tip")));
        content.With("home/Other.xml", """<object><Cue tip="1"/></object>""").Without("games/pool/Table.xml");
        Assert.Equal("""
            games/mine/Cart.xml(1,15): error: /Cart Slot: there is no field 'ball'
            home/Home.xml(1,10): error: /Home: 2 types are called Slot: write Mine.Slot or Pool.Slot
            home/Other.xml(1,10): error: /Other: Cue belongs to the game in games/pool: write Pool.Cue
            """, content.Build().Problems);
    }
}
