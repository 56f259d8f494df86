using System.Numerics;

namespace Ostra.Render;

/// <summary>Keeps the outline of a text in the world in step with it: four copies below it, one towards each corner.</summary>
public class OutlineTextMeshWrapper : Component
{
    const string PREFIX = "@@@@@@"; // how the names of the copies begin

    public Color m_OutlineColor = Color.Black;
    /// <summary>How far each copy stands aside and up or down.</summary>
    public float m_ChildOffset = 0.01f;
    /// <summary>The text itself, then its copies.</summary>
    public List<TextMesh> m_AllTextMesh = [];

    public string text
    {
        get => m_AllTextMesh.Count > 0 ? m_AllTextMesh[0].Text : "";
        set { foreach (TextMesh mesh in m_AllTextMesh) mesh.Text = value; }
    }

    public Color color
    {
        get => m_AllTextMesh.Count > 0 ? m_AllTextMesh[0].Color : default;
        set { if (m_AllTextMesh.Count > 0) m_AllTextMesh[0].Color = value; }
    }

    public Color outlineColor
    {
        set
        {
            m_OutlineColor = value;
            OnValidate();
        }
    }

    protected override void OnCreated()
    {
        if (m_AllTextMesh.Count == 0) ReaddMesh([.. SceneObject.GetAllInChildren<TextMesh>()]);
    }

    public void OnValidate()
    {
        for (int i = 1; i < m_AllTextMesh.Count; i++)
        {
            SetTransformOffset(m_AllTextMesh[i].Transform, i - 1);
            m_AllTextMesh[i].Color = m_OutlineColor;
        }
    }

    public void SetTransformOffset(Transform transform, int index) => transform.LocalPosition =
        new((index & 1) != 0 ? m_ChildOffset : -m_ChildOffset, (index & 2) != 0 ? m_ChildOffset : -m_ChildOffset, 0.001f);

    /// <summary>Takes the copies among some texts, the first of which is the text itself.</summary>
    public void ReaddMesh(TextMesh[] meshSet)
    {
        TextMesh? own = Get<TextMesh>();
        m_AllTextMesh.Clear();
        if (own != null) m_AllTextMesh.Add(own);
        m_AllTextMesh.AddRange(meshSet.Where(m => m.Name.StartsWith(PREFIX, StringComparison.Ordinal)));
        if (own == null) return;
        foreach (TextMesh mesh in meshSet.Skip(1)) mesh.SortingOrder = own.SortingOrder - 1;
    }
}
