/*
 * Gives end panels empty steps, so that End_Quenlar overrides just those it needs.
 */
namespace VelkorEnter;

public class EndPanel : Component, IGamePanel
{
    public virtual void InitCtrl() { }
    public virtual void OnPreOpen() { }
    public virtual void OnOpen() { }
    public virtual void InitMsg() { }
    public virtual void ClearMsg() { }
}
