/*
 * Draws either kind of line from the same row object, which `UIAllianceMemberListWidget` fills
 * from its list of `Line` records. `SetData` sets the height, shows as many cards as the line has,
 * and calls `ShowHeading` only for a heading. A click on the heading goes back to the list through
 * `_toggle`; the list then rebuilds its lines, so the row keeps no folding state of its own.
 */
namespace Verdanth;

/// <summary>One line of the member list: the heading of a rank, or members' cards side by side.</summary>
public sealed class UIAllianceMemberRow : UIWidget
{
    /// <summary>
    /// The list cuts an unfolded group into lines of this many cards: five members give lines of 2,
    /// 2 and 1.
    /// </summary>
    public const int Columns = 2;

    /// <summary>What a row shows. A heading has no `Cards`, and its `Count` is the number of members in the group.</summary>
    public sealed record Line(EAllianceMemberRank Rank, int Count, bool IsExpanded, ProfileInfo[] Cards)
    {
        /// <summary>
        /// Empty `Cards` are what marks a heading, so a line of cards must hold at least one.
        /// </summary>
        public bool IsHeading => Cards.Length == 0;
        /// <summary>
        /// Both `SetData` and the list's `Resize` call read this value, which keeps the row and the
        /// space reserved for it equal.
        /// </summary>
        public float Height => IsHeading ? 44 : 72;
    }

    [Required]
    private UIORVEKButton _expandButton;
    private List<UIProfileInfoWidget> _cards = [];

    // The badges with the members' ranks, one on each of `_cards`.
    private List<Picture> _cardRanks = [];
    private Picture? _rankIconImage;
    private Label? _groupNameText,
        _groupCountText;
    private SceneObject? _folded,
        _unfolded;
    private UIORVEKButton? _rights;

    private EAllianceMemberRank _rank;
    private Action<EAllianceMemberRank>? _toggle;

    public void SetData(Line line, Action<EAllianceMemberRank> toggle)
    {
        (_rank, _toggle) = (line.Rank, toggle);
        var rect = Owner.MakeRect();
        rect.Size = rect.Size with { Y = line.Height };
        _expandButton.SetActiveSafe(line.IsHeading);
        // Every slot is set on each call, since the row may have shown another line before. A line
        // with one card fills slot 0 and hides the rest; a heading hides them all.
        for (var i = 0; i < _cards.Count; i++)
        {
            _cards[i].SetActiveSafe(i < line.Cards.Length);
            if (i >= line.Cards.Length)
                continue;
            _cards[i].Owner.Name = line.Cards[i].NickName;
            _cards[i].SetData(line.Cards[i]);
            // `_cardRanks` is read with the index of `_cards`, so the two lists must have the same
            // order, and each card needs a badge.
            _cardRanks[i].Sprite = AllianceResource.Instance.GetRankIcon(line.Cards[i].Rank);
        }
        if (line.IsHeading)
            ShowHeading(line);
    }

    protected override void CheckBindings()
    {
        base.CheckBindings();
        _expandButton.OnClick.Listen(Life, () => _toggle?.Invoke(_rank));
        _rights?.OnClick.Listen(Life, static () => UIManager.Instance.OpenPopupAsync("UIAllianceAuthorityPopup"));
    }

    private void ShowHeading(Line line)
    {
        var isLeader = line.Rank == EAllianceMemberRank.Leader;
        _expandButton.Owner.Name = KnownTexts.Of($"Group{(int)line.Rank}");
        _rankIconImage.SetSpriteSafe(AllianceResource.Instance.GetRankIcon(line.Rank));
        _groupNameText.SetTextSafe(AllianceUtil.GetRankName(line.Rank));
        // The heading of `Rank4` also counts the members of rank 5, so its number is shown against
        // the officer limit, such as "3 / 8".
        _groupCountText.SetTextSafe(
            line.Rank == EAllianceMemberRank.Rank4
                ? KnownTexts.Of($"{line.Count} / {EAllianceSetting.AllianceOfficerLimit.GetNodeValue()}")
                : line.Count.ToThousandSeperated()
        );
        _groupCountText.SetActiveSafe(!isLeader);
        _rights.SetActiveSafe(isLeader);
        // An empty group shows neither arrow: its count of 0 rules out this one, and the list
        // never marks an empty group as expanded.
        _folded.SetActiveSafe(!line.IsExpanded && line.Count > 0);
        _unfolded.SetActiveSafe(line.IsExpanded);
    }
}
