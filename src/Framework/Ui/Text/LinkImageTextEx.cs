using System.Globalization;
using System.Numerics;
using System.Text;
using System.Text.RegularExpressions;

namespace Ostra.UI;

/// <summary>
/// A text with small pictures and links in it: &lt;quad name=coin size=30 width=1/&gt; shows a sprite of the <see cref="SpritePools"/>
/// on the same object, &lt;a href=shop&gt;to the shop&lt;/a&gt; is blue, underlined, and tells of clicks. Without such a pool it is a
/// plain text.
/// </summary>
public class LinkImageTextEx : Text, IPointerClick
{
    public class HrefClickEvent : SceneEvent<string>;

    public class HrefInfo
    {
        public int startIndex, endIndex; // its first and its last vertex
        public string name = "";
        public List<Rect> boxes = []; // one a line
    }

    static readonly StringBuilder s_TextBuilder = new();
    // Texts come from other players, too: no pattern may take long on any of them.
    const RegexOptions Safe = RegexOptions.Singleline | RegexOptions.NonBacktracking;
    static readonly Regex s_ImageRegex = new(@"<quad name=(.+?) size=(\d*\.?\d+%?) width=(\d*\.?\d+%?)/>", Safe);
    static readonly Regex s_HrefRegex = new(@"<a href=([^>\n\s]+)>(.*?)(</a>)", Safe);

    readonly List<Image> m_ImagesPool = [];
    readonly Stack<SceneObject> m_DirtyImagePool = []; // to be used again
    readonly List<int> m_ImagesVertexIndex = []; // the lower left corner of each image's place
    readonly List<HrefInfo> m_HrefInfos = [];
    readonly List<int> drawn = []; // the characters of the output text that have vertices
    TextGenerator? underlineTextGener;
    string? m_OutputText;

    [Authored] HrefClickEvent m_OnHrefClick = new();

    /// <summary>What was made for a placeholder, to be told from pictures that content put there.</summary>
    sealed class InlineImage : Image;

    protected override void OnCreated()
    {
        base.OnCreated();
        foreach (Transform child in Transform.Children) // of the text that this one was copied from
            if (child.SceneObject.Get<InlineImage>() != null) m_DirtyImagePool.Push(child.SceneObject);
    }

    /// <summary>With the link's name.</summary>
    public HrefClickEvent onHrefClick { get => m_OnHrefClick; set => m_OnHrefClick = value; }

    protected override string Shown => m_OutputText ?? text;

    public override void SetVerticesDirty()
    {
        base.SetVerticesDirty();
        if (SceneObject != null) UpdateQuadImage();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        foreach (Image image in m_ImagesPool)
            if (image != null) image.Enabled = false;
    }

    // ---- the text that is drawn ----

    /// <summary>Writes links as blue labels and remembers where they are.</summary>
    public virtual string GetOutputText(string text)
    {
        s_TextBuilder.Clear();
        m_HrefInfos.Clear();
        List<(int Start, int End)> labels = [];
        int start = 0;
        foreach (Match link in s_HrefRegex.Matches(text))
        {
            s_TextBuilder.Append(text, start, link.Index - start).Append("<color=blue>");
            int label = s_TextBuilder.Length;
            s_TextBuilder.Append(link.Groups[2].Value);
            labels.Add((label, s_TextBuilder.Length));
            s_TextBuilder.Append("</color>");
            m_HrefInfos.Add(new() { name = link.Groups[1].Value });
            start = link.Index + link.Length;
        }
        string output = s_TextBuilder.Append(text, start, text.Length - start).ToString();
        TextGenerator.FindDrawn(output, RichText, drawn);
        for (int i = 0; i < labels.Count; i++)
            (m_HrefInfos[i].startIndex, m_HrefInfos[i].endIndex) = (VertexOf(labels[i].Start), VertexOf(labels[i].End) - 1);
        return output;
    }

    /// <summary>The first vertex of a character, or of the next one that has any.</summary>
    int VertexOf(int character)
    {
        int found = drawn.BinarySearch(character);
        return (found < 0 ? ~found : found) * 4;
    }

    public void UpdateQuadImage()
    {
        if (Get<SpritePools>() is not { Alive: true } sprites) return;
        // The generator knows no percents: a size counts from the text's own, a width from its height.
        m_OutputText = GetOutputText(s_ImageRegex.Replace(text, quad => !quad.Value.Contains('%') ? quad.Value
            : $"<quad name={quad.Groups[1]} size={Number(quad.Groups[2].Value, FontSize)} width={Number(quad.Groups[3].Value, 1)}/>"));
        if (!ActiveAndEnabled) return;
        HideImage();
        foreach (Match quad in s_ImageRegex.Matches(m_OutputText))
        {
            if (sprites.GetByName(quad.Groups[1].Value) is not { Alive: true } sprite) continue;
            Image image = GetOrCreateImage();
            image.Sprite = sprite;
            image.Layout!.SizeDelta = new(Number(quad.Groups[2].Value, FontSize));
            m_ImagesPool.Add(image);
            m_ImagesVertexIndex.Add(VertexOf(quad.Index) + 3);
        }
    }

    static float Number(string text, float whole) => text.EndsWith('%')
        ? float.Parse(text.AsSpan(0, text.Length - 1), CultureInfo.InvariantCulture) / 100 * whole
        : float.Parse(text, CultureInfo.InvariantCulture);

    // ---- pictures ----

    public void HideImage()
    {
        for (int i = m_ImagesPool.Count - 1; i >= 0; i--) // so that the next text takes them in this order
            if (m_ImagesPool[i] != null) m_DirtyImagePool.Push(m_ImagesPool[i].SceneObject);
        m_ImagesPool.Clear();
        m_ImagesVertexIndex.Clear();
    }

    public Image GetOrCreateImage()
    {
        while (m_DirtyImagePool.TryPop(out SceneObject? spare))
            if (spare != null) return spare.Get<Image>()!;
        Image image = new SceneObject("Image", Transform, layout: true).Add<InlineImage>();
        image.Layout!.AnchorMin = image.Layout.AnchorMax = Layout!.Pivot;
        return image;
    }

    public void DestroyDirtyImage()
    {
        while (m_DirtyImagePool.TryPop(out SceneObject? spare))
        {
            if (spare == null) continue;
            spare.Active = false; // it lives until the frame's end
            Destroy(spare);
        }
    }

    void PlaceImages(Span<Vertex> vertices)
    {
        for (int i = 0; i < m_ImagesPool.Count; i++)
        {
            Image image = m_ImagesPool[i];
            int corner = m_ImagesVertexIndex[i];
            if (image == null) continue;
            image.Enabled = corner < vertices.Length; // its line may have found no room
            if (!image.Enabled) continue;
            image.SceneObject.Layer = SceneObject.Layer;
            Vector3 place = vertices[corner].Position;
            image.Layout!.AnchoredPosition = new Vector2(place.X, place.Y) + image.Layout.Size / 2;
            foreach (ref Vertex v in vertices.Slice(corner - 3, 4)) v.Position = vertices[corner - 3].Position;
        }
    }

    // ---- links ----

    protected override void OnPopulateMesh(Geometry mesh)
    {
        // First, because a new letter may move the others on their texture.
        if (m_HrefInfos.Count > 0) (underlineTextGener ??= new()).Generate("_", GetSettings(Layout!.Size));
        base.OnPopulateMesh(mesh);
        DestroyDirtyImage();
        PlaceImages(mesh.Vertices);
        foreach (HrefInfo link in m_HrefInfos) FindBoxes(link, mesh.Vertices);
        foreach (HrefInfo link in m_HrefInfos)
            foreach (Rect box in link.boxes) UpdateUnderlineQuad(box, mesh);
    }

    void FindBoxes(HrefInfo link, ReadOnlySpan<Vertex> vertices)
    {
        link.boxes.Clear();
        ReadOnlySpan<TextCharacter> characters = Generator.Characters;
        float line = float.NaN;
        for (int i = link.startIndex; i < link.endIndex && i < vertices.Length; i += 4)
        {
            Vector3 low = vertices[i + 3].Position, high = vertices[i + 1].Position;
            Rect box = Rect.FromCorners(new(low.X, low.Y), new(high.X, high.Y));
            float top = characters[drawn[i / 4]].Top;
            if (top == line)
            {
                box = Rect.FromCorners(Vector2.Min(link.boxes[^1].Min, box.Min), Vector2.Max(link.boxes[^1].Max, box.Max));
                link.boxes.RemoveAt(link.boxes.Count - 1);
            }
            link.boxes.Add(box);
            line = top;
        }
    }

    /// <summary>Draws a line along the lower edge of a box.</summary>
    public void UpdateUnderlineQuad(Rect box, Geometry mesh)
    {
        float thickness = MathF.Min(3, 0.2f * FontSize);
        ReadOnlySpan<Vertex> letter = underlineTextGener!.Vertices;
        Vector2 middle = (letter[0].UV + letter[2].UV) / 2;
        mesh.AddQuad(new(box.MinX, box.MinY - thickness / 2, box.Width, thickness), new(middle, default), Color.Blue.ToBytes());
    }

    public void OnPointerClick(PointerEvent e)
    {
        if (!Layout!.TryGetLocalPoint(e.Position, e.PressCamera, out Vector2 place)) return;
        foreach (HrefInfo link in m_HrefInfos)
            foreach (Rect box in link.boxes)
                if (box.Contains(place))
                {
                    m_OnHrefClick.Invoke(link.name);
                    return;
                }
    }
}
