namespace VelkorEnter;

/// <summary>What a state's window shows for one kind of game. It lives as its window does.</summary>
public interface IGamePanel
{
    void InitCtrl();
    void OnPreOpen();
    void OnOpen();
    void InitMsg();
    void ClearMsg();
}
