namespace Verdanth;

/// <summary>
/// Belongs on a window. When the window opens, this starts the first of its guides that the player has not seen and whose conditions are
/// met.
/// </summary>
public sealed class TutorialUITrigger : Component, ITutorialUITrigger
{
    private List<string> _tutorialIdList = [];

    public void TryStartTutorial(ITutorialConditionTargetGetter target) =>
        TutorialManager.Instance.TryStartTutorial(row => _tutorialIdList.Contains(row.Id), target).Forget();
}
