namespace Verdanth;

/// What a guide tutorial can ask of the interface that has just opened, to see whether it is about this one.
public interface ITutorialConditionTargetGetter
{
    string GetTutorialPopupId();
    string GetTutorialToastId();
    string GetTutorialId();
}

/// Beside a UIBase: may start a guide tutorial when that one opens.
public interface ITutorialUITrigger
{
    void TryStartTutorial(ITutorialConditionTargetGetter target);
}
