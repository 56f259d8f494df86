namespace SnarvelMiniGame;

public sealed class MenuAddHanger : MenuAdd<MenuAddHanger>
{
    public InputField? _ID, _Hight;
    public Toggle? _IDToggle, _HightToggle;

    public void HandleSelectHanger_Click()
    {
        int id = Read(_ID, _IDToggle, 0);
        float height = _HightToggle is { Alive: true, IsOn: true } ? _Hight.ReadFloat() : 0;
        HangerManager.instance!.InstantiateNewHanger(id, new(0, height, 0));
        Close();
    }
}
