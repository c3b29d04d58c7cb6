namespace Verdanth;

/// <summary>
/// Tells a guide tutorial what a newly opened piece of interface shows, so that the tutorial can check whether its conditions are met.
/// </summary>
public interface ITutorialConditionTargetGetter
{
    Building? GetTutorialBuilding();
    CommanderData? GetTutorialCommander();
    IFieldObject? GetTutorialFieldObject();
    string GetTutorialPopupId();
    string GetTutorialToastId();
    string GetTutorialId();
}

/// <summary>A component on the same object as a UIBase, which may start a guide tutorial when that UIBase opens.</summary>
public interface ITutorialUITrigger
{
    void TryStartTutorial(ITutorialConditionTargetGetter target);
}
