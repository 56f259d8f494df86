namespace SnarvelMiniGame;

/// <summary>The bar that the ropes hang from. All of them live below its solver.</summary>
public sealed class Hanger : Component, IClickable
{
    const string SolverName = "Solver";

    [Runtime] public int ID;
    public SceneObject? solver;

    public void Init(int ID, Vector3 pos)
    {
        if (solver == null && Transform.Find(SolverName) is { Alive: true } found) solver = found.SceneObject;
        this.ID = ID;
        Transform.LocalPosition = pos;
    }

    public void OnClicked() { }
}
