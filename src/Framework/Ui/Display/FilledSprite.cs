/*
 * Builds a mesh that shows a sprite as up to four quarters, each cut by a line from the middle.
 * Init or a changed property runs OnPopulateMesh, where GenerateFilledSprite fills the lists and
 * FillMesh copies them into the mesh. RadialCut works in place on s_Xy and s_Uv, which all
 * instances share and each quarter overwrites, so AddQuad has to copy them before the next
 * quarter.
 */
using System.Numerics;

namespace Ostra.Render;

/// <summary>A picture in the world that is uncovered like the face of a clock.</summary>
public class FilledSprite : Component
{
    /// <summary>
    /// The order counts: GenerateFilledSprite adds the number to that of a quarter to find its
    /// turn.
    /// </summary>
    public enum FillDirection { Bottom, Right, Top, Left }

    const float Nothing = 0.001f, All = 0.999f;
    const int MostVertices = 64999;

    // The corners of one quarter and what they show: lower left, upper left, upper right, lower right.
    static readonly Vector3[] s_Xy = new Vector3[4], s_Uv = new Vector3[4];

    /// <summary>
    /// Belongs to this component, which destroys it in OnDestroyed.
    /// </summary>
    readonly Mesh mesh = new();

    [Runtime] public MeshRenderer? m_MeshRenderer;
    [Runtime] public List<Vector3> m_Positions = [];
    [Runtime] public List<Color> m_Colors = [];
    [Runtime] public List<Vector2> m_Uvs = [];
    [Runtime] public List<int> m_Indicies = [];
    /// <summary>
    /// After a change call Init, which gives the texture to the material and rebuilds the mesh;
    /// setting the field does neither.
    /// </summary>
    public Sprite? sprite;
    /// <summary>Where it begins. Counts from the next change of anything else on.</summary>
    public FillDirection fillDirection = FillDirection.Top;
    [Authored] float m_FillAmount = 1;
    [Authored] bool m_FillClockwise = true;
    [Authored] Color m_Color = Color.White;

    /// <summary>From 0 to 1.</summary>
    public float fillAmount { get => m_FillAmount; set => Change(ref m_FillAmount, Math.Clamp(value, 0, 1)); }
    public bool fillClockwise { get => m_FillClockwise; set => Change(ref m_FillClockwise, value); }
    public Color color { get => m_Color; set => Change(ref m_Color, value); }

    public int currentVertCount => m_Positions.Count;
    public int currentIndexCount => m_Indicies.Count;

    void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        OnPopulateMesh();
    }

    protected override void OnCreated() => Init();
    protected override void OnDestroyed() => DestroyNow(mesh);

    public void Init()
    {
        m_MeshRenderer = Get<MeshRenderer>();
        if (m_MeshRenderer && sprite && m_MeshRenderer.Material is { Alive: true } material) material.MainTexture = sprite.Texture;
        OnPopulateMesh();
    }

    public void OnPopulateMesh()
    {
        GenerateFilledSprite();
        FillMesh();
    }

    public void Clear()
    {
        m_Positions.Clear();
        m_Colors.Clear();
        m_Uvs.Clear();
        m_Indicies.Clear();
    }

    public void GenerateFilledSprite()
    {
        Clear();
        // The lists are empty by now, so FillMesh leaves an empty mesh and the picture vanishes.
        if (m_FillAmount < Nothing || !sprite) return;
        // Centres the picture on the object: a width of 200 at 100 pixels a unit gives a half of
        // 1, so it reaches from -1 to 1.
        Vector2 half = sprite.Size / (2 * sprite.PixelsPerUnit);
        Rect place = new(-half, half * 2), uv = sprite.UV;
        if (m_FillAmount >= 1)
        {
            SetCorners(place, uv, default, Vector2.One);
            AddQuad(s_Xy, m_Color, s_Uv);
            return;
        }
        for (int quarter = 0; quarter < 4; quarter++) // lower left, upper left, upper right, lower right
        {
            Vector2 from = new(quarter < 2 ? 0 : 0.5f, quarter is 0 or 3 ? 0 : 0.5f);
            SetCorners(place, uv, from, from + new Vector2(0.5f));
            // The quarter's place in the clockwise order. For Top, upper right is 0, lower right
            // 1, lower left 2 and upper left 3; the other way round counts from 3 down.
            int turn = (quarter + (int)fillDirection) % 4;
            // A fill of 0.375 clockwise from Top makes 1.5 quarters: upper right gets 1, lower
            // right 0.5, the others are clamped to 0.
            float fill = Math.Clamp(4 * m_FillAmount - (m_FillClockwise ? turn : 3 - turn), 0, 1);
            // The opposite number is the corner that lies in the middle of the picture: for the
            // upper right quarter, its lower left.
            if (RadialCut(s_Xy, s_Uv, fill, m_FillClockwise, (quarter + 2) % 4)) AddQuad(s_Xy, m_Color, s_Uv);
        }
    }

    static void SetCorners(Rect place, Rect uv, Vector2 from, Vector2 to)
    {
        Set(s_Xy, place);
        Set(s_Uv, uv);

        void Set(Vector3[] corners, Rect all)
        {
            Vector2 a = all.Min + all.Size * from, b = all.Min + all.Size * to;
            (corners[0], corners[1], corners[2], corners[3]) = (new(a, 0), new(a.X, b.Y, 0), new(b, 0), new(b.X, a.Y, 0));
        }
    }

    public void AddQuad(Vector3[] quadPositions, Color color, Vector3[] quadUVs)
    {
        int n = m_Positions.Count;
        for (int i = 0; i < 4; i++)
        {
            m_Positions.Add(quadPositions[i]);
            m_Colors.Add(color);
            m_Uvs.Add(new(quadUVs[i].X, quadUVs[i].Y));
        }
        // Two triangles share the diagonal from the first corner to the third and run the same way
        // round. After a cut, corners may coincide and leave one without area.
        AddTriangle(n, n + 1, n + 2);
        AddTriangle(n + 2, n + 3, n);
    }

    public void AddTriangle(int idx0, int idx1, int idx2)
    {
        m_Indicies.Add(idx0);
        m_Indicies.Add(idx1);
        m_Indicies.Add(idx2);
    }

    public void FillMesh()
    {
        if (!m_MeshRenderer) return;
        m_MeshRenderer.SharedMesh = mesh; // a copy doesn't share it
        mesh.Clear();
        // GenerateFilledSprite makes at most 16 vertices; only direct calls of AddQuad can come
        // this far.
        if (m_Positions.Count > MostVertices) throw new ArgumentException("Mesh can not have more than 65000 verticies");
        (mesh.Vertices, mesh.Colors, mesh.UV, mesh.Triangles) = ([.. m_Positions], [.. m_Colors], [.. m_Uvs], [.. m_Indicies]);
    }

    /// <summary>Cuts a quarter along a line from its corner in the middle. False if nothing of it is left.</summary>
    public static bool RadialCut(Vector3[] xy, Vector3[] uv, float fill, bool invert, int corner)
    {
        if (fill < Nothing) return false;
        // The angle is measured from the level side. A clockwise sweep begins at the upright side
        // for even corners but at the level one for odd corners, so the sense flips.
        if (corner % 2 == 1) invert = !invert;
        // Full, so the corners stay. An inverted full quarter goes on with angle 0, which moves
        // nothing either.
        if (!invert && fill > All) return true;
        float angle = Math.Clamp(fill, 0, 1);
        if (invert) angle = 1 - angle;
        (float sin, float cos) = MathF.SinCos(angle * MathF.PI / 2);
        RadialCut(xy, cos, sin, invert, corner);
        // The same cut for the texture places keeps the picture from being distorted.
        RadialCut(uv, cos, sin, invert, corner);
        return true;
    }

    public static void RadialCut(Vector3[] xy, float cos, float sin, bool invert, int corner)
    {
        // References, so the writes below change the caller's array; p0, the corner in the middle,
        // stays.
        ref Vector3 p0 = ref xy[corner], p1 = ref xy[(corner + 1) % 4], p2 = ref xy[(corner + 2) % 4], p3 = ref xy[(corner + 3) % 4];
        // Where the line leaves the quarter, as shares of its sides. A clockwise fill of 0.25 in
        // the upper right gives 67.5 degrees: x is 0.41 and y is 1, so it leaves through the top.
        float x = cos >= sin ? 1 : cos / sin, y = sin >= cos ? 1 : sin / cos;
        // From an odd corner the next one lies beside it, from an even one above or below, so X
        // and Y swap roles between the branches.
        if (corner % 2 == 1)
        {
            if (sin > cos && invert) p1.X = p2.X = float.Lerp(p0.X, p2.X, x);
            if (cos > sin && !invert) p2.Y = p3.Y = float.Lerp(p0.Y, p2.Y, y);
            if (invert) p1.Y = float.Lerp(p0.Y, p2.Y, y);
            else p3.X = float.Lerp(p0.X, p2.X, x);
        }
        else
        {
            if (cos > sin && !invert) p1.Y = p2.Y = float.Lerp(p0.Y, p2.Y, y);
            if (sin > cos && invert) p2.X = p3.X = float.Lerp(p0.X, p2.X, x);
            if (invert) p3.Y = float.Lerp(p0.Y, p2.Y, y);
            else p1.X = float.Lerp(p0.X, p2.X, x);
        }
    }
}
