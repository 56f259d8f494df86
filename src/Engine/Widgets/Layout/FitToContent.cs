namespace Engine;

/// <summary>Gives an element the size that its own components want: a text's, a group's.</summary>
public sealed class FitToContent : LayoutController
{
    [Authored] public bool Width { get; set => Change(ref field, value); }
    [Authored] public bool Height { get; set => Change(ref field, value); }

    internal override void Arrange(int axis)
    {
        if (axis == 0 ? Width : Height) Layout.SetSize(axis, LayoutSize.Of(Layout, axis).Preferred);
    }
}
