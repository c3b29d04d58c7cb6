using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>A tooltip for a pass that a mail names: the pass's name and position, and a button that leads there.</summary>
public sealed class UITooltipPassInfo : UITooltip
{
    [Required]
    private UIORVEKButton _continueButton;

    [Required]
    private Label _nameText,
        _positionText;

    private int _serverId;
    private Vector2 _pos;

    public static void Show(SceneObject anchor, int serverId, int mapIndex, int spotTemplateId) =>
        ShowTooltip<UITooltipPassInfo>("ToolTip_PassInfo", anchor, tooltip => tooltip.SetData(serverId, mapIndex, spotTemplateId));

    /// <summary>Shows a pass. If the map has no such pass, the tooltip is empty and has no button.</summary>
    public void SetData(int serverId, int mapIndex, int spotTemplateId)
    {
        var tables = DataContext.Tables;
        var map = tables.FieldSpawnSpots.FieldMapInfoList.FirstOrDefault(one => one.Index == mapIndex);
        var passes = map?.StaticSpotGroupList.FirstOrDefault(static group => group.FieldObjectType == EFieldObjectType.Pass);
        var spot = passes?.SpotDataList.FirstOrDefault(one => one.TemplateId == spotTemplateId);
        _continueButton.Owner.Active = spot is not null;
        _nameText.Text = "";
        _positionText.Text = "";
        if (spot is null)
            return;
        _serverId = serverId;
        _pos = new Vector2(spot.Position.X, spot.Position.Y);
        _nameText.Text = StringTable.GetPassNameString(tables.FieldObjectPass.GetDataNodeByIndex(spot.SpawnId)?.Id ?? "");
        _positionText.Text = MyCharacterContextManager.Instance.IsMyWorld(serverId)
            ? _pos.ToCoordinateString()
            : _pos.ToCoordinateStringWithServer(serverId);
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _continueButton.OnClick.Listen(_disposables, OnClickContinue);
    }

    private void OnClickContinue()
    {
        Close();
        WorldTravel.GoTo(_serverId, _pos, CameraActionTargetType.Pass);
    }
}
