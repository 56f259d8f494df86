/*
 * Ties the shared AnimText base to this game's own type.
 */
namespace TraxenEnter;

public class AnimText : AnimText<AnimText>;
