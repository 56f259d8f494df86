namespace TraxenEnter;

/// <summary>Who is stepped in each frame of a battle.</summary>
public interface IFighter
{
    void m_Update();
}
