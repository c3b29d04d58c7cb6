using DataCenter;

namespace Verdanth;

/// <summary>The window with the troops of one side of a fight. Each troop unfolds into its kinds of soldiers.</summary>
public sealed class UIBattleTroopInfoPopup : UIPopupBase
{
    /// <summary>A row of the list: a troop when `Kind` is null, otherwise one kind of soldier in it.</summary>
    public sealed record Line(LocalFullMemberSchema Troop, SoldierDetailSchema? Kind);

    [Required]
    private UIScrollListView _usersInfoList;

    [Required]
    private UIBattleCounts _totals;
    private readonly HashSet<LocalFullMemberSchema> _unfolded = [];
    private List<LocalFullMemberSchema> _members = [];

    public void SetData(LocalFullLogSchema troopInfo, bool isMySchema) =>
        _members = isMySchema ? troopInfo.myMembers : troopInfo.opponentMembers;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _unfolded.Clear();
        _totals.SetSums([.. _members.SelectMany(static troop => troop.soldierDetails)]);
        ShowLines(keepPlace: false);
    }

    private void ShowLines(bool keepPlace)
    {
        List<Line> lines = [];
        foreach (var troop in _members)
        {
            lines.Add(new Line(troop, null));
            if (_unfolded.Contains(troop))
                lines.AddRange(troop.soldierDetails.Select(kind => new Line(troop, kind)));
        }
        _usersInfoList.Show<UIBattleTroopInfoItem, Line>(
            lines,
            (row, line) => row.SetData(line, _unfolded.Contains(line.Troop), () => Toggle(line.Troop)),
            keepPlace: keepPlace
        );
    }

    private void Toggle(LocalFullMemberSchema troop)
    {
        if (!_unfolded.Remove(troop))
            _unfolded.Add(troop);
        ShowLines(keepPlace: true);
    }
}
