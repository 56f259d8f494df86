namespace ryxTessolin.Plugins.Corvane.VemCore.Behaviour;

/// <summary>Stays where it stands to another object, as the world sees it: it doesn't circle around that when that turns.</summary>
public class FollowBehaviour : Component
{
    [Authored] Transform? _followTrans;
    Vector3 _followPos, _followAngle;
    bool _isFollow;

    protected override void OnCreated()
    {
        if (_followTrans) SetFollowTrans(_followTrans!);
    }

    public void SetFollowTrans(Transform node) =>
        (_followTrans, _followPos, _followAngle) = (node, Transform.Position - node.Position, Transform.WorldAngles - node.WorldAngles);

    public void SetIsFollow(bool flag) => _isFollow = flag;

    protected override void OnLateUpdate()
    {
        if (!_isFollow || !_followTrans) return;
        Transform.Position = _followTrans!.SeenPosition + _followPos;
        Transform.WorldAngles = Angles.Of(_followTrans.SeenRotation) + _followAngle;
    }
}
