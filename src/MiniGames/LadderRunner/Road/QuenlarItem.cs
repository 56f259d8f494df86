namespace VelkorEnter;

/// <summary>One whose children may be groups themselves: those are laid along the road from where they lie.</summary>
public class QuenlarItem : ItemProxy
{
    public override void SetChild(int index)
    {
        base.SetChild(index);
        Transform child = childList[index];
        if (!child.Alive || child.SceneObject.Get<TrackProxy>() is not { Alive: true } track) return;
        track.Init();
        track.Reset();
        track.SetTotalProgress(roadList, startProgress * totalLength + child.LocalPosition.Length());
    }
}
