namespace ryxTessolin.RovoveRidor02.Scripts.Components;

/// <summary>A small behaviour of a <see cref="ComponentMgr"/>'s object. Whether <see cref="Enable"/> counts is its own affair.</summary>
public interface IComponent
{
    ComponentMgr Owner { get; }
    bool Enable { get; set; }
    void Update();
}

public abstract class BaseComponent(ComponentMgr owner) : IComponent
{
    protected bool enable = true;

    public virtual ComponentMgr Owner => owner;
    public virtual bool Enable { get => enable; set => enable = value; }
    public virtual void Update() { }

    /// <summary>When it is added.</summary>
    public virtual void Start() { }

    /// <summary>When it is taken away.</summary>
    public virtual void Destory() { }
}

/// <summary>What behaviours read.</summary>
public class AData
{
    protected int id = -1;
    public int ID => id;
}

public class MoveableData : AData
{
    public float Speed = 1;
    public MoveableData(int id) => this.id = id;
}
