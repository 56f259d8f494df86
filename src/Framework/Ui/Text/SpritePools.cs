namespace Ostra.UI;

/// <summary>The sprites that a <see cref="LinkImageTextEx"/> beside it shows in its text.</summary>
public class SpritePools : Component
{
    public List<Sprite> m_SpriteList = [];

    public Sprite? GetByIndex(int index) => index >= 0 && index < m_SpriteList.Count ? m_SpriteList[index] : null;

    public Sprite? GetByName(string name) => m_SpriteList.Find(s => s != null && s.Name == name);
}
