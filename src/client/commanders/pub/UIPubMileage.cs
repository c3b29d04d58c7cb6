using DataCenter;

namespace Verdanth;

/// <summary>
/// Gauge of the player's stamps for opened chests, up to the next reward. It shows the number given to `SetData` until `PlayEffect`.
/// </summary>
public sealed class UIPubMileage : UIWidget
{
    private readonly TweenSlot _run = new();

    [Required]
    private UIStuffIcon _nextRewardStuffIcon;
    private UIORVEKButton? _rewardButton,
        _infoButton;
    private Slider? _slider;
    private Label? _textPoint;
    private Action<PubManager.MileageData>? _onClickReward;
    private PubManager.MileageData? _data;

    public long CurPoint { get; private set; }

    private long MaxPoint => _data?.MileageCost ?? 0;

    public static long PointsOf(PubManager.MileageData track) => MyCharacterContextManager.Instance.GetResourceAmount(track.PointType);

    /// <summary>
    /// Shows the next reward, and `points` as the player's stamps. `onClickReward` claims the reward; without it the claim button is
    /// hidden.
    /// </summary>
    public void SetData(PubManager.MileageData data, long points, Action<PubManager.MileageData>? onClickReward = null)
    {
        _run.Kill();
        (_data, _onClickReward) = (data, onClickReward);
        _rewardButton.SetActiveSafe(onClickReward is not null);
        _nextRewardStuffIcon.SetData(data.StuffData, UIStuffIconContextParams.ShowTooltipOnly).Apply();
        UpdatePoint(points);
    }

    /// <summary>Moves the gauge up to the stamps that the player has now.</summary>
    public Task PlayEffect()
    {
        const double Seconds = 0.6;
        var (start, target) = (CurPoint, _data is null ? CurPoint : PointsOf(_data));
        return _run.Start(() => Tween.Double(Life, () => start, UpdatePoint, target, Seconds)).Ended;
    }

    /// <summary>Moves the gauge to its final value at once.</summary>
    public void StopEffect() => _run.Complete();

    protected override void CheckBindings()
    {
        _rewardButton?.OnClick.Listen(Life, OnClickReward);
        _infoButton?.OnClick.Listen(Life, OnClickInfo);
    }

    private void UpdatePoint(double points)
    {
        CurPoint = (long)Math.Round(points);
        _slider.SetValueSafe(points >= MaxPoint ? 1 : (float)(points / MaxPoint));
        _textPoint.SetTextSafe($"{CurPoint}/{MaxPoint}");
        _rewardButton.SetStateSafe(CurPoint < MaxPoint ? EUIButtonState.Dimmed : EUIButtonState.Normal);
    }

    private void OnClickReward()
    {
        if (CurPoint < MaxPoint)
            UIToastManager.Instance.ShowToast("FailedPushHighPubMileageReward_NotEnoughMileage");
        else if (_data is not null)
            _onClickReward?.Invoke(_data);
    }

    private void OnClickInfo()
    {
        var point = _data?.PointType;
        UITooltip.ShowTooltip<UITooltipTitleText>(
            $"ToolTip_{point}Info",
            _infoButton?.Owner,
            tooltip =>
                tooltip.SetTitleText(
                    StringTable.GetUIString($"{point}InfoTooltip_MileageTitle"),
                    StringTable.GetUIString($"{point}InfoTooltip_MileageDesc")
                )
        );
    }
}
