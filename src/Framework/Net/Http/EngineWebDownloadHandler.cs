namespace Ostra.Base;

/// <summary>Passes the body of an engine request on as events, on the main thread.</summary>
public class EngineWebDownloadHandler() : WebReceiver(BUFFER_SIZE)
{
    public const int BUFFER_SIZE = 16384;

    public event Action? CompleteEvent;
    public event Action<int>? ReceiveDownloadLengthEvent;
    public event EventHandler<EngineWebRequestReceiveArgs>? ReceiveDataEvent;

    public override bool Receive(byte[] data, int length)
    {
        if (data is not { Length: > 0 })
        {
            Log.Error("CEngineWebRequest ReceivedData null ");
            return false;
        }
        ReceiveDataEvent?.Invoke(this, new(data, length));
        return true;
    }

    public override void ReceiveLength(long length) => ReceiveDownloadLengthEvent?.Invoke((int)length);
    public override void Complete() => CompleteEvent?.Invoke();
}

/// <summary>The array is valid during the event only.</summary>
public class EngineWebRequestReceiveArgs(byte[] data, int length) : EventArgs
{
    public byte[] data = data;
    public int length = length;
}
