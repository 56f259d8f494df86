namespace Engine;

/// <summary>Fades everything on its object and below it as one, and decides whether that takes pointers and can be used.</summary>
public sealed class ElementGroup : Element
{
    [Authored] public float Alpha { get; set; } = 1;

    /// <summary>Whether the controls in it can be used.</summary>
    [Authored] public bool Interactable { get; set { field = value; ShowControls(); } } = true;

    /// <summary>Whether pointers find the graphics in it; if not, they reach what lies behind.</summary>
    [Authored] public bool Blocks { get; set; } = true;

    /// <summary>Whether groups further out don't count for what is in this one.</summary>
    [Authored] public bool Alone { get; set { field = value; if (SceneObject != null) World.Current.Canvases.TreeChanged(); } }

    protected internal override void OnEnabled()
    {
        World.Current.Canvases.TreeChanged();
        ShowControls();
    }

    protected internal override void OnDisabled() => OnEnabled();

    void ShowControls()
    {
        if (SceneObject is not { activeInHierarchy: true }) return;
        foreach (Control control in GetAllInChildren<Control>()) control.Refresh();
    }

    /// <summary>Whether the groups around an object let it be used.</summary>
    internal static bool AllowsUse(Transform of)
    {
        for (Transform? t = of; t != null; t = t.parent)
            if (t.SceneObject.Get<ElementGroup>() is { Enabled: true } group)
            {
                if (!group.Interactable) return false;
                if (group.Alone) return true;
            }
        return true;
    }
}
