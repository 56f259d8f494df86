namespace Engine;

/// <summary>
/// What a component implements to get the phone's back key before the game does: a window that it closes. Of several in active objects
/// the youngest is asked first.
/// </summary>
public interface IBackKey
{
    /// <returns>Whether it used the key: then nobody else hears of it.</returns>
    bool OnBackKey();
}
