namespace Verdanth;

/// <summary>The window that shows any alliance, with its members.</summary>
public sealed class UIAllianceInfoPopup : UIAlliancePopupBase
{
    [Required]
    private UIAllianceInfoWidget _info;

    [Required]
    private UIAllianceMemberListWidget _memberList;

    /// <summary>Set by the code that opens the window.</summary>
    public AllianceFullData? Data { get; set; }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (Data is not { allianceData: var details, members: var members })
            return;
        _info.SetData(details, members.Find(static one => one.rank == EAllianceMemberRank.Leader)?.characterImage ?? 0);
        _memberList.SetData(members, details.baseData);
    }
}
