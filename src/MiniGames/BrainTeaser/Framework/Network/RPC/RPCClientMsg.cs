namespace ryxTessolin.Plugins.Corvane.VemCore.Network.RPC;

public enum RPCMsgType { Unknow, ConnectResult, Disconnnect, OneRPCDataFinish, RPCDestory }

/// <summary>What a connection has to tell the main thread.</summary>
public class RPCClientMsg : RunloopObserver
{
    public RPCMsgType m_msgType;
    public bool m_isSuccess;
    public RPCData? m_rpcData;
    public RPCClient? m_client;

    /// <summary>Which of the client's connections it is about.</summary>
    internal object? Link;

    public override void Operate() => m_client?.OnRunLoop(this);
    public override void Reset() => (m_msgType, m_isSuccess, m_rpcData, m_client, Link) = (RPCMsgType.Unknow, false, null, null, null);
}
