/*
 * Builds one button per level from a loaded template and colours it by the player's progress.
 * InitComponents requests the tiles and the template, which may arrive in any order; each arrival
 * calls ReFresh, which works with what is there. Show refreshes again and asks OnUpdate to scroll
 * once to the player's place. A click on a button reports its level number, which opens that level
 * and GamePanel.
 */
namespace ryxTessolin.Scripts.UI;

using ryxTessolin.RovoveRidor02.Scripts.Components;
using ryxTessolin.RovoveRidor02.Scripts.Manager;
using ryxTessolin.RovoveRidor02.Scripts.UI;
using ryxTessolin.Scripts.Common;

/// <summary>All levels: those that are passed, the next one, which trembles, and those that are still locked.</summary>
public class LevelPanel : BasePanel
{
    enum State { Passed = 1, Next, Locked }

    /// <summary>Where the levels' buttons stand.</summary>
    public Transform? content;

    Scrollbar? scrollbar;
    float scbValue = -1;
    /// <summary>
    /// False asks OnUpdate to place the scrollbar; true leaves it to the player until the next
    /// Show.
    /// </summary>
    bool updateScb;
    /// <summary>
    /// Item 0 belongs to level 1.
    /// </summary>
    readonly List<SceneObject> items = [];
    /// <summary>
    /// Filled as the textures arrive. ChangeState leaves a button's picture alone while its tile is
    /// missing.
    /// </summary>
    readonly Dictionary<State, Sprite> tiles = [];

    public override void InitComponents()
    {
        if (content is not { Alive: true })
        {
            Log.Error("not bind content");
            UIManager.Instance.Hide(UIDefine.LevelPanel);
            return;
        }
        EventManager.Instance.AddListener<LanguageType>(EventDefine.CHANGE_LANGUAGE, RefreshI18n);
        foreach ((State state, string name) in ((State, string)[])
            [(State.Passed, "Tex_Blue"), (State.Next, "Tex_Yellow"), (State.Locked, "Tex_Gray")])
            ResMgr.Instance.LoadAsync<Texture>(name, picture =>
            {
                // The panel may have been destroyed while the texture was loading.
                if (!Alive || picture is not { Alive: true }) return;
                tiles[state] = new(picture);
                ReFresh();
            });
        ResMgr.Instance.LoadAsync<SceneObject>("UI/LevelItem", template =>
        {
            if (Alive && template is { Alive: true }) MakeItems(template);
        });
    }

    void MakeItems(SceneObject template)
    {
        for (int level = 1; level <= LevelMgr.maxLevel; level++)
        {
            SceneObject item = Copy(template, content);
            item.Name = $"{level}"; // its button reports this
            ComponentMgr behaviours = item.Add<ComponentMgr>();
            // Shaking starts switched off; ChangeState turns it on for the next level.
            behaviours.AddComponent(new ShakedComp(behaviours, true) { Enable = false });
            items.Add(item);
        }
        // The search comes after the copies are made, since RefreshI18n and the clicks depend on
        // the items' own texts and buttons being found.
        FindComponent<Button>();
        FindComponent<Text>();
        FindComponent<Scrollbar>();
        scrollbar = GetUIComponent<Scrollbar>("Scrollbar Vertical");
        RefreshI18n(ResourceLoad.CurLang);
        ReFresh();
    }

    protected override void OnDestroyed() =>
        EventManager.Instance.RemoveListener<LanguageType>(EventDefine.CHANGE_LANGUAGE, RefreshI18n);

    public void RefreshI18n(LanguageType language)
    {
        string quiz = I18nUtil.Instance.Get("Quiz");
        if (GetUIComponent<Text>("Txt_Title") is { Alive: true } title) title.text = quiz;
        int level = 0;
        // The numbers follow the order of the list, so the texts must come in the order in which
        // the items were made.
        foreach (Text? text in GetUIComponents<Text>("Txt_Index") ?? [])
            if (text is { Alive: true }) text.text = $"{quiz}{++level}";
    }

    public override void Show(object? info = null)
    {
        base.Show(info);
        UIManager.Instance.Hide(UIDefine.TopBarPanel);
        if (Get<Animator>() is { Alive: true } moves) moves.SetTrigger("Enter");
        updateScb = false;
        ReFresh();
        if (!GameDataMgr.Instance.Subs) AdU.PlayBannerAd(GameDataMgr.AD_Banner02, Screen.Width, 300, false);
    }

    public override void ReFresh()
    {
        int passed = GameDataMgr.Instance.PassedIndex;
        // With PassedIndex 3, items 0 to 2 are passed, item 3 (level 4) is next and the rest are
        // locked. Once all are passed, none is next. Before the items exist the loop does nothing.
        for (int i = 0; i < items.Count; i++) ChangeState(i, (int)(i < passed ? State.Passed : i == passed ? State.Next : State.Locked));
    }

    /// <param name="index">From 0 on.</param>
    /// <param name="state">1 is passed, 2 the next one, 3 locked.</param>
    public void ChangeState(int index, int state)
    {
        SceneObject item = items[index];
        // The first three children of an item are its marks, in the order of State: child 0 is for
        // 1, child 2 for 3. Changing the template's order would show the wrong mark.
        for (int mark = 0; mark < 3; mark++) item.Transform.Child(mark).SceneObject.Active = mark + 1 == state;
        item.Get<Button>()!.Interactable = state != (int)State.Locked;
        if (tiles.TryGetValue((State)state, out Sprite? tile)) item.Get<Image>()!.Sprite = tile;
        ShakedComp shake = item.Get<ComponentMgr>()!.GetComponentInCM<ShakedComp>()!;
        shake.Enable = state == (int)State.Next;
        if (shake.Enable) shake.Shaked();
        else shake.Stop();
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        // Waits until MakeItems has found the scrollbar, so a Show before the template's arrival
        // is still served later.
        if (updateScb || scrollbar is not { Alive: true } bar) return;
        LayoutBuilder.RebuildNow(content!.SceneObject.Layout); // else there would be nothing to scroll yet
        // 1 is the start of the list: with 25 of 100 levels passed the bar goes to 0.75. Without
        // the cast the whole-number division would give 0 until all are passed.
        bar.Value = scbValue = 1 - (float)GameDataMgr.Instance.PassedIndex / LevelMgr.maxLevel;
        updateScb = true;
    }

    public override void OnButtonClick(string? name)
    {
        if (GameMgr.Instance is not { Alive: true } game) return;
        if (name == "Btn_Return")
        {
            game.CountReturn();
            UIManager.Instance.Hide(UIDefine.LevelPanel);
            UIManager.Instance.OpenImmediately<MainPanel>(UIDefine.MainPanel, UILayer.mid);
            GameDataMgr.Instance.SignTipEvent();
        }
        else if (int.TryParse(name, out int level))
        {
            LevelMgr.Instance.Open(level);
            UIManager.Instance.Hide(UIDefine.LevelPanel);
            UIManager.Instance.OpenSafe<GamePanel>(UIDefine.GamePanel, UILayer.mid);
            game.PlaySound(false, "Click", 0);
        }
    }
}
