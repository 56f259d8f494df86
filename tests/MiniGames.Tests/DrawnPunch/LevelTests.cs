/*
 * Checks which level LevelMgr plays for the one that is asked: of 5 levels, 12 plays as 2, and
 * with no levels at all 3 plays as 1.
 */
using DovrikEnter;

namespace MiniGames.Tests.DrawnPunch;

public class LevelTests
{
    [Theory]
    [InlineData(30, 30, 30)]
    [InlineData(30, 31, 9)]
    [InlineData(30, 53, 9)]
    [InlineData(30, 0, 30)]
    [InlineData(30, -4, 1)]
    [InlineData(5, 12, 2)]
    [InlineData(8, 16, 8)]
    [InlineData(0, 3, 1)]
    public void After_the_last_level_they_begin_again(int levels, int asked, int played)
    {
        using Host host = new();
        LevelMgr manager = new() { MaxLevel = levels, Level = asked };
        Assert.Equal(played, manager.m_level);
    }
}
