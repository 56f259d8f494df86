/*
 * Generates the puzzle's models, pictures and sounds in three steps, which share only the output
 * they write to. Models are put together from turned profiles, balls, rings and boxes and saved as
 * markup; pictures are drawn on canvases, two of them with a settings file beside them; effects
 * are short formulas played through Synth. The local Save functions add folder and extension to a
 * name.
 */
namespace SnarvelMiniGame.Art;

/// <summary>What the rope puzzle looks and sounds like. Ropes, plugs and places are white: the game gives them their colours.</summary>
sealed class RopePuzzleArt : Generator
{
    const string Art = "casualgame/snarvel/art/", Sounds = "casualgame/snarvel/game/art/sounds/";

    static readonly Color White = Color.White, Dark = new(0.2f, 0.17f, 0.26f), Wood = new(0.93f, 0.78f, 0.6f),
        Metal = new(0.82f, 0.84f, 0.9f),
        Black = new(0.2f, 0.2f, 0.26f), Gold = new(1, 0.8f, 0.32f);

    public override void Run(GeneratorOutput output)
    {
        Models(output);
        Pictures(output);
        Effects(output);
    }

    static void Models(GeneratorOutput output)
    {
        // In a turned profile each pair is a distance from the axis and a height. Heights 0 to 3,
        // shifted by -1.5, put the rod's middle at the origin, and the balls at 1.55 cover its
        // ends.
        Save("bar", new Model().Turned(new(0, -1.5f, 0), Wood, 28, (0, 0), (0.13f, 0.01f), (0.15f, 0.05f), (0.15f, 2.95f), (0.13f, 2.99f),
            (0, 3))
            .Ball(new(0, -1.55f, 0), new(0.21f), Wood, 24).Ball(new(0, 1.55f, 0), new(0.21f), Wood, 24));
        Save("hook", new Model().Turned(default, White, 32, (0, -0.26f), (0.13f, -0.26f), (0.175f, -0.29f), (0.185f, -0.25f),
            (0.17f, -0.1f), (0.19f, 0.02f),
            (0.17f, 0.14f), (0.11f, 0.2f), (0, 0.22f)));
        // The dark part starts at 0.19 and 0.16, just where the white rim ends, so the hollow
        // joins it without a gap.
        Save("cup", new Model().Turned(default, White, 36, (0, -0.4f), (0.27f, -0.4f), (0.31f, -0.36f), (0.31f, -0.3f), (0.24f, -0.24f),
            (0.24f, 0.0f),
                (0.29f, 0.05f), (0.29f, 0.12f), (0.25f, 0.16f), (0.19f, 0.16f))
            .Turned(default, Dark, 36, (0.19f, 0.16f), (0.17f, -0.05f), (0, -0.05f)));
        Save("plug", new Model().Turned(default, Metal, 24, (0, -0.66f), (0.07f, -0.64f), (0.1f, -0.58f), (0.1f, -0.4f))
            .Turned(default, White, 28, (0.1f, -0.42f), (0.185f, -0.42f), (0.185f, -0.37f), (0.1f, -0.37f)));
        Save("collar", new Model().Turned(default, White, 28, (0.1f, -0.13f), (0.15f, -0.11f), (0.15f, -0.03f), (0.12f, 0.0f), (0, 0.01f)));
        // With plug and collar at the same origin it closes the space between them: it begins at
        // -0.38, below the plug ring's top at -0.37, and ends at -0.12, above the collar's foot at
        // -0.13.
        Save("grip", new Model().Turned(default, White, 32, (0.1f, -0.38f), (0.17f, -0.37f), (0.19f, -0.33f), (0.19f, -0.18f),
            (0.16f, -0.13f), (0.1f, -0.12f)));
        Save("nut", new Model().Turned(default, White, 28, (0.09f, -0.48f), (0.13f, -0.47f), (0.13f, -0.42f), (0.09f, -0.41f)));
        Save("knot", new Model().Ball(default, new(0.13f, 0.1f, 0.13f), White, 20).Ring(default, 0.1f, 0.05f, White));
        // At height 0.22 the ball of radius 0.27 still reaches about 0.16 from the axis, so the
        // neck's foot of 0.11 is sunk in it.
        Save("bomb", new Model().Ball(default, new(0.27f), Black, 26).Turned(new(0, 0.22f, 0), Metal, 20, (0.11f, 0), (0.11f, 0.08f),
            (0.07f, 0.1f), (0, 0.1f)));
        // Centre and radius are both 0.12, so the arc's end at half a turn lies at x 0 and height
        // 0.32, the top of the bomb's neck.
        Save("fuse", new Model().Ring(new(0.12f, 0.32f, 0), 0.12f, 0.03f, White, 0.1f, 0.5f));
        // The shaft runs from -0.32 up to 0.02, the lowest point of the ring's centre line: 0.13
        // less 0.11.
        Save("key", new Model().Ring(new(0, 0.13f, 0), 0.11f, 0.042f, White).Turned(new(0, -0.32f, 0), White, 16, (0, 0), (0.04f, 0.01f),
            (0.04f, 0.34f))
            .Box(new(0.08f, -0.27f, 0), new(0.11f, 0.05f, 0.06f), White).Box(new(0.07f, -0.17f, 0), new(0.09f, 0.05f, 0.06f), White));
        Save("padlock", new Model().Box(default, new(0.4f, 0.32f, 0.16f), White).Ball(new(0, 0.02f, -0.08f), new(0.05f, 0.05f, 0.02f),
            Dark, 14)
            .Box(new(0, -0.05f, -0.085f), new(0.035f, 0.1f, 0.01f), Dark));
        Save("shackle", new Model().Ring(new(0, 0.18f, 0), 0.12f, 0.038f, Metal, 0, 0.5f));
        // The lower box reaches up to -2.2 plus 2.05, or -0.15, exactly the underside of the
        // board.
        Save("shelf", new Model().Box(default, new(8, 0.3f, 1.3f), new(0.8f, 0.66f, 0.56f)).Box(new(0, -2.2f, 0.3f), new(8, 4.1f, 0.5f),
            new(0.56f, 0.46f, 0.64f)));
        Save("wall", new Model().Box(default, new(40, 40, 0.1f), White));

        void Save(string name, Model model) => output.Markup($"{Art}{name}.xml", model.ToElement());
    }

    static void Pictures(GeneratorOutput output)
    {
        output.Picture($"{Art}scrap.png", 32, 32, static c => c.DrawRoundRect(3, 7, 26, 18, 4, 4, Fill(SKColors.White)));
        output.Picture($"{Art}glow.png", 64, 64, static c =>
            Glow(c, 32, 32, 32, SKColors.White));
        output.Picture($"{Art}star.png", 64, 64, static c =>
            Shape(c, SKColors.White, "M32 2 L40 23 L62 24 L45 38 L51 60 L32 47 L13 60 L19 38 L2 24 L24 23 Z"));
        output.Picture($"{Art}thread.png", 32, 32, static c =>
        {
            c.Clear(SKColors.White);
            // Stripes at 0, 8, 16 and 24 divide the 32 pixels evenly, so the repeated picture
            // shows no seam.
            for (int y = 0; y < 32; y += 8) c.DrawRect(0, y, 32, 3, Fill(new(150, 150, 160)));
        });
        output.Text($"{Art}thread.png.xml", """<Texture wrap="Repeat"/>""");
        output.Picture($"{Art}panel.png", 96, 96, static c => c.DrawRoundRect(0, 0, 96, 96, 36, 36, Fill(SKColors.White)));
        // The border equals the corner radius of 36, so stretching changes only the middle 24
        // pixels and the corners stay round.
        output.Text($"{Art}panel.png.xml", """<Texture><sprite name="panel" area="0 0 96 96" border="36 36 36 36"/></Texture>""");
        output.Picture($"{Art}play.png", 96, 96, static c =>
            Shape(c, SKColors.White, "M28 16 Q28 10 34 13 L80 43 Q86 48 80 53 L34 83 Q28 86 28 80 Z"));
        output.Poster("ropes", Poster);
        output.Picture($"{Art}pen.png", 96, 96, static c =>
        {
            Shape(c, SKColors.White, "M16 80 L22 58 L62 18 L78 34 L38 74 Z");
            Shape(c, SKColors.White, "M66 14 L72 8 Q76 5 80 8 L88 16 Q91 20 88 24 L82 30 Z");
        });
    }

    /// <summary>For the home screen: three ropes that wind round each other between their plugs.</summary>
    static void Poster(SKCanvas c)
    {
        c.DrawRect(0, 0, 800, 480, Round(400, 200, 560, new(0xc9, 0xb0, 0xdc), new(0x86, 0x68, 0xa6)));
        c.DrawRect(0, 404, 800, 76, Fill(new(0x6a, 0x4e, 0x86)));
        SKColor red = new(0xff, 0x4f, 0x5e), blue = new(0x2f, 0x9d, 0xff), yellow = Palette.Gold;
        (SKColor Color, string Way)[] parts = // those further behind first
        [
            (yellow, "M620 60 C620 170 560 170 470 190 C380 210 330 240 300 300"), (blue, "M400 60 C400 150 250 170 250 250"),
            (red, "M180 60 C180 160 320 150 400 210 C470 260 540 260 540 330"), (blue, "M250 250 C250 330 380 330 470 300"),
            (yellow, "M300 300 C270 350 180 350 180 420"), (blue, "M470 300 C560 270 620 320 620 420"),
            (red, "M540 330 C540 380 400 350 400 420"),
        ];
        // A later part covers an earlier one where they cross, and as each rope is cut into parts
        // it can pass over at one place and under at another. The strokes narrow from 52 to 7:
        // outline, shade, colour and shine.
        foreach ((SKColor color, string way) in parts)
        {
            Stroke(c, Palette.Ink, 52, way);
            Stroke(c, Darker(color, 0.8f), 40, way);
            Stroke(c, color, 30, way);
            Stroke(c, SKColors.White.WithAlpha(110), 7, way);
        }
        (SKColor Color, float X)[] ends = [(red, 180), (blue, 400), (yellow, 620)];
        // Plugs come after the ropes to hide their ends: at 24 the body reaches down to 72 and
        // covers the starts at 60.
        foreach ((SKColor color, float x) in ends) Plug(color, x, 24);
        Plug(yellow, 180, 392);
        Plug(red, 400, 392);
        Plug(blue, 620, 392);

        void Plug(SKColor color, float x, float y) => Outlined(c, 6, c =>
        {
            c.Translate(x, y);
            Solid(c, color, "M-42 0 H42 V34 Q42 48 28 48 H-28 Q-42 48 -42 34 Z", 7);
            Solid(c, Palette.Steel, "M-50 -10 H50 V8 H-50 Z", 4);
        });
    }

    static void Effects(GeneratorOutput output)
    {
        Save("chainupdown3", 0.3, static s =>
        {
            s.Noise(0, 0.04, 0.7, 0, 0.2, static t => Math.Exp(-t * 120));
            // The pitch is the slope of the phase (260 + 900t)t, which is 260 + 1800t: it rises
            // from 260 Hz to about 760 at the end.
            s.Play(0, 0.28, 0.8, 0, static t => Math.Sin((260 + 900 * t) * t * Math.Tau) * Math.Exp(-t * 18));
        });
        Save("chainfinish", 0.9, static s =>
        {
            for (int i = 0; i < 14; i++) s.Noise(i * 0.05, 0.04, 0.4 + i * 0.03, 0, 0.25, static t => Math.Exp(-t * 110));
            // The pitch climbs from 300 to 1100 Hz, the slope being 300 + 1000t, and the sound
            // swells for an eighth of a second while it fades.
            s.Play(0, 0.8, 0.5, 0, static t => Math.Sin((300 + 500 * t) * t * Math.Tau) * Math.Min(1, t * 8) * Math.Exp(-t * 3));
        });
        Save("chainfinish2", 1.2, static s =>
        {
            int[] notes = [76, 81, 88];
            for (int i = 0; i < notes.Length; i++) s.Bell(i * 0.07, notes[i], 0.5, 0, 0.9);
        });
        Save("explosion_slime", 0.9, static s =>
        {
            s.Drum(0, 1);
            s.Noise(0, 0.7, 1, 0, 0.85, static t => Math.Exp(-t * 7));
            // The bracket divided by 7 adds up a fading pitch over time, so the tone falls from
            // 180 Hz to about 89 after 0.1 seconds.
            s.Play(0, 0.8, 0.9, 0, static t => Math.Sin(90 * (1 - Math.Exp(-t * 7)) / 7 * Math.Tau * 2) * Math.Exp(-t * 5));
        });

        void Save(string name, double seconds, Action<Synth> play, double loudness = Loudness.Effect) =>
            output.Sound($"{Sounds}{name}.wav", seconds, play, loudness);
    }
}
