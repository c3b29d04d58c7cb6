/*
 * Draws one title from its table row and from the holder that `KingdomTitleManager` knows. The
 * card works in two ways. With a `picked` callback the whole card is a choice and the portrait
 * takes no taps; without one, the portrait opens the holder's menu. The holder is looked up only
 * in `SetData`, so the owning window must call it again when the holders change.
 */
using TitleRow = DataCenter.KingdomTitle.DataNode;

namespace Verdanth;

/// <summary>The card of one title: its name, its bonuses and its holder. A tap on the holder's portrait opens a menu.</summary>
public sealed class UIKingdomTitleNode : UIWidget
{
    [Required]
    private UIUserThumbnailWidget _userThumbnail;

    [Required]
    private Label _txtmTitleName,
        _txtzUserName;

    [Required]
    private UIBaseItemList _statItemList;
    private Picture? _imgGradeIcon;
    private List<SceneObject> _held = [],
        _vacant = [];
    private UIORVEKButton? _btnPick;
    private SceneObject? _objToggleOn;

    /// <summary>
    /// Null while nobody holds the title; the portrait's tap then does nothing.
    /// </summary>
    private KingdomTitleTierData? _holder;
    private Action<TitleRow>? _picked;

    public TitleRow? Data { get; private set; }

    /// <summary>Shows a title. With `picked`, a tap anywhere on the card selects the title.</summary>
    public void SetData(TitleRow row, Action<TitleRow>? picked = null, bool isPicked = false)
    {
        Data = row;
        _picked = picked;
        _holder = KingdomTitleManager.Instance.GetHolder(row);
        _btnPick?.Enabled = picked is not null;
        _objToggleOn.SetActiveSafe(isPicked);
        _imgGradeIcon?.Sprite = KingdomTitleManager.GetKingdomTitleIcon(row);
        _txtmTitleName.Text = KingdomTitleManager.GetKingdomTitleNameWithColor(row);
        _held.SetActiveSafe(_holder is not null);
        _vacant.SetActiveSafe(_holder is null);
        _userThumbnail.Interactable = picked is null;
        _userThumbnail.UpdateProfileImage(_holder?.characterImage ?? 0);
        _txtzUserName.Text = Markup.Literal(AllianceUtil.GetFullName(_holder?.allianceInitial, _holder?.characterName ?? ""));
        ShowStats(row);
    }

    protected override void CheckBindings()
    {
        base.CheckBindings();
        _userThumbnail.IconButton?.OnClick.Listen(Life, OnClickUserThumbnail);
        // `Data` can't be null here: `_picked` is null until `SetData`, which sets `Data` first.
        _btnPick?.OnClick.Listen(Life, () => _picked?.Invoke(Data!));
    }

    private void ShowStats(TitleRow row)
    {
        // Gives one line for each stat of each buff, so two buffs with 2 and 3 stats make five
        // lines. An entry may name another title; while somebody holds that one, `isTaken` is true
        // and the entry's stats are drawn as inactive. Each entry's buff id must resolve to a row,
        // as its stats are read without a check.
        var stats = (
            from entry in row.BuffListList
            let buff = entry.RefNodeBy_BuffInfoId()!
            let isTaken = entry.RefNodeBy_NotApplyIfTitleApponted() is { } taker
                && KingdomTitleManager.Instance.GetHolder(taker) is not null
            from stat in buff.StatDataList
            select (buff, stat, isTaken)
        ).ToList();
        _statItemList.AddOrUpdateItems<UIKingdomTitleStat>(
            stats.Count,
            (i, line) => line.SetData(stats[i].buff, stats[i].stat, !stats[i].isTaken)
        );
    }

    private void OnClickUserThumbnail()
    {
        if (_holder is not { } holder)
            return;
        // Players get a toast instead of the menu on their own portrait.
        if (MyCharacterContextManager.Instance.IsMyCharacter(holder.characterDbId))
            UIToastManager.Instance.ShowToast("FailedKingdomTitleMyProfile");
        else
            UITooltip.ShowTooltip<UIToolTipKingdomProfileTooltip>(
                "ToolTip_KingdomProfileTooltip",
                _userThumbnail.Owner,
                tooltip => tooltip.SetData(holder)
            );
    }
}
