/*
 * Checks two layout rules with a limit of 40 columns: no line is longer, and a short statement
 * stands on the line of its guard.
 */
using Ostra.Analyzers;

namespace Analyzers.Tests;

public class HandwritingTests
{
    /// <summary>
    /// The fourth row would need 43 columns when joined, so it may stay torn. A line that is long
    /// because of its string is excused.
    /// </summary>
    [Theory]
    [InlineData("if (a)\n    return;", "'return;' fits on the line before")]
    [InlineData("foreach (char c in s)\n    a = c == 'x';", "'a = c == 'x';' fits on the line before")]
    [InlineData("if (a) return;\nelse\n    a = true;", "'a = true;' fits on the line before")]
    [InlineData("if (a)\n    s = \"0123456789 0123456789 0123456\";", null)] // too long for one line
    [InlineData("if (a\n    && s != null)\n    return;", null)]
    [InlineData("if (a) // why\n    return;", null)]
    [InlineData("a = s == null || s.Length == 1 || s.Length == 2;", "this line has 48 columns; 40 are the most")]
    [InlineData("s = \"0123456789 0123456789 0123456789 0123456789\";", null)]
    public async Task Long_lines_and_torn_guards_are_refused(string code, string? message)
    {
        // The snippet starts at the line's first column, so its own length is what counts.
        string source = $"class C {{ void Test(bool a, string s) {{\n{code}\n}} }}";
        Assert.Equal(message is null ? [] : [message], await Analysis.Of(new HandwritingAnalyzer(), source, ("max_line_length", "40")));
    }
}
