/*
 * Keeps its object across scene changes, from its start on.
 */
namespace ryxTessolin.Plugins.Corvane.VemCore.Behaviour;

public class DontDestroy : Component
{
    protected override void OnStart() => SceneObject.KeepAcrossScenes();
}
