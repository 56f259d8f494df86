/*
 * Locks the listed ropes to a key and places the lock, or clears the locks when the toggle is off,
 * then closes the panel.
 */
namespace SnarvelMiniGame;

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
            List<int> locked = _lockedIndexsText.ReadInts();
            int key = _keyIndexText.ReadInt();
            RopeManager.instance!.SetLocks(locked, key);
            // The position is three numbers split by commas, with a dot for decimals: "0,1.5,0".
            float[] at = _LockPos.ReadFloats();
            tarPos = new(at[0], at[1], at[2]);
            LockManager.instance!.InstantiateNewLocker(key, tarPos);
        }
        else RopeManager.instance!.ClearLocks();
        Close();
    }

    public void SetLockAndKey() { }
}
