using System.Collections;

/// <summary>Shows the child that is for the player's area, of a loading screen that has one for each.</summary>
public class LoadPrevewer : Component
{
    const float LongestWait = 110.2f;

    public int scope = -1;

    protected override void OnStart() => StartRoutine(Choose());

    IEnumerator Choose()
    {
        Task<int> lookup = Task.Run(Ostra.Script.Utility.GetAreaScope); // asks the network
        float start = Clock.RealTime;
        while (!lookup.IsCompleted && Clock.RealTime - start <= LongestWait) yield return null;
        if (lookup.IsFaulted) Log.Error(lookup.Exception.GetBaseException().Message);
        scope = lookup.IsFaulted ? 1 : lookup.IsCompletedSuccessfully ? Math.Clamp(lookup.Result, 0, 1) : 0;
        for (int i = 0; i < Transform.ChildCount; i++) Transform.Child(i).SceneObject.Active = i == scope;
    }
}
