/*
 * Forwards language questions from native code to static delegates that the scripts fill in.
 * Without a handler, the questions return null and the requests for a scene object do nothing.
 */
namespace Ostra.Common;

/// <summary>Questions of native widgets that the scripts answer from their language tables.</summary>
public static class GameSchemeProxy
{
    public delegate string GetLangHandler(int langId, string? lang, string? defaultString);
    public delegate string GetUseLangHandler();
    public delegate string TranslateHandler(SceneObject gameObject);

    /// <summary>
    /// Being static, a handler stays in place, along with whatever it refers to, until it is
    /// replaced or set to null.
    /// </summary>
    public static GetLangHandler? OnGetLang;
    public static GetUseLangHandler? OnGetUseLang;
    public static TranslateHandler? OnTranslateGameObject;
    public static TranslateHandler? OnSetFontSize;

    public static class Lang
    {
        /// <summary>None while no script answers, whatever the default.</summary>
        public static string? Get(int key, string? lang = null, string? defaultString = null) =>
            OnGetLang?.Invoke(key, lang, defaultString);

        public static string? GetUseLang() => OnGetUseLang?.Invoke();
    }

    public static class LangUtil
    {
        /// <summary>
        /// The handler's returned text is dropped.
        /// </summary>
        public static void TranslateGameObject(SceneObject gameObject) => OnTranslateGameObject?.Invoke(gameObject);

        public static void SetFontSize(SceneObject gameObject) => OnSetFontSize?.Invoke(gameObject);
    }
}
