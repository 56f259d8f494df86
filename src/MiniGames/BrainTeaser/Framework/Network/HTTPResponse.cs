namespace ryxTessolin.Plugins.Corvane.VemCore.Network;

public class HTTPResponse
{
    /// <summary>None without an answer.</summary>
    public byte[]? data;
    public string? responseStr;
    public string? error;

    public string? Response { get => responseStr; set => responseStr = value; }
    /// <summary>Empty or none after a success.</summary>
    public string? Error { get => error; set => error = value; }
    /// <summary>The address that was asked last.</summary>
    public string Url { get; set; } = "";

    public string? GetResponseText() => responseStr;
}
