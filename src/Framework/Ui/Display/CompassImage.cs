using System.Numerics;

namespace Ostra.UI;

/// <summary>A part of a picture that goes round without an end, such as the band of a compass.</summary>
public class CompassImage : Image
{
    [Authored] float m_Offset;
    [Authored] float m_Range = 1;

    /// <summary>The place of the picture that is seen in the middle, from 0 to 1 and on.</summary>
    public float offset { get => m_Offset; set => Set(ref m_Offset, value); }
    /// <summary>The share of the picture that is seen.</summary>
    public float range { get => m_Range; set => Set(ref m_Range, value); }

    void Set(ref float field, float value)
    {
        field = value;
        SetVerticesDirty();
    }

    protected override void OnPopulateMesh(Geometry mesh)
    {
        mesh.Clear();
        if (Sprite is not { Alive: true } sprite) return;
        Rect area = Layout.LocalRect, uv = sprite.UV;
        float start = Round(m_Offset - m_Range / 2), end = Round(m_Offset + m_Range / 2);
        if (start < end || m_Range <= 0) Add(0, 1, start, end);
        else
        {
            float seam = (1 - start) / m_Range;
            Add(0, seam, start, 1);
            Add(seam, 1, 0, end);
        }

        static float Round(float place) => place - MathF.Floor(place);

        void Add(float left, float right, float from, float to) => mesh.AddQuad(
            new(area.MinX + area.Width * left, area.MinY, area.Width * (right - left), area.Height),
            new(uv.MinX + uv.Width * from, uv.MinY, uv.Width * (to - from), uv.Height), Color.White.ToBytes());
    }
}
