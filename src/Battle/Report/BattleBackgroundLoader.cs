namespace Ostra.Battle;

public class BattleBackgroundLoader : LoadingTask
{
    public BattlePlayer? player;

    public void Load() => throw new NotImplementedException();
    public void Unload() => throw new NotImplementedException();
    public bool IsLoaded() => throw new NotImplementedException();
    public void CollectLoadingTask(List<LoadingTask> taskList) => throw new NotImplementedException();
    public string? GetResourceName() => throw new NotImplementedException();
}
