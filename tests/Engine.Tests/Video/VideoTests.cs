/*
 * Plays a clip of three colours on a page and checks the picture, the clock and the events at each
 * stage. Clip encodes the animation in memory, so the test needs no file. The test takes the
 * player through its states in one go, and each step begins at the time the step before it left.
 * The page moves time on by 0.02 s a frame.
 */
using SkiaSharp;

namespace Engine.Tests;

public sealed class VideoTests : IDisposable
{
    readonly Page page = new();
    public void Dispose() => page.Dispose();

    /// <summary>Red, green and blue, 0.1 s each, in a picture whose upper half stays white.</summary>
    static VideoClip Clip()
    {
        List<SKBitmap> pictures = [];
        foreach (SKColor color in new[] { SKColors.Red, SKColors.Lime, SKColors.Blue })
        {
            SKBitmap picture = new(16, 8);
            picture.Erase(color);
            picture.Erase(SKColors.White, new SKRectI(0, 0, 16, 4));
            pictures.Add(picture);
        }
        SKWebpEncoderFrame[] frames = [.. pictures.Select(p => new SKWebpEncoderFrame(p, TimeSpan.FromMilliseconds(100)))];
        using MemoryStream file = new();
        Assert.True(SKWebpEncoder.EncodeAnimated(file, frames, new(SKWebpEncoderCompression.Lossless, 50)));
        return new(file.ToArray(), "colours");
    }

    [Fact]
    public void A_clip_plays_in_its_time_and_tells_of_start_and_end()
    {
        RawImage screen = page.Put<RawImage>("screen", new(0, 0, 160, 80));
        VideoPlayer player = screen.SceneObject.Add<VideoPlayer>();
        player.PlayAtStart = false;
        List<string> told = [];
        player.OnPlay.Add(() => told.Add("play"));
        player.OnEnd.Add(() => told.Add("end"));
        player.OnError.Add(told.Add);
        player.Play();
        player.Clip = Clip();
        player.Play();
        Assert.Equal(["there is no clip to play", "play"], told);
        Assert.Equal((0.3f, true), (player.Clip.Length, player.Playing));

        // Rows count from the bottom, so y = 1 lies in the coloured half and y = 6 in the white
        // one. The hex digits read alpha, blue, green, red.
        string Seen() => $"{screen.Texture!.GetPixel(8, 1).ToBytes():x} {screen.Texture.GetPixel(8, 6).ToBytes():x}";
        Assert.Equal("ff0000ff ffffffff", Seen());
        page.Frames(6); // of 0.02 s
        Assert.Equal(0.12, player.Time, 0.001);
        Assert.Equal("ff00ff00 ffffffff", Seen());
        player.Pause();
        page.Frames(10);
        Assert.Equal("ff00ff00 ffffffff", Seen());
        player.Play();
        // From 0.12 s, where the pause held it, five frames lead to 0.22 s, into the blue picture.
        // Going on tells no second "play", as the last line checks.
        page.Frames(5);
        Assert.Equal("ffff0000 ffffffff", Seen());
        player.Time = 0;
        Assert.Equal("ff0000ff ffffffff", Seen());
        page.Frames(20);
        Assert.Equal((false, "end"), (player.Playing, told[^1]));
        player.Loop = true;
        player.Play();
        // 16 frames are 0.32 s: the clip has wrapped round to 0.02 s and is red again, without an
        // "end".
        page.Frames(16);
        Assert.Equal("ff0000ff ffffffff", Seen());
        Assert.Equal(["play", "end", "play"], told[1..]);
    }
}
