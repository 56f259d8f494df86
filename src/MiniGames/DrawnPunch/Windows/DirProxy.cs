/*
 * Draws an arrow for each angle that a ShowNearEnemy message brings, on a rectangle a margin
 * inside the screen's edge. OnCreated takes the child "dir" as the hidden pattern; ShowDir copies
 * it when more arrows are needed, reuses those it has and hides the rest. SetPos turns an arrow
 * and moves its picture outward. The end of a game, HideNearEnemy or an empty list hides them.
 */
namespace DovrikEnter;

/// <summary>Arrows at the edge of the screen that point to enemies who can't be seen.</summary>
public class DirProxy : Component
{
    const float Width = 750, Margin = 50; // the picture's width in the arrows' own units

    [Runtime] public float wide, heigh;
    [Runtime] public SceneObject? itemPrefab;
    [Runtime] public Transform? transListParent;
    [Runtime] public List<DirItemView> itemProxyList = [];

    protected override void OnCreated()
    {
        transListParent = Transform;
        if (Transform.Find("dir") is not { Alive: true } pattern) return;
        itemPrefab = pattern.SceneObject;
        itemPrefab.Active = false;
    }

    (SendType, BroadcastCallBack)[] Heard =>
    [
        (SendType.GameWin, OnGameEnd), (SendType.GameLoss, OnGameEnd), (SendType.ShowNearEnemy, OnShowNearEnemy),
        (SendType.HideNearEnemy, OnHideNearEnemy),
    ];

    protected override void OnEnabled() => Send.RegisterMsg(Heard);
    protected override void OnDisabled() => Send.UnregisterMsg(Heard);

    void OnGameEnd(object[] _objs) => ClearData();
    void OnHideNearEnemy(object[] _objs) => ClearData();

    void OnShowNearEnemy(object[] _objs)
    {
        List<float> angles = (List<float>)_objs[0];
        if (angles.Count == 0) ClearData();
        else ShowDir(angles);
    }

    public void ClearData() => itemProxyList.ForEach(static item => item.ClearData());

    public void ShowDir(List<float> angles)
    {
        Vector2 screen = World.Current.Drawing.ScreenSize; // the player may have changed the window
        wide = Width * 0.5f - Margin;
        // The screen's height is turned into arrow units: 1000 by 2000 pixels give 1500, so heigh
        // is 750 - 50 = 700, while wide is 325. Max keeps a width of 0 from dividing.
        heigh = Width / MathF.Max(screen.X, 1) * screen.Y * 0.5f - Margin;
        for (int i = 0; i < angles.Count; i++)
        {
            if (i == itemProxyList.Count)
            {
                if (itemPrefab is not { Alive: true } pattern) return;
                itemProxyList.Add(new(EngineObject.Copy(pattern, transListParent)));
            }
            itemProxyList[i].SetData();
            SetPos(itemProxyList[i], angles[i]);
        }
        for (int i = angles.Count; i < itemProxyList.Count; i++) itemProxyList[i].ClearData();
    }

    /// <summary>Places an arrow on the edge of a rectangle: 0 degrees is above, and right of it is below 0.</summary>
    public void SetPos(DirItemView item, float angle)
    {
        item.dirRT.LocalAngles = new(0, 0, angle);
        // Up to 30 degrees and beyond 150 the top or bottom edge sets the length, between them the
        // side. With wide 325 and heigh 700, 90 gives 325, 120 gives 325 / cos 30, about 375, and
        // 170 gives 700 / sin 80, about 711.
        float a = MathF.Abs(angle), far = a switch
        {
            0 or >= 180 => heigh,
            <= 30 => heigh / Sin(90 - a),
            <= 90 => wide / Sin(a),
            <= 150 => wide / MathF.Cos((a - 90) * Angles.ToRadians),
            _ => heigh / Sin(a - 90),
        };
        // The picture's own axes turn with its parent, so a move along Y alone takes it out in the
        // arrow's direction.
        if (item.iconRT is LayoutRect icon) icon.AnchoredPosition = icon.AnchoredPosition with { Y = MathF.Abs(far) };

        static float Sin(float degrees) => MathF.Sin(degrees * Angles.ToRadians);
    }
}
