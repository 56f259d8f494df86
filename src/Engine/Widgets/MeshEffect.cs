namespace Engine;

/// <summary>Base of components that change the mesh of the graphic beside them; several work in their order.</summary>
public abstract class MeshEffect : Element, IMeshEffect
{
    public Graphic? Graphic => Get<Graphic>();

    public abstract void ModifyMesh(Geometry mesh);

    protected internal override void OnEnabled() => Renew();
    protected internal override void OnDisabled() => Renew();

    protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        if (SceneObject != null) Renew();
    }

    void Renew()
    {
        if (Graphic is { Alive: true } graphic) graphic.SetVerticesDirty();
    }
}
