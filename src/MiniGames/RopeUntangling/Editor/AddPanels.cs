/*
 * Gathers the input for new ropes, plug places, hangers and locks in small panels over a shared
 * base. The base shows and hides the curtain together with the panel. A select handler reads its
 * fields, passes the numbers to the manager in charge and closes the panel. Text that isn't a
 * number throws before Close is reached, so the panel stays open.
 */
namespace SnarvelMiniGame;

/// <summary>A small panel of the editor, before which a curtain covers all else.</summary>
public abstract class MenuAdd<T> : MenuAbs<T> where T : MenuAdd<T>
{
    public SceneObject? _curtainGO;

    public override void Open()
    {
        base.Open();
        if (_curtainGO != null) _curtainGO.Active = true;
    }

    public override void Close()
    {
        base.Close();
        if (_curtainGO != null) _curtainGO.Active = false;
    }

    public void HandleBtnClose_Click() => Close();

    /// <summary>What a field says, if its toggle is on.</summary>
    protected static int Read(InputField? field, Toggle? toggle, int otherwise) => toggle is { Alive: true, IsOn: true } ? field.ReadInt()
        : otherwise;
}

public sealed class MenuAddRope : MenuAdd<MenuAddRope>
{
    public InputField? _colorID, _explosionCountdown;
    public Toggle? _colorIDToggle, _explosionCountdownToggle, _locked;

    public void HandleSelectRope_Click()
    {
        // At the limit no rope is added, and the panel just closes.
        if (RopeManager.instance!.ropes.Count < RopeManager.Most)
        {
            // A toggle that is off leaves its field unread, so even unreadable text does no harm
            // there: the colour is then 0 and the countdown -1.
            int color = Read(_colorID, _colorIDToggle, 0), countdown = Read(_explosionCountdown, _explosionCountdownToggle, -1);
            RopeManager.instance.AddRope(color, new(false, null), countdown);
        }
        Close();
    }
}

public sealed class MenuAddPlugPlace : MenuAdd<MenuAddPlugPlace>
{
    public InputField? _colorID;
    public Toggle? _colorIDToggle;

    public void HandleSelectPlugPlace_Click()
    {
        // The limit is checked before the fields are read, so a full set of places is only logged.
        if (PlugPlacesManager.instance!.plugPlaces.Count < PlugPlacesManager.Most)
            PlugPlacesManager.instance.AddPlugPlace(Read(_colorID, _colorIDToggle, 0));
        else Log.Info("已达到上线 无法添加");
        Close();
    }
}

public sealed class MenuAddHanger : MenuAdd<MenuAddHanger>
{
    public InputField? _ID, _Hight;
    public Toggle? _IDToggle, _HightToggle;

    public void HandleSelectHanger_Click()
    {
        int id = Read(_ID, _IDToggle, 0);
        // With the toggle off the bar goes to height 0; x and z are 0 either way.
        float height = _HightToggle is { Alive: true, IsOn: true } ? _Hight.ReadFloat() : 0;
        HangerManager.instance!.InstantiateNewHanger(id, new(0, height, 0));
        Close();
    }
}

public sealed class MenuLockRope : MenuAdd<MenuLockRope>
{
    public InputField? _lockedIndexsText, _keyIndexText, _LockPos;
    public Toggle? _lockedToggle;
    /// <summary>Where the lock was put last.</summary>
    [Runtime] public Vector3 tarPos;

    public void HandleSelectLock_Click()
    {
        if (_lockedToggle is { Alive: true, IsOn: true })
        {
            // Both fields are parsed before SetLocks, so a bad number in either leaves the present
            // locks as they were.
            List<int> locked = _lockedIndexsText.ReadInts();
            int key = _keyIndexText.ReadInt();
            RopeManager.instance!.SetLocks(locked, key);
            float[] at = _LockPos.ReadFloats();
            // Needs at least three numbers, as in "0,1.5,0"; further ones are ignored.
            tarPos = new(at[0], at[1], at[2]);
            LockManager.instance!.InstantiateNewLocker(key, tarPos);
        }
        else RopeManager.instance!.ClearLocks();
        Close();
    }

    public void SetLockAndKey() { }
}
