/*
 * Shows what a stage opens as an icon with a short text. SetData prefers the stage's first unlock,
 * falls back on its fog data, and keeps the unlock in a field that ShowTooltip reads on a tap to
 * choose the tooltip.
 */
using DataCenter;
using DataCenter.Chronicle;

namespace Verdanth;

/// <summary>The badge on a card that tells what its stage opens; a tap explains it.</summary>
public sealed class UIChronicleContentsUnlock : Component
{
    private readonly AssetSlot<Sprite> _sprite = new();

    [Required]
    private UIORVEKButton _button;
    private Picture? _icon;

    private UnlockDataNode? _unlock;

    /// <summary>Shows what the stage unlocks. Hides this widget when that is nothing.</summary>
    public void SetData(ChronicleStageNode stage, bool isOpen)
    {
        _unlock = stage.UnlockDataList.FirstOrDefault();
        var icon = _unlock?.Icon ?? stage.FogDataNode?.Icon;
        Owner.Active = icon is not null;
        if (icon is null)
            return;
        _icon.SetSpriteSafe(_sprite.Get(icon, Life));
        // Without an unlock, the icon above came from FogDataNode, so that node can't be null
        // here.
        _button.Text = StringUtil.FormatUI(_unlock?.IconText ?? stage.FogDataNode!.IconText, _unlock?.UnlockValue);
        _button.State = isOpen ? EUIButtonState.Normal : EUIButtonState.Dimmed;
    }

    protected override void OnCreated() => _button.OnClick.Listen(Life, ShowTooltip);

    private void ShowTooltip()
    {
        // With no unlock the badge stands for the fog, since SetData hides the widget when there
        // is no icon at all.
        if (_unlock is not { } unlock)
        {
            UITooltip.ShowTooltip<UITooltipTitleText>(
                "ToolTip_ChrnonicleFogAllRemoveInfo",
                Owner,
                static tooltip =>
                    tooltip.SetTitleText(
                        StringTable.GetUIString("ChronicleFogAllRemoveTooptipTitle"),
                        StringTable.GetUIString("ChronicleFogAllRemoveTooptipDesc")
                    )
            );
            return;
        }
        // The value is added only when there is one: field object A, type B and value 3 give
        // "A_B_3", without a value "A_B". The same key finds both title and description.
        var key = $"{unlock.OpenFieldObject}_{unlock.UnlockType}" + (unlock.UnlockValue is { } value ? $"_{value}" : "");
        UITooltip.ShowTooltip<UITooltipTitleText>(
            "ToolTip_ChrnonicleUnlockInfo",
            Owner,
            tooltip =>
                tooltip.SetTitleText(
                    StringTable.GetChronicleUnlockToolTipTitleString(key),
                    StringTable.GetChronicleUnlockToolTipDescString(key)
                )
        );
    }
}
