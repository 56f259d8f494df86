using System.Collections;

namespace Olmeth;

// What games of this kind may build on, and this one doesn't use.

public class TestGlobalEvent : BaseEvent;

/// <summary>Work in steps.</summary>
public interface IProcedure { IEnumerator Excute(); }

public interface IProcedureController { Routine Excute(IEnumerator procedure); }

/// <summary>Runs procedures on the current scene.</summary>
public class ProcedureController : IProcedureController
{
    public Routine Excute(IEnumerator procedure) => SceneController.Present.StartCoroutine(procedure);
}

public class LogicViewData;

public interface ILogicViewTemplate { LogicViewData? data { get; } }

public interface IConfigManager;

public class ConfigManager : IConfigManager
{
    public static ConfigManager Instance { get; } = new();
    public void Init() { }
}

public enum OperatingSystemType { Windows = 1, MAC, iOS, Android }

public interface IDeviceManager
{
    void Save();
    void Load();
    OperatingSystemType OSType { get; }
    string OSVersion { get; }
    string DeviceID { get; }
    string PhoneNumber { get; }
    string PhoneModel { get; }
}

public class Language
{
    public static Language Instance { get; } = new();

    readonly List<SystemLanguage> languages = [SystemLanguage.English];

    public List<SystemLanguage> GetLanguageConfig() => languages;
}

public class LanguageChangedEvent(SystemLanguage eLanguage, bool isInit) : BaseEvent
{
    public SystemLanguage eLanguage = eLanguage;
    public bool isInit = isInit;
}
