namespace SnarvelMiniGame;

public static class VibrationMaster
{
    public static bool isVibrate
    {
        get => VibrationSettingData.instance.isVibrate;
        set
        {
            VibrationSettingData.instance.isVibrate = value;
            VibrationSettingData.Save();
        }
    }

    public static void Vibrate(long milliseconds)
    {
        if (isVibrate) Device.Vibrate(TimeSpan.FromMilliseconds(milliseconds));
    }
}
