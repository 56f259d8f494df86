namespace ryxTessolin.Scripts.UI;

using ryxTessolin.RovoveRidor02.Scripts.Manager;
using ryxTessolin.Scripts.Common;

/// <summary>Its image depends on the language, and on the edition of the game, which is told by the game's key.</summary>
public class I18nImgSwitch : Component
{
    const string EveryEdition = "all";

    [Authored]
    public struct GamekeyImgItem
    {
        /// <summary>"all" fits every edition that has no picture of its own.</summary>
        public string gamekey;
        public Sprite sprite;
    }

    [Authored]
    public struct LanguageImgItem
    {
        public LanguageType languageType;
        public List<GamekeyImgItem> gamekeyList;
    }

    /// <summary>A language that isn't there has the pictures of the first one.</summary>
    public List<LanguageImgItem>? languageList;
    readonly List<(LanguageType Language, Dictionary<string, Sprite> Pictures)> imgDict = [];
    Image? _uiImg;

    protected override void OnCreated()
    {
        _uiImg = Get<Image>();
        foreach (LanguageImgItem item in languageList ?? [])
        {
            if (item.gamekeyList is not { Count: > 0 } pictures) continue;
            if (Find(item.languageType) is not { } known) imgDict.Add((item.languageType, known = []));
            foreach (GamekeyImgItem picture in pictures) known.TryAdd(picture.gamekey, picture.sprite);
        }
    }

    Dictionary<string, Sprite>? Find(LanguageType language) => imgDict.Find(each => each.Language == language).Pictures;

    protected override void OnEnabled() => EventManager.Instance.AddListener<LanguageType>(EventDefine.CHANGE_LANGUAGE, RefreshImg);
    protected override void OnDisabled() => EventManager.Instance.RemoveListener<LanguageType>(EventDefine.CHANGE_LANGUAGE, RefreshImg);
    protected override void OnStart() => RefreshImg(ResourceLoad.CurLang);

    public void RefreshImg(LanguageType language)
    {
        if (imgDict.Count == 0 || _uiImg is not { Alive: true } image) return;
        Dictionary<string, Sprite> pictures = Find(ResourceLoad.CurLang) ?? imgDict[0].Pictures;
        if (pictures.TryGetValue(UrlManager.Instance.GetGameKey() ?? "", out Sprite? picture)
            || pictures.TryGetValue(EveryEdition, out picture)) image.Sprite = picture;
    }
}
