/*
 * Draws one icon of the level row from its own number and the current level. The controls are
 * looked up once at construction, and Refresh can be called again with another number.
 */
namespace VelkorEnter;

/// <summary>One level of the row.</summary>
public class LevelIconProxy(SceneObject go)
{
    public readonly SceneObject go = go;
    public readonly Image? imgArrive = Util.GetChildControl<Image>(go, "arrive"), imgNotArrive = Util.GetChildControl<Image>(go, "notArrive");
    public readonly Text? txtLv = Util.GetChildControl<Text>(go, "Text");
    public float selectScale = 1.25f;
    int m_lv;

    public void Refresh(int lv, int curLv)
    {
        m_lv = lv;
        if (txtLv is { Alive: true } text)
        {
            text.text = m_lv.ToString();
            text.SceneObject.Active = true;
        }
        // With current level 7, icon 7 counts as reached and grows to 1.25, while 8 is still ahead
        // at scale 1.
        if (imgArrive is { Alive: true } reached) reached.SceneObject.Active = curLv >= lv;
        if (imgNotArrive is { Alive: true } ahead) ahead.SceneObject.Active = curLv < lv;
        Util.SetScale(go.Transform, lv == curLv ? selectScale : 1);
    }
}
