/*
 * Draws the tutorial's pages as small scenes, each a function in a list whose order gives the page
 * numbers. Run clips the canvas to a rounded card, lays the sky on it and then lets the page
 * paint. The pages place balls, cubs, stump and hand through the helpers below, which move and
 * scale the painters of BubblePictures. Places are written in the card's pixels, so parts of a
 * scene that belong together have to be moved together.
 */
namespace BrylloEnter.Art;

/// <summary>What the pages before some levels show, in the order of their numbers.</summary>
sealed class BubbleTutorial : Generator
{
    const int Width = 720, Height = 420;

    public override void Run(GeneratorOutput output)
    {
        // A page's place in the list is its number, so one inserted in the middle renumbers those
        // after it.
        Action<SKCanvas>[] pages =
        [
            static c => // three of a colour burst
            {
                // Seven balls from 115 in steps of 82 end at 607, which centres the row on the
                // card of 720. The second row holds one ball less, as it starts half a step
                // further in.
                Rows(c, 115, 20, "1133311", "113311");
                Way(c, (360, 330), (335, 180));
                Ball(c, 318, 300, 3);
                Hand(c, 420, 255);
            },
            static c => // walls send the ball back
            {
                Rows(c, 115, 20, "3311155", "331155");
                c.DrawRect(640, 0, 40, Height, Fill(Palette.Wood));
                // The bend at 630 leaves room for a dot's radius of 8 before the wall at 640.
                Way(c, (330, 350), (630, 230), (430, 150));
                Ball(c, 288, 310, 1);
            },
            static c => // what hangs loose falls
            {
                Rows(c, 115, 10, "2233322");
                foreach ((float x, float y, int color) in ((float, float, int)[])
                    [(240, 190, 1), (330, 235, 5), (415, 200, 1), (285, 310, 4), (380, 320, 4)])
                {
                    // A ball is about 84 wide here, so x + 42 is its middle, and the stroke ends 8
                    // pixels above it.
                    Stroke(c, SKColors.White.WithAlpha(170), 8, FormattableString.Invariant($"M{x + 42} {y - 40} V{y - 8}"));
                    Ball(c, x, y, color);
                }
            },
            static c => // a click swaps the balls
            {
                Stump(c);
                // The ball's middle comes to x 360, the same as the bowl's, and it is drawn after
                // the stump to lie in front of it.
                Ball(c, 318, 130, 1);
                Ball(c, 150, 240, 3);
                Stroke(c, SKColors.White, 12, "M200 220 Q220 130 300 140 M300 140 l-26 -20 M300 140 l-22 24 M350 240 Q300 320 250 300 M250 300 l30 -12 M250 300 l14 28");
                Hand(c, 400, 190);
            },
            static c => // cubs fall free
            {
                Rows(c, 115, 10, "5533355", "..*.....");
                BubblePictures.Bear(c, 500, 300, 0.9f, Palette.Wood);
                Way(c, (330, 190), (400, 230), (450, 280));
            },
            static c => // the ball of all colours
            {
                Rows(c, 115, 20, "1144355", "114355");
                Picture(c, 290, 260, 1.5f, BubblePictures.Rainbow);
            },
            static c => // a third ball to choose from
            {
                Stump(c);
                Ball(c, 318, 130, 1);
                Ball(c, 180, 220, 3);
                Ball(c, 80, 280, 5);
            },
            static c => // the whole way
            {
                Rows(c, 115, 20, "2211122", "221122");
                c.DrawRect(40, 0, 40, Height, Fill(Palette.Wood));
                Way(c, (360, 370), (90, 250), (320, 176));
                c.DrawCircle(330, 176, 36, Line(SKColors.White, 7));
            },
            static c => // large groups fill the stars
            {
                Rows(c, 115, 30, "1333331", "133331");
                for (int i = 0; i < 3; i++) Picture(c, 190 + i * 120, 250, 1.1f, BubblePictures.GoldStar);
            },
            static c => // gems are there to be spent
            {
                for (int i = 0; i < 3; i++) Picture(c, 130 + i * 140, 60, 1.1f, BubblePictures.Gem);
                Stroke(c, SKColors.White.WithAlpha(170), 9, "M336 190 V236 M336 236 l-20 -22 M336 236 l20 -22");
                Picture(c, 290, 260, 1, BubblePictures.Rainbow);
            },
            static c => // moves that are left fly up
            {
                Stump(c);
                foreach ((float x, float y, int color) in ((float, float, int)[])
                    [(150, 60, 1), (250, 20, 5), (400, 30, 3), (500, 90, 2), (320, 110, 4)]) Ball(c, x, y, color);
            },
            static c => // look for what holds the most
            {
                Rows(c, 115, 0, "2233322", "..11...", "..515...", "..44...", "...*....");
                // The frame has pixel places of its own and doesn't follow Rows; whoever moves the
                // rows has to move it too.
                Stroke(c, SKColors.White, 9, "M190 40 H520 V130 H190 Z");
            },
            static c => // colours that are gone don't come back
            {
                Rows(c, 115, 20, "1155511", "115511");
                Ball(c, 250, 260, 1);
                Ball(c, 350, 260, 5);
                Ball(c, 470, 260, 3);
                // The cross has its middle at (513, 303), that of the red ball at 470, 260, and
                // must come after it to strike it out.
                Stroke(c, Palette.Red, 14, "M466 256 L560 350 M560 256 L466 350");
            },
        ];
        for (int i = 0; i < pages.Length; i++)
            output.Picture($"casualgame/bryllo/art/page{i + 1:00}.png", Width, Height, c =>
            {
                // The clip comes first, so that sky and page are both cut at the round corners.
                c.ClipRoundRect(new(SKRect.Create(0, 0, Width, Height), 36, 36), SKClipOperation.Intersect, true);
                Down(c, new(0, 0, Width, Height), 0, Height, new(0x9c, 0xcf, 0xe6), new(0xd8, 0xee, 0xe6));
                // This reads the loop's own i, so the output has to draw the page before the loop
                // goes on.
                pages[i](c);
            });
    }

    /// <summary>
    /// Scales about the picture's upper left corner, which stays at (x, y); Restore gives the next
    /// picture an unchanged canvas.
    /// </summary>
    static void Picture(SKCanvas c, float x, float y, float size, Action<SKCanvas> draw)
    {
        c.Save();
        c.Translate(x, y);
        c.Scale(size);
        draw(c);
        c.Restore();
    }

    /// <summary>
    /// 0.88 brings a ball of 94 pixels to about 83, close to the step of 82 in Rows, so neighbours
    /// touch.
    /// </summary>
    static void Ball(SKCanvas c, float x, float y, int color) => Picture(c, x, y, 0.88f, c => BubblePictures.Ball(c, color));

    /// <summary>Balls by their numbers, cubs by stars.</summary>
    static void Rows(SKCanvas c, float x, float y, params string[] rows)
    {
        for (int row = 0; row < rows.Length; row++)
            for (int i = 0; i < rows[row].Length; i++)
            {
                char what = rows[row][i];
                // x is the middle of the first ball in an even row, y the top of the first row.
                // With x 115 the first ball's left edge is at 74, in an odd row at 115.
                float at = x + i * 82 - 41 + (row & 1) * 41;
                if (what == '*') Picture(c, at, y + row * 71, 0.88f, BubblePictures.CubInBubble);
                else if (what != '.') Ball(c, at, y + row * 71, what - '0');
            }
    }

    static void Way(SKCanvas c, params (float X, float Y)[] points)
    {
        for (int i = 1; i < points.Length; i++)
        {
            Vector2 from = new(points[i - 1].X, points[i - 1].Y), to = new(points[i].X, points[i].Y);
            // Dots lie 28 apart from the start of a leg and stop short of its end, where the next
            // leg sets its own first dot. From (360, 330) to (335, 180) it is about 152, which
            // gives six dots, the last at 140. Two equal points give none, so there is no division
            // by zero.
            for (float way = 0, all = Vector2.Distance(from, to); way < all; way += 28)
            {
                Vector2 at = Vector2.Lerp(from, to, way / all);
                c.DrawCircle(at.X, at.Y, 8, Fill(SKColors.White));
            }
        }
    }

    /// <summary>
    /// The stump's middle is at 128 of its own pixels, so 232 puts it at 360, the middle of the
    /// card.
    /// </summary>
    static void Stump(SKCanvas c) => Picture(c, 232, 190, 1, BubblePictures.Stump);
    static void Hand(SKCanvas c, float x, float y) => Picture(c, x, y, 0.8f, BubblePictures.Hand);
}
