namespace Ostra.UI;

/// <summary>Goes round a list of pictures in steps.</summary>
public class SpriteChange : Component
{
    public Sprite[] spriteList = [];
    /// <summary>The picture to begin with.</summary>
    public int offset;
    [Runtime] public Image? m_Image;
    [Runtime] public int m_SpriteListLength;
    [Runtime] public int m_Current;

    protected override void OnStart()
    {
        m_SpriteListLength = spriteList.Length;
        m_Image = Get<Image>();
        m_Current = 0;
        Change(0);
    }

    /// <param name="steps">Below 0 it goes back.</param>
    public void Change(int steps)
    {
        m_Current += steps;
        if (m_SpriteListLength == 0 || !m_Image) return;
        int at = (m_Current + offset) % m_SpriteListLength;
        m_Image.Sprite = spriteList[at < 0 ? at + m_SpriteListLength : at];
    }
}
