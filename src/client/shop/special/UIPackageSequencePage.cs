/*
 * Shows the picture and rewards of a sequence's current quest, and serves as the base for pages
 * that add progress and buttons.
 */
namespace Verdanth;

/// <summary>The current quest of a sequence: its picture and its rewards.</summary>
public class UIPackageSequencePage : UIPackagePageBase
{
    private Picture? _imgBackground;
    private UIBaseItemList? _rewardItemList;

    public override void OnUpdated(PackagePageDataBase page)
    {
        base.OnUpdated(page);
        // Another kind of page or a missing quest gives null, which leads to an empty reward list
        // and no image name.
        var quest = (page as SequenceQuestPageData)?.GetCurrentQuest();
        _rewardItemList.ShowGoods(PackageHelper.ToPlayersParams(quest?.RewardList ?? [], CommanderManager.Instance.IsExistCommander));
        _imgBackground.ShowPackageImage(quest?.UiImage, _shown);
    }

    public override void OnPageDeactivated() => SavePageReddot();
}
