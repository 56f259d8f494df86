namespace SnarvelMiniGame;

/// <summary>What the parts of the game tell each other, and where ropes and places stand.</summary>
public static class GameConfig
{
    /// <summary>The names are the host's.</summary>
    public enum SnarvelEnter_MsgCode
    {
        STAGE_NONE = 1, STAGE_OPEM, STAGE_RESET, STAGE_PAUSE, STAGE_RESUME, STAGE_FAIL, STAGE_CLOSE,
        GAME_SUCCESS, GAME_FAIL, GAME_CLOSE,
    }

    /// <summary>A place for each of so many things.</summary>
    public sealed class PosInfo(params List<Vector3> vector3s)
    {
        public readonly List<Vector3> vector3s = vector3s;
    }

    /// <summary>Under the hanger: the first entry for one rope, the next for two.</summary>
    public static readonly List<PosInfo> RopePosInfo = [.. Enumerable.Range(1, 4).Select(count => Row(count, 0.4f, 2.11f))];

    /// <summary>Under the places' parent.</summary>
    public static readonly List<PosInfo> PlugPlacePosInfo = [.. Enumerable.Range(1, 5).Select(count => Row(count, 0.74f, 0))];

    /// <summary>Side by side around the middle.</summary>
    static PosInfo Row(int count, float apart, float z) =>
        new([.. Enumerable.Range(0, count).Select(i => new Vector3((i - (count - 1) / 2f) * apart, 0, z))]);
}
