/*
 * Adds nothing of its own; opening and closing come from MenuAbs.
 */
namespace SnarvelMiniGame;

public sealed class MenuSetLock : MenuAbs<MenuSetLock>;
