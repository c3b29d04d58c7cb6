using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>What scouts have discovered: first the places that still have fog around them.</summary>
public sealed class UIDiscoverOccupiedBuildingBodyBase : UIStackableMailBodyBase
{
    protected override IEnumerable<UIMailViewModel> PreProcessMailStack(IEnumerable<UIMailViewModel> mails) =>
        mails.OrderByDescending(static mail =>
            mail.GetValue<FindOccupiedSchema>(EMailCommonPropertyID.SummaryData) is { } found
            && UIDiscoverOccupiedBuildingItemBase.HasFogAround(found)
        );
}
