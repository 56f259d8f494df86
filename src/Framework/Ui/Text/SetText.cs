namespace Ostra.UI;

/// <summary>Gives the text beside it a font when it is asked to.</summary>
public class SetText : Component
{
    public Font? m_Font;
    [Runtime] public Engine.Text? m_Text;

    public void SetTextFont()
    {
        m_Text = Get<Engine.Text>();
        if (m_Text) m_Text.Font = m_Font;
    }
}
