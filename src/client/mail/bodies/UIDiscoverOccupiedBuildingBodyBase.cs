using DataCenter;

namespace Verdanth;

/// <summary>The body of the mails about places that scouts have discovered. Those that still have fog around them come first.</summary>
public sealed class UIDiscoverOccupiedBuildingBodyBase : UIStackableMailBodyBase
{
    protected override IEnumerable<UIMailViewModel> PreProcessMailStack(IEnumerable<UIMailViewModel> mails) =>
        mails.OrderByDescending(static mail =>
            mail.GetValue<FindOccupiedSchema>(EMailCommonPropertyID.SummaryData) is { } found
            && UIDiscoverOccupiedBuildingItemBase.HasFogAround(found)
        );
}
