/*
 * Roles are added to a player, loaded into the cells of a field and followed through death,
 * replay, clearing and the next battle. Add and Load come from the base class, as do player, world
 * and errors; a test adds its roles, loads, looks at each role's roleGO and node, and mostly ends
 * by expecting no errors. Positions 0 to 5 are used for one side and 6 to 11 for the other.
 * Several tests clear or unload while figures are still coming, so they step the world afterwards
 * to let late ones show up.
 */
using Engine.Tests;
using Ostra.Script;

namespace Battle.Tests;

/// <summary>Heroes of the real content come to a real field, or don't.</summary>
public sealed class RoleTests : ContentTests
{
    const string nobody = "art/characters/nobody.prefab";

    [Fact]
    public void Heroes_stand_in_their_cells_and_leave_them_clean()
    {
        Role ours = Add(1, 4, knight), theirs = Add(2, 8, knight);
        // The second pass runs on what the first one gave back, so anything left on a figure or a
        // cell shows there.
        for (int battle = 0; battle < 2; battle++)
        {
            Load();
            foreach (Role role in (Role[])[ours, theirs])
            {
                Assert.True(role.IsLoaded() && role.roleGO!.ActiveInHierarchy);
                Assert.Equal((role.position, role), (role.node!.Position, role.node.role));
                Assert.True(role.node.gridBounds.Contains(role.node.card!.LocalToSpace(role.node.card.config!.anchor, null)));
                // Only our hero has a positive X scale; the other is mirrored.
                Assert.Equal(role == ours, role.node.card.Transform.WorldScale.X > 0); // they look at each other
                Assert.Equal(0.5f, role.node.Hud!.hp_bar.FillAmount);
            }
            ours.node!.AutoAssignRenderOrder(); // as scripts do it, again and again
            ours.node.AutoAssignRenderOrder();
            // This range still contains the node's offset; it is compared further down, after the
            // card has left the cell.
            ours.node.card!.GetSortingOrderRange(out int min, out _);
            // Gray is put on by hand so that Replay has something to take off.
            ours.node.card.SetGrayness(0.7f);
            ours.NotifyDead();
            Assert.False(ours.roleGO!.Active || ours.node.Hud!.SceneObject.Active);
            Assert.True(ours.IsDead());
            player.Replay();
            Assert.True(ours.roleGO.Active && ours.node.Hud.SceneObject.Active && !ours.IsDead());
            Assert.All(ours.node.card.materials.Values.SelectMany(static list => list), static m => Assert.Equal(0, m.GetFloat("_Grayness")));

            (SceneObject figure, Card card, int band) = (ours.roleGO, ours.node.card, ours.node.order * 1000);
            player.ClearBattle();
            card.GetSortingOrderRange(out int own, out _);
            // The cell raised the card by order * 1000, and clearing must take off exactly that.
            // With order 3 and a lowest part of -2, min is 2998 and own must be -2 again; an
            // offset added twice by the repeated AutoAssignRenderOrder would break the sum.
            Assert.Equal(min, own + band);
            Assert.False(figure.ActiveInHierarchy);
            player.BattleBegin(field);
            (ours, theirs) = (Add(1, 4, knight), Add(2, 8, knight));
        }
        Assert.True(errors.Count == 0, string.Join("\n", errors));
    }

    [Fact]
    public void A_field_at_rest_leaves_nothing_to_collect()
    {
        player.BattleBegin("art/maps/battle/layout/field_F3B3_F3B3_1.prefab");
        for (int i = 0; i < 12; i++) Add((uint)i + 1, i, knight);
        Load();
        // These 200 steps let the loading and first-time work settle, so that only the steady
        // state is measured.
        for (int i = 0; i < 200; i++) world.Step(0.02);
        Assert.Equal(0, Garbage.Of(() =>
        {
            for (int i = 0; i < 200; i++) world.Step(0.02);
        }));
    }

    [Fact]
    public void Any_numbers_of_heroes_find_cells_of_their_own()
    {
        int[][] parties = [[1], [0, 2], [4, 5], [3, 4, 5], [0, 3, 4], [0, 1, 2, 4], [1, 2, 3, 4, 5], [0, 1, 2, 3, 4, 5]];
        // The rounds pair parties[i % 8] with parties[i * 5 % 8]. Round 1 sets [0, 2] against [0,
        // 1, 2, 4], which become positions 6, 7, 8 and 10. As 5 and 8 share no factor, each party
        // also appears on the other side; the second eight rounds repeat the pairs with a player
        // that has already been cleared.
        for (int i = 0; i < parties.Length * 2; i++)
        {
            player.BattleBegin(1);
            player.InitializeRandom(1);
            uint id = 0;
            foreach (int position in parties[i % parties.Length]) Add(++id, position, knight);
            foreach (int position in parties[i * 5 % parties.Length]) Add(++id, position + 6, knight);
            Load();
            BattleActorNode[] taken = [.. player.roles.Values.Select(static role => role.node!)];
            // Two roles in one node would make the distinct count smaller.
            Assert.Equal(taken.Length, taken.Distinct().Count());
            BattleActorNode[] cells = [.. player.hub!.actorManager!.nodeList.Where(static node => node.SceneObject.ActiveInHierarchy)];
            foreach (BattleActorNode a in cells)
                foreach (BattleActorNode b in cells)
                {
                    Bounds near = a.gridBounds;
                    // Cells that almost touch count as neighbours too, and neighbours must not
                    // share a mask, or one hero could be drawn in the other's cell.
                    near.Expand(0.3f);
                    if (a != b && near.Intersects(b.gridBounds)) Assert.NotEqual(a.MaskID, b.MaskID);
                }
            player.ClearBattle();
        }
        Assert.True(errors.Count == 0, string.Join('\n', errors));
    }

    [Fact]
    public void Nobody_waits_for_a_hero_who_does_not_come()
    {
        Role stranger = Add(1, 0, nobody), first = Add(2, 6, knight), second = Add(3, 7, knight), third = Add(4, 8, knight);
        Load();
        // A missing prefab still counts as loaded: the role gets the default figure.
        Assert.True(stranger.isDefaultRes && stranger.roleGO!.ActiveInHierarchy);
        Assert.True(first.node != null && second.node != null);
        Assert.Equal((true, false, null), (third.IsLoaded(), third.roleGO!.Active, third.node)); // the field has two places there
        Assert.Contains($"there is no hero {nobody}", errors);

        // Now the default itself is missing: its path leads nowhere and the kept prototype is
        // destroyed, so it has to be asked for again. Loading must still end, this time without a
        // figure.
        stranger.Unload();
        Role.roleRes = nobody;
        EngineObject.Destroy(Role.roleProto);
        Role.roleProto = null;
        stranger.Init(1, nobody, 0);
        stranger.Load();
        Until(stranger.IsLoaded);
        Assert.Null(stranger.roleGO);
    }

    [Fact]
    public void Whoever_clears_the_battle_as_somebody_comes_meets_nobody_in_the_next_one()
    {
        Role early = Add(1, 0, knight);
        Add(2, 6, knight);
        SceneObject? figure = null;
        // The battle is cleared from inside the notification, while the player is still busy with
        // the load that raised it.
        BattleEvent.BattleRoleLoaded leave = role =>
        {
            figure = role.roleGO;
            player.ClearBattle();
        };
        player.RegisterRoleLoadedHandler(leave);
        player.Load();
        Until(() => figure != null);
        player.UnRegisterRoleLoadedHandler(leave);
        // One second for the figure of the second role, which may still be on its way.
        for (int i = 0; i < 50; i++) world.Step(0.02);
        Assert.False(figure!.ActiveInHierarchy);
        Assert.Equal((LoadingState.Unloaded, null), (early.loadingState, early.roleGO));

        player.BattleBegin(field);
        Role next = Add(1, 0, "art/characters/witch.prefab");
        Load();
        Assert.Same(next.roleGO, next.node!.card!.SceneObject);
        // A figure left over from the cleared battle would be a second child of the cell.
        Assert.Equal(1, next.node.Transform.ChildCount);
    }

    [Fact]
    public void Asking_twice_brings_one_figure_and_leaving_early_none()
    {
        // The field is loaded before the role is added, so the calls below concern this role
        // alone.
        Load();
        Role role = Add(1, 0, knight);
        role.Load();
        role.Load();
        // Unloading between the requests makes the earlier ones stale; only one figure may arrive
        // although three were asked for.
        role.Unload();
        role.Load();
        Until(role.IsLoaded);
        SceneObject figure = role.roleGO!;
        // A late answer would replace roleGO or add a child to the node within these steps.
        for (int i = 0; i < 50; i++) world.Step(0.02);
        Assert.Same(figure, role.roleGO);
        Assert.Equal(1, role.node!.Transform.ChildCount);

        role.Unload();
        // The same role is given another hero and let go before it can come, so it has to stay
        // unloaded.
        role.Init(1, "art/characters/witch.prefab", 0);
        role.Load();
        role.Unload();
        for (int i = 0; i < 50; i++) world.Step(0.02);
        Assert.Equal((LoadingState.Unloaded, null), (role.loadingState, role.roleGO));
        Assert.True(errors.Count == 0, string.Join("\n", errors));
    }
}
