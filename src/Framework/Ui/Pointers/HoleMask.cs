using System.Numerics;

namespace Ostra.UI;

/// <summary>A mask whose rectangle lets pointers through.</summary>
public class HoleMask : Mask
{
    public override bool IsRaycastLocationValid(Vector2 screenPoint, Camera? camera) =>
        !ActiveAndEnabled || !base.IsRaycastLocationValid(screenPoint, camera);
}
