using DataCenter;

namespace Verdanth;

/// <summary>The mail for a player whose title in the kingdom was taken away.</summary>
public sealed class KingdomTitleRemoveMailData : MailData<KingdomTitleRemoveSchema>
{
    protected override void OnSummary(KingdomTitleRemoveSchema summary)
    {
        if (Tables.KingdomTitle.GetDataNodeByIndex(summary.templateId) is { } title)
            BindTexts(
                "KingdomTitleRemove",
                AllianceUtil.GetFullName(summary.allianceInitial, summary.characterName),
                StringTable.GetKingdomTitleNameString(title.Id)
            );
    }
}
