/*
 * Turns each frame's input events into timed text lines, in the words that InputReplay reads.
 * Advance must be called once for each frame, even one without input, because the time on a line
 * is the sum of all lengths given so far.
 */
using System.Globalization;

namespace Engine;

/// <summary>Writes what a person does as a file that <see cref="InputReplay"/> plays.</summary>
public sealed class InputRecorder(TextWriter writer) : IDisposable
{
    double now;

    /// <summary>Writes the frame that was just stepped, of that length.</summary>
    public void Advance(double seconds)
    {
        now += seconds;
        foreach (ref readonly InputEvent e in Input.Events)
            if (Line(e) is { } line) writer.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{now:0.###} {line}"));
    }

    public void Dispose() => writer.Dispose();

    static string? Line(in InputEvent e)
    {
        string place = string.Create(CultureInfo.InvariantCulture, $"{e.Position.X:0.##} {e.Position.Y:0.##}");
        // The replay takes either a button or a finger here, so a further finger hides the button.
        // The left button adds nothing, since a missing word reads back as button 0, finger 0.
        string pointer = e.Finger > 0 ? $" finger {e.Finger}" : e.Button switch { 1 => " right", 2 => " middle", _ => "" };
        return e.Kind switch
        {
            InputKind.Move => $"move {place}{pointer}",
            InputKind.Press => $"press {place}{pointer}",
            InputKind.Release => $"release {place}{pointer}",
            InputKind.Wheel => $"wheel {place}",
            InputKind.KeyDown when !e.Repeat => $"keydown {e.Key}",
            InputKind.KeyUp => $"keyup {e.Key}",
            InputKind.Text => $"type {e.Text}",
            InputKind.Compose => $"compose {e.Caret} {e.Text}",
            InputKind.Shake => e.On ? "shake on" : "shake off",
            _ => null, // the system's key repeat
        };
    }
}
