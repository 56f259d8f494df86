/*
 * Poses a mesh on the processor: Draw checks visibility, Pose writes the blended vertices into a
 * private copy, and that copy is drawn with this object's transform. The shared mesh stays
 * unchanged, and version numbers of the mesh and the transforms tell whether the copy is still
 * right.
 */
namespace Engine;

/// <summary>Shows a mesh that follows bones: each vertex up to four of them, by its weights.</summary>
public sealed class SkinnedMeshRenderer : MeshRenderer
{
    [Authored] Transform?[] bones = [];
    Mesh? posed;
    Mesh? source;
    int sourceVersion;
    /// <summary>
    /// One for each bone, and last the version of this object's own transform.
    /// </summary>
    int[] versions = [];
    Matrix4x4[] matrices = [];

    /// <summary>
    /// Forgetting the source makes the next Pose create its arrays anew, in the length of the new
    /// bones.
    /// </summary>
    public Transform?[] Bones { get => bones; set { bones = value; source = null; } }

    public override Bounds Bounds
    {
        get
        {
            if (bones.Length == 0 || SharedMesh is not { dead: false } mesh) return base.Bounds;
            // A bone carries its part of the mesh along, so the box around all bones, wide enough for the mesh, holds everything.
            Vector3 reach = mesh.Bounds.Extents * 0.5f * Transform.WorldScale;
            // Stays in use only when no bone is alive.
            Bounds box = LocalBounds.Transformed(Transform.ToWorld);
            bool any = false;
            foreach (Transform? bone in bones)
            {
                if (bone is not { dead: false }) continue;
                if (any) box.Encapsulate(bone.Position);
                else box = new(bone.Position, default);
                any = true;
            }
            // A mirrored object has a negative scale, which would shrink the box.
            box.Extents += Vector3.Abs(reach);
            return box;
        }
    }

    protected override void Draw(DrawList list)
    {
        if (SharedMesh is not { dead: false } mesh || !list.Sees(Bounds)) return;
        // Without weights for each vertex, or without bones, the mesh is drawn as it is.
        if (mesh.BoneWeights.Length != mesh.Vertices.Length || bones.Length == 0)
        {
            Draw(list, mesh);
            return;
        }
        Pose(mesh);
        Draw(list, posed!);
    }

    /// <summary>Moves the vertices to where the bones stand; does nothing while none of them moved.</summary>
    void Pose(Mesh mesh)
    {
        bool moved = !ReferenceEquals(source, mesh) || sourceVersion != mesh.Version;
        if (moved)
        {
            DestroyNow(posed);
            (source, sourceVersion, posed) = (mesh, mesh.Version, new Mesh(mesh));
            (versions, matrices) = (new int[bones.Length + 1], new Matrix4x4[bones.Length]);
        }
        moved |= Note(ref versions[^1], Transform);
        // The |= evaluates its right side even when moved is already true, so all versions are
        // noted in one pass and don't count as moved again next time.
        for (int i = 0; i < bones.Length; i++) moved |= bones[i] is { } bone && Note(ref versions[i], bone);
        if (!moved) return;

        Matrix4x4 toLocal = Transform.ToLocal;
        for (int i = 0; i < bones.Length; i++)
        {
            Matrix4x4 bind = i < mesh.BindPoses.Length ? mesh.BindPoses[i] : Matrix4x4.Identity;
            // From the mesh to the bone's rest space, to the world by the bone, and back to local
            // space, because drawing applies this object's transform again. A missing bone leaves
            // its vertices where the mesh has them.
            matrices[i] = bones[i] is { dead: false } bone ? bind * bone.ToWorld * toLocal : Matrix4x4.Identity;
        }
        Vector3[] vertices = posed!.Vertices, normals = posed.Normals;
        for (int i = 0; i < vertices.Length; i++)
        {
            ref readonly BoneWeight w = ref mesh.BoneWeights[i];
            // Weights of 0.75 and 0.25 give three quarters of one matrix plus a quarter of the
            // other. Bones with no weight are skipped, so their matrices aren't looked up.
            Matrix4x4 m = matrices[w.bone0] * w.weight0;
            if (w.weight1 > 0) m += matrices[w.bone1] * w.weight1;
            if (w.weight2 > 0) m += matrices[w.bone2] * w.weight2;
            if (w.weight3 > 0) m += matrices[w.bone3] * w.weight3;
            // Reads the source mesh, not the posed one, or each pose would add to the last.
            vertices[i] = Vector3.Transform(mesh.Vertices[i], m);
            if (i < normals.Length) normals[i] = Vector3.TransformNormal(mesh.Normals[i], m);
        }
        (posed.Vertices, posed.Normals) = (vertices, normals);

        static bool Note(ref int version, Transform t)
        {
            _ = t.ToWorld; // versions rise only for placements that were read
            if (version == t.Version) return false;
            version = t.Version;
            return true;
        }
    }

    protected internal override void OnDestroyed()
    {
        base.OnDestroyed();
        DestroyNow(posed);
    }
}
