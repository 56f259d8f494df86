using System.Text;

namespace Ostra.Base;

/// <summary>What a download needs of a response header.</summary>
public class HttpHeader
{
    public long ResponseStatusCode;
    public string? Location;
    public bool IsGzip;
    public string? ContentType;
    public string? Charset;
    public long ContentLength;
    public bool IsChunk;
    public StringBuilder? Cookies;

    /// <summary>Whether the body that follows can be taken; no redirection, compression or chunk is.</summary>
    public WEB_REQ_CODE Result =>
        ResponseStatusCode is not (200 or 206) ? WEB_REQ_CODE.HttpError
        : IsGzip ? WEB_REQ_CODE.NotSupportGzip
        : IsChunk ? WEB_REQ_CODE.NotSupportChunk
        : !HttpUtil.IsNullOrWhiteSpace(Location) ? WEB_REQ_CODE.NotSupportRedirection
        : WEB_REQ_CODE.Success;
}
