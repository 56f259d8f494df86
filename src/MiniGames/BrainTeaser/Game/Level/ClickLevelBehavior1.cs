/*
 * Solves the riddle once each item of RightItem has been clicked. OnStart numbers the items and
 * gives them their callbacks; right clicks raise RightItemNum until it equals the list's length,
 * wrong ones show a cross. isStopped blocks clicks while the cross is shown, and for good after
 * the win.
 */
namespace ryxTessolin.Scripts.Level;

using ryxTessolin.Scripts.Common;

/// <summary>All right things have to be found. Each bears a wish as its text.</summary>
public class ClickLevelBehavior1 : LevelBehavior
{
    public List<ClickBehavior> RightItem = [], ErrorItem = [];
    /// <summary>Right things don't count.</summary>
    public bool useAni;
    public bool useTitle;
    /// <summary>How many were found.</summary>
    [Runtime] public int RightItemNum;
    [Runtime] public bool isStopped;

    protected override bool OwnTitle => useTitle;

    protected override void OnStart()
    {
        base.OnStart();
        for (int i = 0; i < RightItem.Count; i++)
        {
            (RightItem[i].id, RightItem[i].CallBack) = (i, OnRightItemClick);
            // The texts count from 1: the item with id 0 gets Lv80_Desire1.
            if (RightItem[i].Transform.Find("text") is { Alive: true } place && place.SceneObject.Get<TextMesh>() is { Alive: true } text)
                text.Text = I18nUtil.Instance.Get($"Lv80_Desire{i + 1}");
        }
        for (int i = 0; i < ErrorItem.Count; i++) (ErrorItem[i].id, ErrorItem[i].CallBack) = (i, OnOtherItemClick);
    }

    public void OnRightItemClick(SceneObject item)
    {
        if (isStopped || useAni) return;
        // An active "Done" marks an item as found, so clicking it again doesn't raise the count.
        if (item.Transform.Find("Done") is { Alive: true } done && !done.SceneObject.Active)
        {
            done.SceneObject.Active = true;
            RightItemNum++;
        }
        if (RightItemNum != RightItem.Count) return;
        RightItemNum = 0;
        isStopped = true;
        Win();
    }

    public void OnOtherItemClick(SceneObject item)
    {
        if (isStopped) return;
        isStopped = true;
        Cross(item, () => isStopped = false);
    }
}
