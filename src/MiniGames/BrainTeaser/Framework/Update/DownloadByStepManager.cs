namespace ryxTessolin.Plugins.Corvane.VemCore.Update;

/// <summary>Fetches what is new while the game is open. The screen that shows it is a component beside it.</summary>
public class DownloadByStepManager : Component
{
    protected override void OnCreated()
    {
        DownloadView view = SceneObject.Add<DownloadView>();
        view.SetDownloadListener(SceneObject.GetAll<Component>().OfType<IDownloadListener>().FirstOrDefault());
        view.DownloadByStep();
    }
}
