using static NetworkMessage.EAllianceMemberRank;

namespace Verdanth;

/// <summary>
/// An alliance's members in groups by rank, whose headings fold and unfold them. Members of rank 5 are listed with the officers of rank 4.
/// </summary>
public sealed class UIAllianceMemberListWidget : UIWidget
{
    private static readonly EAllianceMemberRank[] Groups = [Leader, Rank4, Rank3, Rank2, Rank1];

    private readonly HashSet<EAllianceMemberRank> _expanded = [Leader, Rank4];

    [Required]
    private UIScrollListView _list;
    private ILookup<EAllianceMemberRank, ProfileInfo>? _members;

    /// <summary>Shows the members. Unfolded groups and the scroll position stay as they are.</summary>
    public void SetData(List<AllianceMemberData> list, AllianceData data)
    {
        _members = list.OrderByDescending(static one => one.rank)
            .ThenByDescending(PowerOf)
            .ThenBy(static one => one.name, StringComparer.Ordinal)
            .ToLookup(static one => one.rank == Rank5 ? Rank4 : one.rank, one => Describe(one, data));
        UpdateProperty();
    }

    public void Toggle(EAllianceMemberRank rank)
    {
        if (!_expanded.Remove(rank))
            _expanded.Add(rank);
        UpdateProperty();
    }

    // Returns a member's combat power. For the player, this is the value that the main screen shows, since the member list is updated
    // later.
    private static long PowerOf(AllianceMemberData member) =>
        MyCharacterContextManager.Instance.IsMyCharacter(member.characterId)
            ? GovernorManager.Instance.CharacterInfo.GodPower
            : member.godPower;

    private static ProfileInfo Describe(AllianceMemberData member, AllianceData alliance) =>
        new(
            "",
            member.name,
            member.characterId,
            member.characterImage,
            alliance.socialId,
            PowerOf(member),
            member.killCount,
            member.civilType,
            ShowAllianceTooltip: true,
            alliance.allianceName,
            alliance.allianceInitial,
            member.rank
        );

    private void UpdateProperty()
    {
        List<UIAllianceMemberRow.Line> lines = [];
        foreach (var rank in Groups)
        {
            var members = _members![rank].ToArray();
            var isExpanded = _expanded.Contains(rank) && members.Length > 0;
            lines.Add(new(rank, members.Length, isExpanded, Cards: []));
            if (isExpanded)
                lines.AddRange(
                    members.Chunk(UIAllianceMemberRow.Columns).Select(cards => new UIAllianceMemberRow.Line(rank, 0, true, cards))
                );
        }
        Action<EAllianceMemberRank> toggle = Toggle;
        _list.Show<UIAllianceMemberRow, UIAllianceMemberRow.Line>(lines, (row, line) => row.SetData(line, toggle), keepPlace: true);
        foreach (var (index, line) in lines.Index())
            _list.Resize(index, line.Height);
    }
}
