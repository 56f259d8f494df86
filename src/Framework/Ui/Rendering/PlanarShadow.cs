using System.Numerics;

/// <summary>Tells the shaders of shadows how a lamp throws everything onto a ground.</summary>
public class PlanarShadow : Component
{
    public Light? sun;
    public SceneObject? projectPlane;
    [Runtime] public Vector3 lightPos;

    protected override void OnCreated() => InitSunProperty();

    protected override void OnEnabled()
    {
        InitSunProperty();
        CalculateProjectionMT();
    }

    public void InitSunProperty()
    {
        if (sun) lightPos = sun.Transform.Position;
    }

    /// <summary>For points as rows: the way from the lamp through a point, as far as the ground.</summary>
    public Matrix4x4 CalculatePointLightProjectionMT()
    {
        if (!projectPlane) return Matrix4x4.Identity;
        Vector3 n = projectPlane.Transform.Up, light = lightPos;
        float ground = Vector3.Dot(n, projectPlane.Transform.Position), height = Vector3.Dot(n, light), above = height - ground;
        return new(
            above - light.X * n.X, -light.Y * n.X, -light.Z * n.X, -n.X,
            -light.X * n.Y, above - light.Y * n.Y, -light.Z * n.Y, -n.Y,
            -light.X * n.Z, -light.Y * n.Z, above - light.Z * n.Z, -n.Z,
            ground * light.X, ground * light.Y, ground * light.Z, height);
    }

    public void CalculateProjectionMT()
    {
        Shader.Globals.SetMatrix("PlanarProjectMT", CalculatePointLightProjectionMT());
        if (projectPlane) Shader.Globals.SetFloat("_ShadowPlaneY", projectPlane.Transform.Position.Y);
    }
}
