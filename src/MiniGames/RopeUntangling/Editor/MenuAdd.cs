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
