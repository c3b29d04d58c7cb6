using Engine;

namespace Verdanth;

/// <summary>Beside a window: starts the first of these guides that is still unseen and whose conditions hold, when the window opens.</summary>
public sealed class TutorialUITrigger : Component, ITutorialUITrigger
{
    private List<string> _tutorialIdList = [];

    public void TryStartTutorial(ITutorialConditionTargetGetter target) =>
        TutorialManager.Instance.TryStartTutorial(row => _tutorialIdList.Contains(row.Id), target).Forget();
}
