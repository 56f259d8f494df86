using System.Text;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace ryxTessolin.Plugins.Corvane.VemCore.Network;

public enum EHttpMethod { Get, Post }

/// <summary>What to ask a server for. Other addresses can stand in for the first one.</summary>
public class HttpData(string url)
{
    readonly List<string> m_urlList = [url];
    readonly StringBuilder m_getSB = new();
    JObject? jsonData;
    int m_urlIndex, m_maxRetryCount = 2, m_restRetryCount = 2;

    /// <summary>Milliseconds until the answer begins. How long it then takes doesn't matter, unless it falls silent.</summary>
    public int timeout = 5000;
    public string contentType = "application/json;charset=UTF-8";
    /// <summary>What is posted goes by the game's cipher.</summary>
    public bool isEncrypt = true;
    /// <summary>A longer answer is an error.</summary>
    public long MostBytes = 16 << 20;

    /// <summary>Whether the bytes of an answer may be taken from its address. If not, that is an error.</summary>
    public Func<string, byte[], bool>? Test;

    public EHttpMethod method { get; set; }

    /// <summary>How often each address is tried once more.</summary>
    public int retryCount { set => m_maxRetryCount = m_restRetryCount = value; }

    /// <summary>Empty without any data.</summary>
    public string body => jsonData?.ToString(Formatting.None) ?? "";

    public void AddPostData(string key, string? value) => (jsonData ??= [])[key] = value;
    public void AddPostData(string key, int value) => (jsonData ??= [])[key] = value;

    /// <summary>Every byte of the value is escaped.</summary>
    public void AddGetData(string key, string value)
    {
        m_getSB.Append(m_getSB.Length == 0 ? '?' : '&').Append(key).Append('=');
        foreach (byte each in Encoding.UTF8.GetBytes(value)) m_getSB.Append($"%{each:x2}");
    }

    public void AddCandidateUrl(string url) => m_urlList.Add(url);
    public string GetCurUrl() => m_urlList[m_urlIndex];
    public string GetSB() => m_getSB.ToString();

    /// <summary>The address isn't tried again.</summary>
    internal void GiveUpUrl() => m_restRetryCount = 0;

    /// <summary>Whether to try again, on the same address or on the next one.</summary>
    public bool CheckRetryUrl()
    {
        if (--m_restRetryCount >= 0) return true;
        if (m_urlIndex + 1 >= m_urlList.Count) return false;
        m_urlIndex++;
        m_restRetryCount = m_maxRetryCount;
        return true;
    }
}
