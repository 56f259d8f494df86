namespace Ostra.Battle;

public static class ParticleUtility
{
    /// <summary>Emitters tagged "Grid" and "Edge" take the shape of the node's cell, or are off where it has none.</summary>
    public static void ReplaceMeshForNode(SceneObject instance, BattleActorNode node)
    {
        foreach (Particles particles in instance.GetAllInChildren<Particles>())
        {
            string tag = particles.SceneObject.Tag;
            if (tag is not ("Grid" or "Edge")) continue;
            Mesh? mesh = tag == "Grid" ? node.gridMesh : node.edgeMesh;
            particles.Enabled = mesh != null;
            if (mesh == null) continue;
            (particles.Mesh, particles.MeshAngles) = (mesh, new(0, 180, 0));
        }
    }
}
