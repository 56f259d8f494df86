/*
 * Announces itself through a static hook when created; LanguageMgr.Init must have set that hook
 * before, or the text stays unwritten.
 */
namespace ryx.Lang;

/// <summary>Has <see cref="LanguageMgr"/> write the object's text.</summary>
public class LangText : Component
{
    public static Action<LangText>? regist_action;

    public string key = "";

    protected override void OnCreated()
    {
        if (Get<Text>() == null && Get<TextMesh>() == null) Log.Error($"{SceneObject.Path} has no text for its {nameof(LangText)}");
        else regist_action?.Invoke(this);
    }
}
