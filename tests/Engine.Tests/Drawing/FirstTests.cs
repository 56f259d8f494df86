
/*
 * Draws a red square on a fresh stage and checks its middle and a spot outside it.
 */
namespace Engine.Tests;

public class FirstTests
{
    [Fact]
    public void A_sprite_shows()
    {
        using Stage stage = new();
        stage.Square(Color.Red, 32, 32);
        Texture p = stage.Draw();
        Stage.Save(p, "/tmp/first.png");
        p.Is(Color.Red, 32, 32);
        p.Is(Color.Black, 5, 5);
    }
}
