/*
 * Shows the block of levels that holds the current one. InitCtrl collects an icon for each child
 * of levelIcons, and OnPreOpen numbers them anew.
 */
namespace VelkorEnter;

/// <summary>The five levels of which the next one is played.</summary>
public class LevelPanel : Component
{
    [Runtime] public readonly List<LevelIconProxy> levelList = [];
    public int limitLv = 5;

    public void InitCtrl()
    {
        levelList.Clear();
        if (Transform.Find("levelIcons") is not { Alive: true } icons) return;
        foreach (Transform icon in icons.Children) levelList.Add(new(icon.SceneObject));
    }

    public void OnPreOpen() => RefreshList();
    public void OnOpen() { }
    public void InitMsg() { }
    public void ClearMsg() { }

    public void RefreshList()
    {
        // Steps back to the first level of a block of limitLv: 7 - 6 % 5 = 6, so five icons show 6
        // to 10; level 5 gives 1.
        int current = GradeMgr.Instance.GetLv(BattleCtrl.Instance.curGameType), first = current - (current - 1) % limitLv;
        for (int i = 0; i < levelList.Count; i++) levelList[i].Refresh(first + i, current);
    }
}
