using DataCenter;

namespace Verdanth;

/// <summary>A pass on the small map in a mail. A tap shows a tooltip about the pass.</summary>
public sealed class UISvSPassOpenedNoticeMailMapNode : UIWidget
{
    [Required]
    private UIORVEKButton _button;

    public void SetData(int serverId, int mapIndex, int spotTemplateId) =>
        _button.OnClick.Listen(_disposables, () => UITooltipPassInfo.Show(Owner, serverId, mapIndex, spotTemplateId));
}
