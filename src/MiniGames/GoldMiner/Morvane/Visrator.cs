using Olmeth;

namespace Morvane;

/// <summary>Lets the device vibrate, if the player likes that.</summary>
public class Visrator
{
    const string mainKey = "visratorIsOnKey";
    const int Moment = 60, Long = 500; // milliseconds

    public enum Style { Default, Style1519, Style1520, Style1521 }

    public static Visrator Instance { get; } = new();

    bool Visrator_IsOn;

    public Visrator()
    {
        Visrator_IsOn = SettingData.Get(mainKey, true);
        if (!SettingData.ContainsKey(mainKey)) SettingData.SetAndSave(mainKey, true);
    }

    /// <summary>Kept in the player's settings.</summary>
    public bool IsOn
    {
        get => Visrator_IsOn;
        set
        {
            SettingData.SetAndSave(mainKey, value);
            Visrator_IsOn = value;
        }
    }

    /// <param name="Intensity">1 is a short moment, 2 twice as long.</param>
    public void SetVibrator(float Intensity) => Vibrate((long)(Intensity * Moment));
    public void SoundVibrator(Style style) => Vibrate(Moment);
    public void EngineVibrator() => Vibrate(Long);

    void Vibrate(long milliseconds)
    {
        if (Visrator_IsOn) Device.Vibrate(TimeSpan.FromMilliseconds(milliseconds));
    }
}
