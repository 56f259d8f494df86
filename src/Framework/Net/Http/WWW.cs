using System.Globalization;

namespace Ostra.Base;

/// <summary>A bundle in the engine's cache.</summary>
public readonly record struct CachedAssetBundle(string name, UInt128 hash);

/// <summary>
/// One download to wait for in a routine and to read afterwards as bytes, text, picture or bundle. It starts with the
/// constructor. Main thread only; dispose of it when everything has been read.
/// </summary>
public class WWW : IWait, IDisposable
{
    public const int TIME_OUT = 5;
    internal const int MostOfBundle = 256 << 20;
    const int BundleTimeOut = 20;

    public static bool EnableWWW_Http; // for scripts

    /// <summary>Bytes beyond which the bundle cache loses its oldest files.</summary>
    public static long BundleCacheSize = 600 << 20;

    readonly Engine.WebRequest? _uwr;
    readonly string? place; // of the bundle in the cache
    readonly bool cached; // it was there already
    readonly uint crc;
    Bundle? _assetBundle;
    Dictionary<string, string>? _responseHeaders;
    public int threadPriority;
    public float lastProcess;
    public float lastProcessTime;

    public WWW()
    {
    }

    public WWW(string url, int timeout)
    {
        lastProcessTime = Clock.RealTime;
        _uwr = Start(url, timeout);
    }

    /// <summary>A bundle from the cache, or from the address and then in the cache.</summary>
    public WWW(string url, string name, UInt128 hash, uint crc)
    {
        this.crc = crc;
        place = SafePath.Inside(ContentFolders.Current.WebCache, $"{name.Split('.')[0]}/{hash:x32}/__data");
        cached = GameFiles.Exists(place);
        _uwr = Start(cached ? place! : url, BundleTimeOut, MostOfBundle);
        lastProcessTime = Clock.RealTime;
    }

    /// <param name="hash">In hexadecimal digits.</param>
    public WWW(string url, string name, string hash, uint crc) : this(url, name, Hash(hash), crc)
    {
    }

    static UInt128 Hash(string digits) =>
        UInt128.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out UInt128 hash) ? hash : 0;

    /// <summary>More bytes than this are an error.</summary>
    public long MostBytes
    {
        set => Request.MostBytes = value;
    }

    public static WWW LoadFromCacheOrDownload(string url, CachedAssetBundle cachedBundle, uint crc) =>
        new(url, cachedBundle.name, cachedBundle.hash, crc);

    public bool isDone => Request.Done;
    public bool keepWaiting => !isDone;
    bool IWait.Waiting => keepWaiting;
    public string url => Request.Url;
    public float progress => Request.Progress;
    public float uploadProgress => Request.UploadProgress;
    public int bytesDownloaded => (int)Request.DownloadedBytes;

    /// <summary>A server sends what was asked for, not only a word about why it can't.</summary>
    internal bool IsComing => Request is { StatusCode: > 0 and < 400, DownloadedBytes: > 0 };

    /// <summary>By a server, with whatever.</summary>
    internal bool Answered => Request.StatusCode != 0;

    /// <summary>None while the download runs and when the answer's code is below 400.</summary>
    public string? error =>
        !isDone ? null
        : Request.NetworkError ? Request.Error
        : Request.StatusCode <= 399 ? null
        : $"{Request.StatusCode} {GetStatusCodeName(Request.StatusCode)}";

    public byte[] bytes => WaitUntilDoneIfPossible() ? Request.Data : [];
    public string text => WaitUntilDoneIfPossible() ? Request.Text : "";

    public Bundle? assetBundle
    {
        get
        {
            if (_assetBundle == null && bytes is { Length: > 0 } data)
            {
                _assetBundle = Bundle.Open(data, crc);
                bool opened = _assetBundle != null;
                if (place is not null && opened != cached) Keep(opened ? data : null);
            }
            return _assetBundle;
        }
    }

    public Texture? texture => CreateTextureFromDownloadedData(false);
    public Texture? textureNonReadable => CreateTextureFromDownloadedData(true);

    public Dictionary<string, string> responseHeaders
    {
        get
        {
            if (!isDone) return [];
            if (_responseHeaders is not null) return _responseHeaders;
            _responseHeaders = new(StringComparer.OrdinalIgnoreCase);
            if (Request.ResponseHeaders is not { } headers) return _responseHeaders;
            foreach ((string name, string value) in headers) _responseHeaders[name] = value;
            _responseHeaders["STATUS"] = $"HTTP/1.1 {Request.StatusCode} {GetStatusCodeName(Request.StatusCode)}";
            return _responseHeaders;
        }
    }

    Engine.WebRequest Request => _uwr ?? throw new InvalidOperationException("this WWW was made without an address");

    /// <summary>Waits in place for files; what comes over the network must be waited for in a routine.</summary>
    public bool WaitUntilDoneIfPossible()
    {
        if (isDone) return true;
        if (url.StartsWith("file://", StringComparison.OrdinalIgnoreCase))
        {
            Request.Block();
            return true;
        }
        Log.Error("You are trying to load data from a www stream which has not completed the download yet.\n" +
            "You need to yield the download or wait until isDone returns true.");
        return false;
    }

    /// <summary>A small empty picture while the download runs, none after a network error.</summary>
    public Texture? CreateTextureFromDownloadedData(bool markNonReadable)
    {
        if (!WaitUntilDoneIfPossible()) return new(2, 2);
        if (Request.NetworkError) return null;
        Texture picture = new(2, 2);
        Decode(picture);
        return picture;
    }

    public void LoadImageIntoTexture(Texture texture)
    {
        if (!WaitUntilDoneIfPossible()) return;
        if (Request.NetworkError) Log.Error("Cannot load image: download failed");
        else Decode(texture);
    }

    /// <summary>Notes when the progress last moved, for callers that lose patience.</summary>
    public void CheckTimeOut()
    {
        if (Math.Abs(progress - lastProcess) <= 1e-6f * Math.Max(progress, lastProcess)) return;
        lastProcess = progress;
        lastProcessTime = Clock.RealTime;
    }

    public void Dispose() => _uwr?.Dispose();

    public static string GetStatusCodeName(int statusCode) => statusCode switch
    {
        200 => "OK",
        201 => "Created",
        202 => "Accepted",
        203 => "Non-Authoritative Information",
        204 => "No Content",
        205 => "Reset Content",
        206 => "Partial Content",
        300 => "Multiple Choices",
        301 => "Moved Permanently",
        302 => "Found",
        303 => "See Other",
        304 => "Not Modified",
        305 => "Use Proxy",
        307 => "Temporary Redirect",
        400 => "Bad Request",
        401 => "Unauthorized",
        402 => "Payment Required",
        403 => "Forbidden",
        404 => "Not Found",
        405 => "Method Not Allowed",
        406 => "Not Acceptable",
        407 => "Proxy Authentication Required",
        408 => "Request Time-out",
        409 => "Conflict",
        410 => "Gone",
        411 => "Length Required",
        412 => "Precondition Failed",
        413 => "Request Entity Too Large",
        414 => "Request-URI Too Large",
        415 => "Unsupported Media Type",
        416 => "Requested range not satisfiable",
        417 => "Expectation Failed",
        500 => "Internal Server Error",
        501 => "Not Implemented",
        502 => "Bad Gateway",
        503 => "Service Unavailable",
        504 => "Gateway Time-out",
        505 => "HTTP Version not supported",
        _ => "",
    };

    /// <summary>Name, value, name, value and so on.</summary>
    public static string[]? FlattenedHeadersFrom(Dictionary<string, string>? headers) =>
        headers is null ? null : [.. headers.SelectMany(header => new[] { header.Key, header.Value })];

    /// <summary>Header lines by their names in capitals; the status line under "STATUS".</summary>
    public static Dictionary<string, string> ParseHTTPHeaderString(string? input)
    {
        if (input is null) throw new ArgumentException("input was null to ParseHTTPHeaderString");
        Dictionary<string, string> headers = new(StringComparer.OrdinalIgnoreCase);
        using StringReader lines = new(input);
        for (bool first = true; lines.ReadLine() is { } line; first = false)
        {
            if (first && line.StartsWith("HTTP", StringComparison.Ordinal))
            {
                headers["STATUS"] = line;
                continue;
            }
            int colon = line.IndexOf(": ", StringComparison.Ordinal);
            if (colon < 0) continue;
            string name = line[..colon].ToUpper(CultureInfo.InvariantCulture);
            string value = line[(colon + 2)..];
            headers[name] = headers.TryGetValue(name, out string? earlier) ? $"{earlier},{value}" : value;
        }
        return headers;
    }

    static Engine.WebRequest Start(string url, int timeout, long mostBytes = Engine.WebRequest.MostInMemory)
    {
        Engine.WebRequest request = Engine.WebRequest.Get(url);
        (request.Timeout, request.MostBytes) = (timeout, mostBytes);
        return request.Send();
    }

    void Decode(Texture into)
    {
        try
        {
            into.Replace(Texture.Load(Request.Data, url));
        }
        catch (InvalidDataException e)
        {
            Log.Error(e.Message);
        }
    }

    // None for a damaged file: the next request then downloads the bundle.
    void Keep(byte[]? data)
    {
        try
        {
            if (data is null)
            {
                GameFiles.Delete(place!);
                return;
            }
            WholeFile.Write(place!, data);
            long size = 0;
            string[] files = GameFiles.List(ContentFolders.Current.WebCache, "__data", SearchOption.AllDirectories);
            foreach (FileInfo file in files.Select(static path => new FileInfo(path)).OrderByDescending(file => file.LastWriteTimeUtc))
                if ((size += file.Length) > BundleCacheSize) GameFiles.Delete(file.FullName);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"the bundle cache can't hold {place}: {e.Message}");
        }
    }
}
