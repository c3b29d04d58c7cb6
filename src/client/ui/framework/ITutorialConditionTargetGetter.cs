namespace Verdanth;

/// <summary>What a guide tutorial can ask of the interface that has just opened, to see whether it is about this one.</summary>
public interface ITutorialConditionTargetGetter
{
    Building? GetTutorialBuilding();
    CommanderData? GetTutorialCommander();
    IFieldObject? GetTutorialFieldObject();
    string GetTutorialPopupId();
    string GetTutorialToastId();
    string GetTutorialId();
}

/// <summary>Beside a UIBase: may start a guide tutorial when that one opens.</summary>
public interface ITutorialUITrigger
{
    void TryStartTutorial(ITutorialConditionTargetGetter target);
}
