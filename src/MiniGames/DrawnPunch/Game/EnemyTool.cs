/*
 * Adds nothing to Component, so it can only mark an object.
 */
namespace DovrikEnter;

public class EnemyTool : Component;
