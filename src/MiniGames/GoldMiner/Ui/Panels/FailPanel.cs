/*
 * Marks the level as ended when it opens; the retry button and the back key then take the same
 * path, which closes the panel, reports the failure and closes the game.
 */
namespace Olmeth;

/// <summary>The level is lost.</summary>
public class FailPanel : UIPanelBehaviour
{
    public Button? TryAnginBtn;

    public override void Init(object? param)
    {
        base.Init(param);
        GI.Data.CurState = CurState.End;
        if (TryAnginBtn != null) TryAnginBtn.OnClick.Add(OnClickTryAnginBtn);
    }

    public void OnClickTryAnginBtn()
    {
        Close();
        OlmethyEnter.Instance.Fail();
        OlmethyEnter.Instance.Close();
    }

    public override bool OnBackKey()
    {
        OnClickTryAnginBtn();
        return true;
    }
}
