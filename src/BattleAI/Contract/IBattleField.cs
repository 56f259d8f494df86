using BattleCommon;

namespace BattleInterface;

/// <summary>
/// The battle as its AI sees it. Whoever holds a battle implements this and what it leads to, and drives an <c>AIService.CAIService</c>.
/// </summary>
public interface IBattleField
{
    uint GetFieldID();
    IEntityManager? GetEntityManager();
    ISkillManager? GetSkillManager();
    void FireReport(ReportContext context);
    IAIService? GetAIService();
    IBattleScheme GetGameScheme();
    IFileManager GetFileManager();
    IBattleMap GetBattleMap();
    IEventDispatcher? GetEventDispatcher();
    /// <param name="iLevel">2 for failures, 0 for what the AI does; see <see cref="IReadsTraces"/>.</param>
    void Log(int iLevel, string strContent, int iSourceType);
    IRandom? GetRandom();
    /// <summary>The number of the logic frame.</summary>
    uint GetCurFrameNo();
    /// <summary>How long a logic frame is; 0 is tolerated.</summary>
    uint GetTimePerFrame();
    ITimerManager_ GetTimerManager();
    IReportContextManager GetReportContextManager();
    IDamageHandler? GetDamageHandler();
}

/// <summary>
/// A battle field may say that nobody reads the AI's messages of level 0: then their texts aren't made, and thinking needs no memory.
/// </summary>
public interface IReadsTraces
{
    bool ReadsTraces { get; }
}

public interface IEntityManager
{
    IEntity? CreateEntity(CreateEntityContext context);
    IEntity? GetEntity(uint uiSid);
    /// <param name="nEntityClass">Bits of <see cref="EntityClass"/>, any of which an entity has.</param>
    List<uint>? GetEntityListByClass(int nEntityClass);
}

public interface IBattleScheme
{
    cfg_Monster? Monster_0(int id);
    cfg_Monster? Monster_1(int groupId, int groupLevel);
}

public interface ISkillManager
{
    ISkill? getSkill(uint skillID);
}

public interface ISkill
{
    SkillProp? getSkillProp();
}

/// <summary>A cast.</summary>
public interface ISkillInstance;

public interface IDamageHandler
{
    void AddSkillInstance(ISkillInstance oInstance, uint uiMasterSid, uint uiSkillID);
}

public interface IRandom
{
    int GetRandNum(int nMin, int nMax);
}

public interface IReportContextManager
{
    /// <summary>A report that is ready to be filled.</summary>
    T Pop<T>() where T : ReportContext, new();
}

public interface IEventExecuteSink
{
    void OnExecute(EnEventSourceType enSrcType, uint uiSrcSid, IBattleField oBattleField, EventContext? oEventContext);
}

public interface IEventDispatcher
{
    /// <param name="nEventID">A <see cref="BattleEventType"/>.</param>
    void Subscribe(IEventExecuteSink oSink, int nEventID, EnEventSourceType enSrcType, uint uiSrcSid);
    void UnSubscribe(IEventExecuteSink oSink, int nEventID, EnEventSourceType enSrcType, uint uiSrcSid);
}

public interface ITimerHandler_
{
    void OnTimer(TimerInfo_ ti);
}

public interface ITimerManager_
{
    bool AddTimer(ITimerHandler_ handler, int timerId, int interval, int callCount, string desc);
    /// <summary>Removes all timers of the handler.</summary>
    bool RemoveTimer(ITimerHandler_ handler);
}

public interface IFileManager
{
    /// <param name="ext">With its point.</param>
    byte[]? FileOpen(string filePath, string ext);
    void FileClose(string filePath, string ext, byte[] pBuffer);
    bool FileExist(string filePath, string ext);
    List<byte[]> DirOpen(string szDir, string ext);
}
