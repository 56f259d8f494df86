/*
 * Shows one strike zone at a time, and the trails with it. ShowSkill starts both; HideSkill ends
 * the zones at once, while HideBoxEffect leaves the trails to a routine that waits until they have
 * shrunk.
 */
namespace DovrikEnter;

/// <summary>What is seen of the hero's blows: trails behind his gloves, and the zones that his skills strike.</summary>
public class SkillProxy : Component
{
    public List<TriggerSkill> skillList = [];
    public List<TrailRenderer> boxEffectList = [];
    public List<SceneObject> skinList = [];
    public SceneObject? EffectStrong;

    [Runtime] public bool isStop;
    [Runtime] public Routine? CoHide;

    protected override void OnCreated() => ShowTrails(false);
    protected override void OnEnabled() => HideSkill();
    /// <summary>
    /// HideBoxEffect starts a routine only while CoHide is null, so a reference left here would
    /// block later hiding.
    /// </summary>
    protected override void OnDisabled() => CoHide = null;

    void ShowTrails(bool shown)
    {
        foreach (TrailRenderer trail in boxEffectList) trail.SceneObject.Active = shown;
    }

    public void ShowSkill(int index)
    {
        // An index outside the list, such as -1, hides the zones, yet the trails still show.
        for (int i = 0; i < skillList.Count; i++)
            if (skillList[i]) skillList[i].SceneObject.Active = i == index;
        ShowBoxEffect();
    }

    public void HideSkill()
    {
        foreach (TriggerSkill zone in skillList)
            if (zone) zone.SceneObject.Active = false;
    }

    public void ShowBoxEffect()
    {
        isStop = false;
        ShowTrails(true);
    }

    public void HideBoxEffect()
    {
        isStop = true;
        if (CoHide is null && SceneObject.ActiveInHierarchy) CoHide = StartRoutine(CoCheck());
    }

    /// <summary>The trails go when they have shrunk.</summary>
    IEnumerator CoCheck()
    {
        while (isStop && boxEffectList.Count > 0 && boxEffectList[0].PointCount > 2) yield return null;
        // The first trail is measured for all of them.
        ShowTrails(false);
        (isStop, CoHide) = (false, null);
    }
}
