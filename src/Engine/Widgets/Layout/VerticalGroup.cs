/*
 * Hands axis 1 to LineGroup, so the line runs down the height.
 */
namespace Engine;

public sealed class VerticalGroup() : LineGroup(1);
