using DataCenter;
using R3;

namespace Verdanth;

/// <summary>Taps on a stuff icon. All listeners are removed when the icon is released.</summary>
public partial class UIStuffIcon
{
    private Subject<UIStuffIcon>? _clickedEvent,
        _longPressEvent,
        _doubleClickEvent,
        _pressEvent;

    /// <summary>
    /// Raised by a tap. An icon that offers more of what is missing (`ContextParams.ShowLackAmountPopup`) does not raise it while the
    /// player has too little.
    /// </summary>
    public Observable<UIStuffIcon> ClickedEvent => _clickedEvent ??= new();

    [Listed]
    public Observable<UIStuffIcon> LongPressEvent => _longPressEvent ??= new();

    [Listed]
    public Observable<UIStuffIcon> DoubleClickEvent => _doubleClickEvent ??= new();

    [Listed]
    public Observable<UIStuffIcon> PressEvent => _pressEvent ??= new();

    /// <summary>
    /// An action that runs on the same taps as `ClickedEvent`. A scrolling list sets it when this icon is one of its cells.
    /// </summary>
    public Action<OrvekScrollListWidget>? OnClickedEvent { get; set; }

    // Whether a tap on the icon does anything. An event that nobody listens to is null.
    private bool HasTapAction =>
        ContextParams.ShowTooltip && TooltipInfoData is not null
        || ContextParams.ShowLackAmountPopup
        || OnClickedEvent is not null
        || (_clickedEvent ?? _longPressEvent ?? _doubleClickEvent ?? _pressEvent) is not null;

    /// <summary>Shows the tooltip for this kind of stuff.</summary>
    public void ShowTooltip()
    {
        switch (StuffType)
        {
            case EStuffType.None when Enum.TryParse<ESvSPointType>(StuffId, out _):
                Explain("ToolTip_SvSPoint", null, StuffName);
                break;
            case EStuffType.Currency:
                Explain("ToolTip_StuffIcon_CurrencyInfo", StuffName, StringTable.GetCurrencyDescString(StuffId));
                break;
            case EStuffType.Item when Tables.ItemNormal.GetDataNode(StuffId) is { ShowGachaTooltip: true } chest:
                UITooltip.ShowTooltip<UITooltipAllianceGiftInfo>(
                    "ToolTip_StuffIcon_ItemInfo_Gacha",
                    Owner,
                    tooltip => tooltip.SetData(chest.Id, chest.RewardTypeInfoNode?.StuffId)
                );
                break;
            case EStuffType.Item:
                Explain("ToolTip_StuffIcon_ItemInfo", TooltipInfoData?.Title, TooltipInfoData?.Text);
                break;
            case EStuffType.Commander:
                Explain("ToolTip_CommanderName", null, StuffName);
                break;
            case EStuffType.AllianceCurrency:
                Explain("ToolTip_StuffIcon_AllianceCurrency", null, StuffName);
                break;
            case EStuffType.Point:
                Explain("ToolTip_StuffIcon_PointInfo", null, StuffName);
                break;
            case EStuffType.Soldier:
                Explain("ToolTip_StuffIcon_SoldierInfo", StuffName, null);
                break;
            case EStuffType.AllianceGift:
                UITooltip.ShowTooltip<UITooltipAllianceGiftInfo>("ToolTip_AllianceGiftInfo", Owner, tooltip => tooltip.SetData(StuffId));
                break;
        }
    }

    protected override void CheckBindings()
    {
        base.CheckBindings();
        if (_button is null)
            return;
        _button.IsOfUse = () => HasTapAction;
        _button.OnClick.Listen(Life, OnClicked);
        _button.OnDoubleClick.Listen(Life, () => _doubleClickEvent?.OnNext(this));
        _button.OnPress.Listen(Life, () => _pressEvent?.OnNext(this));
        _button.OnLongPress.Listen(Life, () => _longPressEvent?.OnNext(this));
    }

    private void OnClicked()
    {
        if (ContextParams.ShowTooltip && TooltipInfoData is not null)
            ShowTooltip();
        if (ContextParams.ShowLackAmountPopup && ResupplyUtil.CheckLackAmount(ResupplyDataParam.Of(this)))
            return;
        _clickedEvent?.OnNext(this);
        OnClickedEvent?.Invoke(this);
    }

    private void Explain([RowOf("UIToolTip")] string tooltipId, string? title, string? text) =>
        UITooltip.ShowTooltip<UITooltipTitleText>(tooltipId, _button?.Owner ?? Owner, tooltip => tooltip.SetTitleText(title, text));

    private void DropListeners()
    {
        _clickedEvent = _longPressEvent = _doubleClickEvent = _pressEvent = null;
        OnClickedEvent = null;
    }
}
