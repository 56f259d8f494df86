using VelkorEnter;

namespace MiniGames.Tests.LadderRunner;

/// <summary>Where things come to lie on a road that bends and climbs.</summary>
public sealed class RoadTests : IDisposable
{
    readonly Host host = new();

    public void Dispose() => host.Dispose();

    static Spline Piece(string points, string more = "") => Host.Make($"<object><Spline points='{points}'/>{more}</object>").Get<Spline>()!;

    static void Near(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 0.05f, $"{actual} in place of {expected}");

    [Fact]
    public void Things_follow_the_road_and_lie_right_again_when_they_come_from_the_pool()
    {
        host.Open(VelkorEnter.VelkorEnter.Instance, """
            <object><object name='Pool' active='false'><object name='Prefab'><object name='SplineFollower'><SplineFollower/></object></object></object></object>
            """);
        ObjectPool.Instance.Init();
        RoadCtrl.Instance.Init();
        try
        {
            // straight ahead for 10, then around a corner to the right, at last ahead towards x and up
            Spline[] bent = [Copy("0 0 0; 0 0 5; 0 0 10"), Copy("0 0 10; 0 0 12; 2 0 14; 4 0 14"), Copy("4 0 14; 14 3 14; 24 6 14")];
            Spline[] straight = [Copy("5 1 0; 5 1 30")];
            float corner = bent[0].Length + bent[1].Length, slope = bent[2].Length / 20; // length for each unit towards x

            SceneObject made = EngineObject.Copy(Host.Make("""
                <object><QuenlarItem/>
                  <object name='a' position='1 0.5 4' rotation='0 45 0'/>
                  <object name='b' position='1 0.5 24'/>
                  <object name='rail' position='0 0 2'><Spline points='-2 0 0; -2 0 0.01; -2 0 5; -2 0 60'/></object>
                  <object name='finalPoint' position='0 0 26'/>
                </object>
                """, VelkorEnter.VelkorEnter.Instance))!;
            ItemProxy item = made.Get<ItemProxy>()!;
            item.Init();
            item.GetData();
            Assert.Equal(26, item.length);
            for (int time = 0; time < 2; time++)
            {
                item.SetTotalProgress(bent, 3);
                Near(new(1, 0.5f, 7), Place("a"));
                Near(new(0, 0, 0), made.Transform.Find("a")!.WorldAngles); // it looks along the road
                float along = (27 - corner) / slope; // to the right of a road towards x is -z
                Near(new(4 + along, 0.3f * along + 0.5f, 13), Place("b"));
                Vector3[] rail = made.Transform.Find("rail")!.SceneObject.Get<Spline>()!.GetWorldPoints();
                Assert.Equal(4, rail.Length); // also those that lie close to each other
                Near(new(-2, 0, 5), rail[0]);
                Near(new(24, 6, 16), rail[3]); // what is longer than the road ends with it

                item.Reset();
                item.SetTotalProgress(straight, 1);
                Near(new(6, 1.5f, 5), Place("a"));
                Near(new(6, 1.5f, 25), Place("b"));
                item.Reset();
            }
            Near(new(24, 6, 14), RoadCtrl.Instance.GetSplineListPoint(bent, 1.3f, RoadCtrl.Instance.GetTotalLength(bent)).pos);
            Near(default, RoadCtrl.Instance.GetSplineListPoint(bent, -0.2f, RoadCtrl.Instance.GetTotalLength(bent)).pos);

            Vector3 Place(string name) => made.Transform.Find(name)!.Position;
        }
        finally
        {
            RoadCtrl.Instance.Clear();
            ObjectPool.Instance.Clear();
            VelkorEnter.VelkorEnter.Instance.Close();
        }

        static Spline Copy(string points) => EngineObject.Copy(Piece(points).SceneObject)!.Get<Spline>()!;
    }
}
