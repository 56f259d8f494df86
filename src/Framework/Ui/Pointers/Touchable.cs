using System.Numerics;

namespace Ostra.UI;

/// <summary>A text that, left empty, only takes pointers.</summary>
public class Touchable : Engine.Text;
