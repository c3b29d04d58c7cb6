/*
 * Shows how far the player is in the current gem quest and offers either the way to the gem page
 * or the reward. The base class fills the picture and rewards first; the texts, the bar and the
 * buttons are then set from SequenceQuestPageData. They are set only in OnUpdated, so new progress
 * needs another call.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The page of the quests that reward buying gems.</summary>
public sealed class UIPackageGemQuestPage : UIPackageSequencePage
{
    [Required]
    private UIORVEKButton _btnCharge;

    [Required]
    private UIORVEKButton _btnObtain;
    private Label? _txtmAmountLeft,
        _txtmDesc01,
        _txtmDesc02,
        _txtmDesc03,
        _txtmProgress;
    private Slider? _progress;

    public override void OnUpdated(PackagePageDataBase page)
    {
        base.OnUpdated(page);
        if (page is not SequenceQuestPageData sequence)
            return;
        var quest = sequence.GetCurrentQuest();
        _txtmDesc01.SetTextSafe(StringTable.GetSequenceQuestDesc01String(quest?.Id ?? ""));
        _txtmDesc02.SetTextSafe(StringTable.GetSequenceQuestDesc02String(quest?.Id ?? ""));
        _txtmDesc03.SetTextSafe(StringTable.GetSequenceQuestDesc03String(quest?.Id ?? ""));

        var (bought, goal) = (sequence.GetCurrAmount(), quest?.GoalAmount ?? 0);
        // The cast keeps the fraction: 300 of 1200 gives 0.25, where whole numbers would give 0. A
        // missing quest or a goal of 0 gives an empty bar instead of a division by zero.
        _progress?.SetQuietly(goal > 0 ? (double)bought / goal : 0);
        _txtmProgress.SetTextSafe(StringUtil.FormatUI("Shop_Gauge", bought.ToThousandSeperated(), goal.ToThousandSeperated()));
        _txtmAmountLeft.SetTextSafe(StringUtil.FormatUI("GemQuest_Condition", sequence.GetAmountLeft().ToThousandSeperated()));
        _txtmAmountLeft.SetActiveSafe(!sequence.CanReceiveRewards());
        // At 300 of 1200, 900 are left and this button shows; at 1200 the other one does. Without
        // a current quest nothing can be received, so this one stays.
        _btnCharge.SetActiveSafe(!sequence.CanReceiveRewards());
        _btnObtain.SetActiveSafe(sequence.CanReceiveRewards());
        _btnCharge.OnClick.Listen(_shown, static () => UIPackageScene.Open(UIPackageScene.GemPageId).Forget());
        _btnObtain.OnClick.Listen(_shown, () => Packages.ObtainSequenceQuestRewards(sequence).Forget());
    }
}
