/*
 * Tests the fights in which something other than a fist does the harm. A Bout sets up a level, and
 * drawn strokes or dashes move the hero; the tests then run the game for a while and look at who
 * still stands, at the hero's blood and weapon, and at messages caught by Hear. The others act
 * only after a first stroke, so most tests draw a tiny one before they wait. The last test needs
 * no bout and checks the arrows that point beyond the picture.
 */
using System.Numerics;
using DovrikEnter;

namespace MiniGames.Tests.DrawnPunch;

/// <summary>What strikes besides fists: traps, shots, weapons, and boxes that fly.</summary>
public sealed class ArmsTests
{
    static readonly Vector2[] nudge = [new(540, 600), new(560, 600)]; // from now on the others act

    /// <summary>
    /// The list fills up as messages arrive, so a test registers before the deed and may clear the
    /// list in between.
    /// </summary>
    static List<object[]> Hear(SendType type)
    {
        List<object[]> heard = [];
        Send.RegisterMsg(type, heard.Add);
        return heard;
    }

    /// <summary>A part of the hero without the hero.</summary>
    static SceneObject Foot(Vector3 place)
    {
        // The layer is that of the hero's body, so a plate takes this ball for a part of him.
        SceneObject foot = new("foot") { Layer = Bout.Hero.BodyTR.SceneObject.Layer };
        foot.Transform.Position = place;
        foot.Add<SphereCollider3D>().Radius = 0.2f;
        foot.Add<Body3D>();
        return foot;
    }

    [Theory]
    [InlineData(5)] // spikes
    [InlineData(8)] // a hammer
    [InlineData(8, 20)]
    [InlineData(11)] // a cannon
    [InlineData(12)] // a ball
    [InlineData(12, 20)]
    public void Traps_rest_until_their_plate_is_pressed_and_then_strike_an_enemy(int level, int rate = 60)
    {
        using Bout bout = new(level, rate: rate);
        List<object[]> struck = Hear(SendType.PlayerTrapATK), shots = Hear(SendType.CreateTrapCannonBullet);
        bout.Draw(nudge);
        bout.Run(3);
        // For three seconds the fight goes on around the trap, and still it may strike nobody.
        Assert.Empty(struck);

        TrapButton button = SceneObject.Find("things")!.GetAllInChildren<TrapButton>()[0];
        int all = Bout.Standing.Length;
        Vector3 above = button.Transform.Position + new Vector3(0, 0.6f, 0);
        // Two feet half a unit apart press the same plate, which has to stay down until the second
        // one is gone too.
        SceneObject first = Foot(above), second = Foot(above + new Vector3(0.5f, 0, 0));
        Assert.True(bout.Until(() => button.Get<SoundSource>()!.Playing, 0.5));
        Assert.True(bout.Until(() => Bout.Standing.Length < all, 2));
        if (button.trapProxy is CannonTrap cannon) // he flies away from it
            Assert.True(Vector3.Dot((Vector3)struck[0][1] - ((SceneObject)struck[0][0]).Transform.Position, cannon.Transform.Forward) > 0);
        EngineObject.Destroy(first);
        bout.Run(0.2);
        Assert.True(button.Stay);
        EngineObject.Destroy(second);
        bout.Run(0.2);
        Assert.False(button.Stay);

        // once more: only a cannon has more to give, and spikes rise again
        Foot(above);
        bout.Run(0.5);
        Assert.True(button.Stay);
        // The plate was pressed twice, so a cannon has shot twice; the other traps send no such
        // message.
        Assert.Equal(button.trapProxy is CannonTrap ? 2 : 0, shots.Count);
    }

    [Fact]
    public void Each_plate_is_reached_by_a_few_strokes_and_costs_an_enemy()
    {
        using Bout bout = new();
        // Collects every plate that did nothing, so that one failure names them all with their
        // levels.
        List<string> idle = [];
        for (int level = 1; level <= 30; level++)
        {
            bout.Begin(level);
            foreach (TrapButton button in SceneObject.Find("things")!.GetAllInChildren<TrapButton>().ToArray())
            {
                int standing = Bout.Standing.Length;
                // Up to six strokes, each aimed anew from where the hero has come to.
                for (int stroke = 0; stroke < 6 && !button.Stay; stroke++)
                {
                    Vector3 way = (button.Transform.Position - Bout.Hero.BodyTR.Position) with { Y = 0 };
                    // The stroke grows with the way: 1 unit gives 2, which is raised to 3; 3 units
                    // give 6; 6 units give 12, which is cut to 9.
                    bout.Dash(way, Math.Clamp((int)(way.Length() * 2), 3, 9));
                    bout.Until(() => button.Stay, 0.5);
                }
                if (!bout.Until(() => Bout.Standing.Length < standing, 1.5)) idle.Add($"{level}: {button.trapProxy}");
            }
        }
        Assert.Empty(idle);
    }

    [Fact]
    public void Shots_hurt_the_hero_but_not_through_the_dead()
    {
        using Bout bout = new(4);
        List<object[]> hits = Hear(SendType.EnemyATK);
        EnemyItemView gunman = Bout.Enemies.Single(e => e.weaponType == EnemyWeaponType.Gun), other = Bout.Enemies.Single(e => e != gunman);
        gunman.IsCanMove = false; // he shoots from anywhere
        bout.Run(2);
        // Nobody shoots before the hero's first stroke.
        Assert.Empty(BulletMgr.Instance.bulletList);
        bout.Draw(nudge);
        bout.Run(10);
        Assert.InRange(hits.Count, 5, 10); // each shot once at most
        // Each hit takes 10 of 200, so seven hits leave 130.
        Assert.Equal(200 - hits.Count * 10, Bout.Hero.Blood);
        Assert.InRange(BulletMgr.Instance.bulletList.Count, 1, 3); // used again and again

        // The gunman stops, so that no shot of his own is counted among the hits that follow.
        gunman.State = RoleState.Idle;
        other.BeAtk(1000);
        bout.Run(0.1);
        hits.Clear();
        Transform muzzle = new SceneObject("muzzle").Transform;
        Vector3 body = other.BodyTR.Position;
        // The muzzle is one unit from the dead body and points along -Z at it.
        muzzle.Position = body + new Vector3(0, 0, 1);
        muzzle.LookAt(body);
        Send.SendMsg(SendType.TryCreateBullet, BulletType.Gun, -Vector3.UnitZ, muzzle, gunman);
        // Older bullets are still in the list, so the one nearest to the body is the new one.
        BulletItemView bullet = BulletMgr.Instance.bulletList.MinBy(b => Vector3.Distance(b.Trans.Position, body))!;
        // It flies towards -Z, so a speed above -5 means that it was slowed down or thrown back.
        Assert.True(bout.Until(() => bullet.rb.Velocity.Z > -5, 0.5)); // the body stopped it
        Assert.Empty(hits);
    }

    [Theory]
    [InlineData(2, EnemyWeaponType.BaseBall)]
    [InlineData(4, EnemyWeaponType.Gun)]
    [InlineData(6, EnemyWeaponType.Shield)]
    [InlineData(7, EnemyWeaponType.CrossBow)]
    public void The_dead_drop_their_weapons_and_the_hero_takes_them_up(int level, EnemyWeaponType weapon)
    {
        using Bout bout = new(level);
        bout.Draw(nudge);
        bout.Run(3);
        Transform loose = EnemyMgr.Instance.WeaponRoot!;
        Assert.Equal(0, loose.ChildCount); // all hold what they have
        Bout.Enemies.First(e => e.weaponType == weapon).BeAtk(1000);
        bout.Run(0.2);
        Transform dropped = loose.Children[0];
        Vector3 rest = dropped.Position;
        // Laid beside the hero too soon after its fall, the weapon must not be taken. It goes back
        // to its place for half a second, and then the same spot works.
        dropped.Position = Bout.Hero.BodyTR.Position + new Vector3(0.5f, 0, 0.5f);
        bout.Run(0.3);
        Assert.Equal(EnemyWeaponType.None, Bout.Hero.weaponType); // it has to lie there for a moment
        dropped.Position = rest;
        bout.Run(0.5);
        dropped.Position = Bout.Hero.BodyTR.Position + new Vector3(0.5f, 0, 0.5f);
        Assert.True(bout.Until(() => Bout.Hero.weaponType == weapon, 0.5));
        Assert.False(dropped.SceneObject.Active);

        bout.Run(1);
        // After a second he still holds it, so taking it up was no passing state.
        Assert.Equal(weapon, Bout.Hero.weaponType);
        Bout.Hero.colliderProxy!.Break();
        // Breaking it empties his hands and leaves two weapons under the root, which had none
        // before the enemy died.
        Assert.Equal((EnemyWeaponType.None, 2), (Bout.Hero.weaponType, loose.ChildCount));
    }

    [Fact]
    public void Boxes_fly_from_the_hero_and_vanish_in_one_puff()
    {
        using Bout bout = new(3);
        bout.Draw(nudge);
        BoxProxy[] boxes = [.. SceneObject.Find("things")!.GetAllInChildren<BoxProxy>()];
        bout.Run(1);
        BoxProxy near = boxes.MinBy(b => Vector3.Distance(b.Transform.Position, Bout.Hero.BodyTR.Position))!;
        Vector3 rest = near.Transform.Position;
        // At most five strokes, until the box is two units from where it lay.
        for (int i = 0; i < 5 && Vector3.Distance(near.Transform.Position, rest) < 2; i++)
        {
            // Aims at where the box first lay, so the hero runs through that place even if the box
            // has already moved a little.
            bout.Dash(rest - Bout.Hero.BodyTR.Position, 7);
            bout.Run(0.4);
        }
        bout.Run(0.3);
        Assert.True(Vector3.Distance(near.Transform.Position, rest) > 2);
        // Once it has flown, the box is switched off within 2.5 seconds.
        Assert.True(bout.Until(() => !near.SceneObject.Active, 2.5));
    }

    /// <summary>
    /// The picture reaches 325 to the side and 400 up from its middle. Near the upright the
    /// distance is 400 / cos: -30 degrees give 400 / 0.866 = 461.9. Further round it is 325 / sin:
    /// 31 degrees give 325 / 0.515 = 631, and 140 give 505.6. The sign of the angle makes no
    /// difference to the length.
    /// </summary>
    [Theory]
    [InlineData(0, 400)]
    [InlineData(-30, 461.9f)]
    [InlineData(31, 631)]
    [InlineData(-90, 325)]
    [InlineData(140, 505.6f)]
    [InlineData(-160, 425.7f)]
    [InlineData(180, 400)]
    public void Arrows_stand_at_the_edge_of_the_picture(float angle, float far)
    {
        using World world = new();
        SceneObject arrow = new("dir", layout: true), icon = new("imgArrow", arrow.Transform, layout: true);
        DirProxy arrows = new SceneObject("dirs").Add<DirProxy>();
        (arrows.wide, arrows.heigh) = (325, 400);
        arrows.SetPos(new(arrow), angle);
        Assert.Equal(far, ((LayoutRect)icon.Transform).AnchoredPosition.Y, 0.1f);
    }
}
