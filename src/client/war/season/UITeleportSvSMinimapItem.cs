/*
 * Fills one corner of the small map from a season entry. `UITeleportSvSMinimap` calls `SetData`
 * again at every change of colour, so each call must also switch off what no longer applies.
 */
namespace Verdanth;

/// <summary>A kingdom's corner of the season's small map.</summary>
public sealed class UITeleportSvSMinimapItem : UIWidget
{
    [Required]
    private SceneObject _goMyKingdom,
        _goFlag;

    [Required]
    private Label _txtmWorldNumber;

    [Required]
    private Picture _imgFlag;

    [Required]
    private UIORVEKButton _btnColorSelect;

    /// <summary>Shows a kingdom; null for a corner that no kingdom has.</summary>
    public void SetData(SvSSeasonEntryData? entry, bool showsColor)
    {
        var isHome = entry is not null && MyCharacterContextManager.Instance.IsMyServerOriginId(entry.serverId);
        // Null for an empty corner and where the map shows no colours; the flag and the button
        // below both depend on it.
        var color = entry is not null && showsColor ? SVSInfoManager.Instance.GetServerColorData(entry.serverId) : null;
        _goMyKingdom.Active = isHome;
        _txtmWorldNumber.Text = entry is null ? "" : $"#{WorldUtil.WorldIdToString(entry.serverId, false)}";
        _goFlag.Active = color is not null;
        if (color is not null)
            _imgFlag.Color = AllianceUtil.GetSymbolMainColor(color.colorTId);
        // Only the king sees the button, in the corner of the home kingdom, and only until a
        // colour is set.
        _btnColorSelect.Owner.Active = showsColor && isHome && color is null && KingdomTitleManager.IsKing(KingdomTitleManager.MyTitle);
    }

    protected override void CheckBindings()
    {
        base.CheckBindings();
        _btnColorSelect.OnClick.Listen(Life, static () => UIManager.Instance.OpenPopupAsync("UISvSKingdomColorSettingPopup"));
    }
}
