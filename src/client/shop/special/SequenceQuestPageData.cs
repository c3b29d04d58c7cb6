using SpecialRow = DataCenter.PageSpecialPackage.DataNode;

namespace Verdanth;

/// <summary>A page of successive quests. It opens when the player has opened a bought package, and closes after the last reward.</summary>
public sealed class SequenceQuestPageData(SpecialRow row, DataCenter.SequenceQuest.SequenceNode sequence) : SpecialPackagePageData(row)
{
    public override int TemplateId => sequence.TemplateId;

    private SequenceQuestAttainmentData? Entry => QuestManager.Instance.GetSequenceQuests().GetSequenceQuestAttainmentData(TemplateId);

    public override bool IsOpen()
    {
        var hasBought =
            SpecialPackageProcessor.FirstPurchase is not { } first
            || Packages.PackageQuests.IsAchieved(first.ConditionNode.UnrefundablePurchaseNode.TemplateId);
        return hasBought && Entry?.IsRewareded != true;
    }

    public override int GetPageReddot() => CanReceiveRewards() ? 1 : base.GetPageReddot();

    public override bool HasGift => CanReceiveRewards();

    /// <summary>Null when the server names a quest that the sequence does not have.</summary>
    public DataCenter.SequenceQuest.QuestNode? GetCurrentQuest() =>
        Entry is { } entry ? sequence.GetQuestNodeByIndex(entry.GetCurrQuestTemplateId()) : sequence.QuestList.FirstOrDefault();

    public long GetCurrAmount() => Entry?.CurrentAmount ?? 0;

    public long GetAmountLeft() => GetCurrentQuest()?.GoalAmount - GetCurrAmount() ?? 0;

    public bool CanReceiveRewards() => GetCurrentQuest() is not null && GetAmountLeft() < 1;
}
