namespace Ostra.Base;

/// <summary>Files as "file://" addresses, which scripts and web requests take beside those of the web.</summary>
static class FileAddress
{
    const string Scheme = "file://";

    public static string Of(string path) => Scheme + path;

    /// <summary>The path behind an address; a bare path is its own.</summary>
    public static string PathOf(string address) =>
        address.StartsWith(Scheme, StringComparison.OrdinalIgnoreCase) ? address[Scheme.Length..] : address;
}
