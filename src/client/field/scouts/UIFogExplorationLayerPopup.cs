using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// The panel of a selected block of fog: its position, its cells that are still hidden, and the button that sends a scout.
/// </summary>
public sealed class UIFogExplorationLayerPopup : UIDirectionPopupBase
{
    [Required]
    private Label _txtLeftTopCoordinate;

    [Required]
    private Label _txtRightBottomCoordinate;

    [Required]
    private UIFogTileItem _fogTileItem;

    [Required]
    private Label _txtzWaitingNotice;

    [Required]
    private Toggle _toggleWaitingNotice;

    [Required]
    private UIORVEKButton _btnExplore;

    // The part of the panel that shows which scout will be sent. Hidden while no scout has been chosen.
    [Required]
    private SceneObject _scoutOpendRoot;

    [Required]
    private UIStuffIcon _stufficon;

    [Required]
    private Label _ScoutText;

    private SelectFogIndexData _block = null!;
    private ScoutData? _scout;

    /// <summary>
    /// Sets the block of fog to explore, and the scout for it. If `scout` is null, the player chooses one, unless the player has only one.
    /// </summary>
    public void SetData(SelectFogIndexData block, ScoutData? scout)
    {
        _block = block;
        _scout = scout ?? ScoutManager.Instance.OnlyScout;
        SetPoint(new Vector3(block.TargetIndexPosition, 0));
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        var fog = FogManager.Instance;
        fog.OnSelectionChanged.Listen(_disposables, CloseIfUnselected);
        _txtLeftTopCoordinate.Text = _block.Bounds.Min.ToCoordinateString();
        _txtRightBottomCoordinate.Text = (_block.Bounds.Max - Vector2.One).ToCoordinateString();
        _fogTileItem.SetData(_block, fog.FogData);
        var minutes = (int)ScoutManager.GetWaitingTime().TotalMinutes;
        _txtzWaitingNotice.Text = StringUtil.FormatUI("UIFogExplorationLayerPopup_ScoutWaitingOptionNoitce", minutes);
        _toggleWaitingNotice.IsOn = ScoutManager.WillBeWaitAfterScout;
        _toggleWaitingNotice.Changed.Listen(_disposables, static isOn => ScoutManager.WillBeWaitAfterScout = isOn);
        _btnExplore.OnClick.Listen(_disposables, OnExploreClicked);
        UpdateButton();
        ScoutManager.Instance.OnUpdateScout.Listen(_disposables, UpdateButton);
        _scoutOpendRoot.Active = _scout is not null;
        if (_scout is not null)
        {
            _stufficon.SetDataByScout(_scout.Node).Apply();
            _ScoutText.Text = StringUtil.FormatUI("UIFogExplorationLayerPopup_FogExplorationNotice_02", _scout.GetName());
        }
        CloseIfUnselected();
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        FogManager.Instance.Unselect(_block);
        // Ends the selection of the fog. Otherwise the player's next tap would only end the selection and do nothing else.
        if (FogManager.Instance.SelectedData is null && FieldObjectTouchManager.Instance.LatestSelected is { IsGround: true } fog)
            FieldObjectTouchManager.Instance.UnSelectFieldObject(fog);
    }

    protected override void Follow() => StayBeside(_block.TargetIndexPosition, _block.Bounds.Width / 2);

    private void CloseIfUnselected()
    {
        if (FogManager.Instance.SelectedData != _block)
            Close();
    }

    // Dims the button while the scout is busy. A tap on it then tells what the scout is doing.
    private void UpdateButton() => _btnExplore.State = _scout?.BusyRefusal is null ? EUIButtonState.Normal : EUIButtonState.Dimmed;

    private void OnExploreClicked()
    {
        if (IsClosingOrClosed)
            return;
        if (_scout?.BusyRefusal is { } refusal)
        {
            UIToastManager.Instance.ShowToast(refusal);
            return;
        }
        Close();
        if (_scout is null)
            UIScoutProcessionLayerPopup.Open(_block.TargetIndexPosition, null);
        else
            ScoutManager.RequestExplore(_scout, _block.TargetIndexPosition);
    }
}
