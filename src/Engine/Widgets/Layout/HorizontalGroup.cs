/*
 * Hands axis 0 to LineGroup, so the line runs along the width.
 */
namespace Engine;

public sealed class HorizontalGroup() : LineGroup(0);
