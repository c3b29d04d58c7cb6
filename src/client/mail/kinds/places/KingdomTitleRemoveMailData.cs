using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Somebody has taken a title from the player.</summary>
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
