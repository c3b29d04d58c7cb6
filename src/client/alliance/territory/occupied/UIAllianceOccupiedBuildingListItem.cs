/*
 * Fills one row of the list from a held building and its table entry, and leads to the place on a
 * click. `SetData` can run again for the same row, so it keeps the building and world in fields,
 * which `GoThere` reads at the click.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The row of a crack, pass or sanctuary that the alliance holds: its bonuses, and a button that leads to it on the map.</summary>
public sealed class UIAllianceOccupiedBuildingListItem : UIWidget
{
    [Required]
    private UIFieldObjectThumbnail _thumbnail;

    [Required]
    private Label _nameText,
        _stateText;

    [Required]
    private UIORVEKButton _locationButton;

    /// <summary>
    /// The number of labels limits how many bonuses are shown.
    /// </summary>
    private List<Label> _stats = [];
    private OccupiedObjectData? _building;
    private int _serverId;

    /// <summary>
    /// Worked out at each use, so the click goes by the player's world at that moment.
    /// </summary>
    private bool IsHere => MyCharacterContextManager.Instance.IsMyWorld(_serverId);

    public void SetData(int serverId, OccupiedObjectData building)
    {
        (_serverId, _building) = (serverId, building);
        // May be null; name, picture and bonuses then stay empty, while state and location are
        // still shown.
        var row = OccupiedBuildingRow.Find(building.type, building.templateId);
        var isActive = building.state == ETerritoryState.Activate;
        _nameText.Text = row?.Name;
        _stateText.Text = isActive
            ? StringUtil.FormatUI("AllianceBuildingState_Activate")
            : StringUtil.FormatUI("AllianceBuildingState_Deactivate");
        _locationButton.Text = IsHere ? building.position.ToCoordinateString() : building.position.ToCoordinateStringWithServer(serverId);
        _thumbnail.Grey = !isActive;
        _thumbnail.Show(row?.Asset?.UiAsset, AllianceUtil.GetSymbolMainColor(AllianceManager.Instance.Info.Symbol.mainColorTId));
        for (var i = 0; i < _stats.Count; i++)
        {
            // With 2 bonuses and 3 labels, the last label gets a null id and is cleared if no stat
            // is found, so no old text remains.
            var (statId, value) = row?.Stats.ElementAtOrDefault(i) ?? default;
            _stats[i].Text = DataContext.Tables.Stat.GetDataNode(statId ?? "") is { } stat
                ? $"{StringTable.GetStatNameString(stat.Id)} {stat.GetStatString(value)}"
                : "";
        }
    }

    protected override void CheckBindings() => _locationButton.OnClick.Listen(Life, GoThere);

    private void GoThere()
    {
        if (_building is not { } building)
            return;
        UIManager.Instance.ClosePopupAll();
        // The camera can only move within the player's world; a place elsewhere needs a visit to
        // that server.
        if (IsHere)
            CameraManager.Instance.MoveToTargetFieldObjectAndSelect(CameraShortcutByServerData.Create(building)).Forget();
        else
            SocialServerManager.Instance.StartVisitServer(_serverId, building.position);
    }
}
