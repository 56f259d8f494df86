using System.Runtime.CompilerServices;

namespace ryxTessolin.Art;

/// <summary>
/// One riddle. Its first idea should be wrong, so that one sees why, and the answer should lie in the picture or in the question's words.
/// </summary>
/// <param name="Level">Where it comes, from 1 on. The last one's number is how many there are.</param>
/// <param name="Key">Names its pictures' folder and its texts.</param>
/// <param name="Hint">"help" and a number name a picture; "other" alone leaves the hint to the riddle.</param>
/// <param name="End">The last word, when it is solved.</param>
/// <param name="EndEffect">
/// PS_Emotion02 has hearts, 03 ideas, 04 soap bubbles, 05 petals, 06 music, 07 laughter, 08 clover, 09 fireworks. With 01 they take turns.
/// </param>
/// <param name="Template">The picture as it is played, 7.5 units wide; 6.6 above and below the middle are always seen.</param>
sealed record Riddle(int Level, string Key, Words Title, Words Hint, Words End, string EndEffect, string Template,
    Action<RiddlePainter>? Paint = null, [CallerFilePath] string File = "", [CallerLineNumber] int Line = 0)
{
    /// <summary>Where it is written.</summary>
    public Place Place => new(File, Line);
}
