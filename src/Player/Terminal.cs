using System.Text;

namespace Ostra.Player;

/// <summary>
/// What the program says on its standard output and error. Whoever listens there may go before the program, as a terminal does that is
/// closed: then nobody hears it, and nobody fails.
/// </summary>
sealed class Terminal(TextWriter to) : TextWriter
{
    public static void Open()
    {
        Console.SetOut(new Terminal(Console.Out));
        Console.SetError(new Terminal(Console.Error));
    }

    public override Encoding Encoding => to.Encoding;

    public override void Write(char letter) => Try(() => to.Write(letter));
    public override void Write(char[] letters, int from, int count) => Try(() => to.Write(letters, from, count));
    public override void Write(string? text) => Try(() => to.Write(text));
    public override void WriteLine(string? text) => Try(() => to.WriteLine(text));
    public override void Flush() => Try(to.Flush);

    static void Try(Action write)
    {
        try { write(); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { }
    }
}
