/*
 * Sets the pointer's picture by name, loading each through ResMgr and keeping it for later calls.
 */
namespace ryxTessolin.RovoveRidor02.Scripts.Manager;

/// <summary>The mouse's pointer, by the names of its pictures.</summary>
public class CursorMgr : BaseManager<CursorMgr>
{
    readonly Dictionary<string, Texture?> _cursor = [];

    public void SetCursor(string name)
    {
        if (_cursor.TryGetValue(name, out Texture? known)) Input.SetPointer(known);
        else
            ResMgr.Instance.LoadAsync<Texture>("Icon/" + name, picture =>
            {
                // A missing picture is kept as null, so its name isn't loaded again.
                _cursor[name] = picture;
                Input.SetPointer(picture);
            });
    }

    public void ReSet() => Input.SetPointer(null);
}
