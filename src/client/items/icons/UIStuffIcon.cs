using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>
/// A thing of any kind that the player can own, with its amount: a cost, a reward, a slot of the resource bar. Fill it with `SetData`, then
/// `Apply` shows it.
/// </summary>
public class UIStuffIcon : UIWidget
{
    /// <summary>What the icon does besides showing.</summary>
    public readonly record struct UIStuffIconContextParams(bool UseColorProperty, bool ShowTooltip, bool ShowLackAmountPopup)
    {
        public static readonly UIStuffIconContextParams UseColorOnly = new(true, false, false);
        public static readonly UIStuffIconContextParams ShowTooltipOnly = new(false, true, false);
    }

    /// <summary>What an icon shows, as one value.</summary>
    public readonly record struct DataParam(EStuffType Type, string Id, long Amount, UIStuffIconContextParams ContextParams = default);

    private Sprite? _icon;
    private Picture? _iconImage;
    private Label? _amountText,
        _nameText;
    private UIORVEKButton? _button;

    // The frame says how rare an item is, and a mark that the player has chosen it.
    private Picture? _frame;
    private Map<EItemRarity, Sprite> _frames = [];
    private SceneObject? _selectedMark;

    // Light that rises behind what is rare, in the colour of its rarity.
    private Picture? _risingLightFx;
    private Map<EItemRarity, Color> _risingLightFxs = [];

    public EStuffType StuffType { get; private set; }
    public string StuffId { get; private set; } = "";
    public int TemplateId { get; private set; }
    public string StuffName { get; private set; } = "";
    public long Amount { get; private set; }
    public bool ShowAmount { get; set; } = true;
    public UIStuffIconContextParams ContextParams { get; set; }
    public EUIButtonState ButtonState { get; set; }

    public bool IsSelected { get; set; }

    public Subject<UIStuffIcon> ClickedEvent { get; } = new();

    /// <summary>The player has less than the icon shows.</summary>
    public bool IsNotEnough => StuffUtil.GetAmount(StuffType, StuffId) < Amount;

    /// <summary>What no table knows leaves the icon as it was.</summary>
    public UIStuffIcon SetData(EStuffType stuffType, string stuffId, long stuffAmount, UIStuffIconContextParams context = default)
    {
        if (StuffUtil.GetIconName(stuffType, stuffId) is null)
        {
            Log.Error($"There is no {stuffType} {stuffId} to show");
            return this;
        }
        (StuffType, StuffId, Amount, ContextParams) = (stuffType, stuffId, stuffAmount, context);
        TemplateId = StuffUtil.GetTemplateIdFromId(stuffType, stuffId);
        StuffName = StuffUtil.GetName(stuffType, stuffId) ?? "";
        _icon = StuffUtil.GetIcon(stuffType, stuffId);
        return this;
    }

    public UIStuffIcon SetData(DataParam data) => SetData(data.Type, data.Id, data.Amount, data.ContextParams);

    public UIStuffIcon SetData(StuffData data, UIStuffIconContextParams context = default) =>
        SetData(data.type, StuffUtil.GetIdFromTempleteId(data.type, data.templateId) ?? "", data.amount, context);

    public UIStuffIcon SetDataByReesourceStuff(ResourceStuffBase resource, UIStuffIconContextParams context = default) =>
        SetData(resource.StuffType, resource.Id, resource.Amount, context);

    public void Apply()
    {
        _iconImage.SetSpriteSafe(_icon);
        _nameText.SetTextSafe(StuffName);
        _button.SetStateSafe(ButtonState);
        if (_frames.Get(Item?.Rarity ?? EItemRarity.Lowest) is { } frame)
            _frame.SetSpriteSafe(frame);
        _selectedMark.SetActiveSafe(IsSelected);
        _risingLightFx.SetActiveSafe(false);
        UpdateAmount(Amount, bApply: true);
    }

    public void UpdateAmount(long amount, bool bApply)
    {
        Amount = amount;
        if (!bApply)
            return;
        _amountText.SetActiveSafe(ShowAmount);
        var text = amount.ToThousandSeperated();
        _amountText.SetTextSafe(
            ContextParams.UseColorProperty && IsNotEnough && UIDefaultConfig.TryGetInstance(out var config)
                ? text.ApplyColorTag(config.ResourceLackTextColor)
                : text
        );
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _button
            .OrNull()
            ?.OnClick.Listen(
                _disposables,
                () =>
                {
                    ClickedEvent.OnNext(this);
                    if (ContextParams.ShowTooltip)
                        UITooltip.ShowTooltip<UITooltipTitleText>(
                            "ToolTip_StuffIcon_ItemInfo",
                            Owner,
                            tooltip => tooltip.SetTitleText(StuffName, Description)
                        );
                }
            );
    }

    /// <summary>Flies to the place in the HUD where the thing goes.</summary>
    public void PlayTrailEffect()
    {
        if (TrailEffectManager.TryGetInstance(out var trails))
            trails.TrailOnStuffAcquire(Owner, StuffType, TemplateId, Amount);
    }

    /// <summary>For something just won. What is common shows nothing.</summary>
    public void PlayRewardEffectByRarity()
    {
        if (Item is not { } item || !_risingLightFx.IsAlive() || !_risingLightFxs.TryGetValue(item.Rarity, out var color))
            return;
        _risingLightFx.Color = color;
        _risingLightFx.Owner.Active = true;
    }

    private DataCenter.ItemNormal.DataNode? Item =>
        StuffType == EStuffType.Item ? DataContext.Tables.ItemNormal.GetDataNode(StuffId) : null;

    private string? Description =>
        StuffType switch
        {
            EStuffType.Item => StringTable.GetItemDescString(StuffId),
            EStuffType.Currency => StringTable.GetCurrencyDescString(StuffId),
            _ => null,
        };

    protected override void OnDestroyed()
    {
        ClickedEvent.Dispose();
        base.OnDestroyed();
    }
}
