using System.Globalization;
using System.Text;

namespace Ostra.Base;

/// <summary>The request text and the header lines of the download client.</summary>
public static class HttpUtil
{
    /// <summary>The servers are tuned to exactly these lines: the host goes without its port, the range is always there.</summary>
    public static byte[] BuildHeaders(Uri uri, Task task, StringBuilder? cookies)
    {
        StringBuilder text = new StringBuilder(1024)
            .Append("GET ").Append(uri.PathAndQuery).Append(" HTTP/1.1\r\n")
            .Append("Accept: text/html, application/xhtml+xml, */*\r\n")
            .Append("Referer: ").Append(uri.AbsoluteUri).Append("\r\n")
            .Append("Accept-Language: zh-CN\r\n")
            .Append("User-Agent: Mozilla/5.0 (compatible; MSIE 9.0; Windows NT 6.1; WOW64; Trident/5.0)\r\n")
            .Append("Accept-Encoding: gzip, deflate\r\n")
            .Append("Host: ").Append(uri.Host).Append("\r\n")
            .Append("Connection: Keep-Alive\r\n")
            .Append("Cache-Control: no-cache\r\n")
            .Append(cookies)
            .Append("Range:bytes=").Append(task.StartPos).Append('-');
        if (task.EndPos >= task.StartPos) text.Append(task.EndPos);
        return Encoding.UTF8.GetBytes(text.Append("\r\n\r\n").ToString());
    }

    /// <summary>Takes one header line, line end included, into the record; lines that no download needs are passed over.</summary>
    public static void SetThisHeaders(string headText, HttpHeader httpHeader)
    {
        if (IsNullOrWhiteSpace(headText)) throw new ArgumentException("'WithHeadersText' cannot be empty.");

        if (Starts("HTTP"))
        {
            string[] parts = headText.Split(' ');
            if (parts.Length >= 2) httpHeader.ResponseStatusCode = Number(parts[1]);
        }
        else if (Starts("Set-Cookie:")) (httpHeader.Cookies ??= new()).Append(headText);
        else if (Starts("Location:")) httpHeader.Location = headText[9..].Trim();
        else if (Starts("Content-Encoding:")) httpHeader.IsGzip |= headText.Contains("gzip", StringComparison.OrdinalIgnoreCase);
        else if (Starts("Content-Type:")) SetContentType(headText[13..], httpHeader);
        else if (Starts("Content-Length:")) httpHeader.ContentLength = Number(headText[15..]);
        else if (Starts("Transfer-Encoding:"))
            httpHeader.IsChunk |= headText.Trim().EndsWith("chunked", StringComparison.OrdinalIgnoreCase);

        bool Starts(string name) => headText.StartsWith(name, StringComparison.OrdinalIgnoreCase);
        static long Number(string text) => long.Parse(text, NumberStyles.Integer, CultureInfo.InvariantCulture);
    }

    static void SetContentType(string value, HttpHeader httpHeader)
    {
        foreach (string piece in value.Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
            if (piece.Contains("charset=", StringComparison.OrdinalIgnoreCase)) httpHeader.Charset = piece[8..];
            else if (piece.Contains('/')) httpHeader.ContentType = piece;
    }

    public static bool IsNullOrWhiteSpace(string? text) => string.IsNullOrWhiteSpace(text);
}
