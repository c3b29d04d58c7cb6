using DataCenter;

namespace Verdanth;

/// <summary>Tells the player that the server has exchanged the remaining mileage points by itself, and which reward they gave.</summary>
public sealed class UIMileageChangePopupBase : UIPopupBase
{
    private UIStuffIcon? _icon;
    private Label? _rewardName;

    private long _points;
    private StuffData? _reward;

    /// <summary>Call it before the popup opens.</summary>
    public void SetData(long points, StuffData reward) => (_points, _reward) = (points, reward);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (_reward is null)
            return;
        _descText.SetTextSafe(StringUtil.SafeFormat(StringTable.GetUIPopupTextString(PopupNode?.Id ?? ""), _points));
        _icon?.SetData(_reward, UIStuffIconContextParams.ShowTooltipOnly).Apply();
        _rewardName.SetTextSafe(StuffUtil.GetName(_reward.type, _reward.templateId));
    }
}
