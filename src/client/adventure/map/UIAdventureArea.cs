/*
 * Draws an area's number, cleared state, stars and temple condition from what UIAdventureChapter
 * passes to SetData. A click, or a direct OnClicked call through ForceClickArea, opens the area's
 * tooltip and keeps a reference to it. OnFrame reads that reference to switch the glow.
 */
using DataCenter;

namespace Verdanth;

/// <summary>An area on its chapter's map. It glows while its tooltip is open.</summary>
public sealed class UIAdventureArea : Component
{
    [Required]
    private UIORVEKButton _areaBtn;

    [Required]
    private SceneObject _cleared,
        _uncleared,
        _fxSelected,
        _templeLevelConditionObj;

    [Required]
    private Label _areaNumber,
        _templeLevelConditionTxt;

    private List<SceneObject> _stars = [];
    private SceneObject? _nextLine;
    private AdventureAreaDataExtension? _areaData;
    /// <summary>
    /// Set when the tooltip is filled and not reset here, so it can outlive the tooltip.
    /// </summary>
    private UITooltipAdventureAreaInfo? _tooltip;

    /// <summary>Shows an area; null hides this widget.</summary>
    public void SetData(AdventureAreaDataExtension? area)
    {
        _areaData = area;
        Owner.Active = area is not null;
        if (area is null)
            return;
        Assets.Expect(_fxSelected.Find<Picture>()?.Sprite);
        _areaNumber.Text = $"{area.AreaNumber}";
        _cleared.Active = area.IsCleared;
        _uncleared.Active = !area.IsCleared;
        _nextLine.SetActiveSafe(area.IsCleared);
        _stars.ShowFirst(area.earnedStar);
        _templeLevelConditionObj.Active = area.NeedsHigherTemple;
        _templeLevelConditionTxt.Text = StringUtil.FormatUI(
            "Building_LevelName",
            area.Row.TempleLevelCondition,
            StringTable.GetBuildingNameString("Temple")
        );
    }

    public void OnClicked()
    {
        // A hidden widget has no area, yet ForceClickArea can still reach it.
        if (_areaData is not { } area)
            return;
        UITooltip.ShowTooltip<UITooltipAdventureAreaInfo>(
            "ToolTip_AdventureAreaInfo",
            Owner.FindAbove<UIAdventureScene>()?.AreaInfoPlace,
            tooltip =>
            {
                _tooltip = tooltip;
                tooltip.SetData(area);
            }
        );
    }

    protected override void OnCreated() => _areaBtn.OnClick.Listen(Life, OnClicked);

    /// <summary>
    /// Checked each frame, so the glow ends once the tooltip starts closing, without a close event.
    /// Comparing the area covers a tooltip that now shows another one.
    /// </summary>
    protected override void OnFrame() =>
        _fxSelected.Active = _tooltip.OrNull() is { IsActive: true, IsClosingOrClosed: false } open && open.Area == _areaData;
}
