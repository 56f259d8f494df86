namespace Zorvo;

/// <summary>Asks the player once for his consent, and holds the start-up meanwhile. Stands before the start-up in its scene.</summary>
public class PrivacyConsent : Component
{
    protected override void OnCreated()
    {
        if (Preferences.GetInt(ZorvoSDK_Android.ConsentKey) == 1) SceneObject.Active = false;
        else Preferences.SetInt(ZorvoSDK_Android.ConsentKey, 0);
    }

    public void Agree()
    {
        Preferences.SetInt(ZorvoSDK_Android.ConsentKey, 1);
        Preferences.Save();
        SceneObject.Active = false;
    }

    public void Refuse() => World.Current.Quit();
}
