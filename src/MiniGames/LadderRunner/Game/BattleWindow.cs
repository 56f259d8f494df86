/*
 * Joins the run's window to BattlePanel and supplies its prefix.
 */
namespace VelkorEnter;

/// <summary>During a run.</summary>
public class BattleWindow : PanelWindow<BattleWindow, BattlePanel>
{
    protected override string Prefix => "/Battle_";
}
