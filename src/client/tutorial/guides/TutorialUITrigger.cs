using Engine;

namespace Verdanth;

/// <summary>Added to a window: when that opens, starts the first of these guides that is unseen and whose conditions are met.</summary>
public sealed class TutorialUITrigger : Component, ITutorialUITrigger
{
    private List<string> _tutorialIdList = [];

    public void TryStartTutorial(ITutorialConditionTargetGetter target) =>
        TutorialManager.Instance.TryStartTutorial(row => _tutorialIdList.Contains(row.Id), target).Forget();
}
