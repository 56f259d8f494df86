namespace VelkorEnter;

/// <summary>After a run, for hosts that show no result of their own.</summary>
public class GameOverWindow : PanelWindow<GameOverWindow, EndPanel>
{
    protected override string Prefix => "/End_";
}
