using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// A cost or a reward of any kind, with its amount. Fill it with `SetData` or a `SetDataBy...`, change single properties if needed, and
/// call `Apply`, which shows it. Every part of its template is optional.
/// </summary>
public partial class UIStuffIcon : UIWidget, OrvekScrollListWidget
{
    /// <summary>What an icon shows, as one value.</summary>
    public readonly record struct DataParam(EStuffType Type, string Id, long Amount, UIStuffIconContextParams ContextParams = default);

    /// <summary>The words of an icon's tooltip.</summary>
    public readonly record struct TooltipInfo(string? Title = null, string? Text = null);

    protected UIORVEKButton? _button;

    // Where the picture stands in its frame: in the middle, or above the plate.
    private static readonly Area Alone = Area.Between(new(0.14f), new(0.86f));
    private static readonly Area AbovePlate = Area.Between(new(0.19f, 0.35f), new(0.81f, 0.95f));

    /// <summary>Below the picture, for the amount, so that it doesn't lie on it.</summary>
    private SceneObject? _plate;
    private Color _detailColor = Color.White;
    private SceneObject? _timePanelObject,
        _selectedObject,
        _fxLegendary;
    private Picture? _backgroundImage,
        _frameImage,
        _iconImage,
        _gradeImage;
    private Reddot? _reddot;
    private Label? _detailInfoText,
        _amountText,
        _nameText,
        _subNameText,
        _descText,
        _progressText;
    private Slider? _progressSlider;

    /// <summary>Stands behind things that have no background of their own, such as currencies. Without it they stand free.</summary>
    private Sprite? _plainBackground;

    // Light that rises behind what is rare, in the colour of its rarity.
    private Picture? _risingLightFx;
    private Map<EItemRarity, Color> _risingLightFxs = [];

    /// <summary>None for what is not stuff: research, scouts.</summary>
    public EStuffType StuffType { get; protected set; }
    public string StuffId { get; protected set; } = "";
    public int TemplateId { get; protected set; }

    /// <summary>Of a stack that the player owns.</summary>
    public ObjectIdType ObjectId { get; private set; } = ObjectIdType.Null;

    public Sprite? Background { get; set; }
    public Sprite? Frame { get; set; }
    public Sprite? Icon { get; set; }
    public Sprite? GradeSprite { get; set; }

    public string? StuffName { get; set; }
    public string? SubName { get; set; }
    public string? Desc { get; set; }

    /// <summary>What tells things with the same picture apart: "10K", "5m". While `HasDetailInfo` it stands before the amount, or in a panel.</summary>
    public string? DetailInfo { get; set; }
    public bool HasDetailInfo { get; set; }

    public long Amount { get; set; }

    /// <summary>Shown in place of `Amount`, unless it is 0.</summary>
    public float FloatAmount { get; set; }
    public bool ShowAmount { get; set; } = true;

    public int Grade { get; set; }
    public ERarityType RarityType { get; set; }
    public EItemRarity ItemRarity { get; set; }
    public EUIButtonState ButtonState { get; set; }
    public bool IsNew { get; set; }
    public bool IsSelected { get; set; }

    /// <summary>From 0 to 1.</summary>
    public float Progress { get; set; }
    public string? ProgressText { get; set; }

    /// <summary>Null for an icon that has no tooltip.</summary>
    public TooltipInfo? TooltipInfoData { get; set; }
    public UIStuffIconContextParams ContextParams { get; set; }

    public StuffTrailEffector? TrailEffector => Find<StuffTrailEffector>();

    /// <summary>False takes the button out of service at once.</summary>
    public bool Interactable
    {
        set => UpdateButtonState(value ? EUIButtonState.Normal : EUIButtonState.Disable, bApply: true);
    }

    /// <summary>The player has less than the icon shows.</summary>
    public bool IsNotEnough => StuffUtil.GetAmount(StuffType, StuffId) < Amount;

    /// <summary>Forgets what was shown. How the icon reacts, its tooltip and its progress stay until a fill sets them.</summary>
    public virtual void ResetData()
    {
        (StuffType, StuffId, TemplateId, ObjectId) = (EStuffType.None, "", 0, ObjectIdType.Null);
        Background = Frame = Icon = GradeSprite = null;
        StuffName = SubName = Desc = DetailInfo = null;
        (Amount, FloatAmount, Grade, ShowAmount) = (0, 0, 0, true);
        HasDetailInfo = IsSelected = IsNew = false;
        (ButtonState, RarityType, ItemRarity) = (EUIButtonState.Normal, ERarityType.Normal, EItemRarity.Normal);
    }

    public virtual void Apply()
    {
        _timePanelObject.SetActiveSafe(HasDetail);
        _selectedObject.SetActiveSafe(IsSelected);
        UpdateBackground(Background, bApply: true);
        UpdateFrame(Frame, bApply: true);
        _iconImage.SetSpriteSafe(Icon);
        UpdateAmount(Amount, bApply: true);
        _button.SetStateSafe(ButtonState);
        _reddot.SetMenualValueWithRefreshSafe(IsNew);
        _detailInfoText.SetTextSafe(HasDetail ? DetailInfo : null);
        _nameText.SetTextSafe(StuffName);
        _subNameText.SetTextSafe(SubName);
        _descText.SetTextSafe(Desc);
        ShowIfAny(_gradeImage, GradeSprite);
        _fxLegendary.SetActiveSafe(ItemRarity == EItemRarity.Supreme);
        _risingLightFx.SetActiveSafe(false);
        if (_progressSlider.IsAlive())
            _progressSlider.SetQuietly(Progress);
        _progressText.SetTextSafe(ProgressText);
    }

    public void UpdateAmount(long amount, bool bApply)
    {
        Amount = amount;
        if (bApply && _amountText.IsAlive())
            UpdateAmountString(AmountWithDetail(), bApply);
    }

    private bool HasDetail => HasDetailInfo && !string.IsNullOrEmpty(DetailInfo);

    // Beside "10K" the amount says that it counts pieces. The label shortens only what is nothing but a number.
    private string AmountWithDetail()
    {
        if (HasDetail && IsOnPlate(_amountText))
        {
            var detail = DetailInfo!.ApplyColorTag(_detailColor);
            return ShowAmount ? StringUtil.FormatUI("Detail_Number", detail, AmountString().ToCurrencyFormat(roundUp: false)) : detail;
        }
        return HasDetail && _detailInfoText.IsAlive() ? StringUtil.FormatUI("X_Number", AmountString()) : AmountString();
    }

    /// <summary>Words in place of the amount, until it is shown anew.</summary>
    public void UpdateAmountString(string? text, bool bApply)
    {
        if (!bApply)
            return;
        var isShown = ShowAmount || HasDetail && IsOnPlate(_amountText);
        _amountText.SetActiveSafe(isShown);
        _amountText.SetTextSafe(text);
        LayPlate(isShown && !string.IsNullOrEmpty(text) && IsOnPlate(_amountText) || HasDetail && IsOnPlate(_detailInfoText));
    }

    // A number beside the picture has a place of its own.
    private bool IsOnPlate(Label? text) => _plate.IsAlive() && text.IsAlive() && text.Owner.Parent == _plate.Parent;

    private void LayPlate(bool isSeen)
    {
        if (!_plate.IsAlive())
            return;
        _plate.Active = isSeen;
        if (!_iconImage.IsAlive())
            return;
        var place = isSeen ? AbovePlate : Alone;
        (_iconImage.Rect.AnchorMin, _iconImage.Rect.AnchorMax) = (place.Min, place.Max);
    }

    public void UpdateButtonState(EUIButtonState state, bool bApply)
    {
        ButtonState = state;
        if (bApply)
            _button.SetStateSafe(state);
    }

    public void UpdateFrame(Sprite? frame, bool bApply)
    {
        Frame = frame;
        if (bApply)
            ShowIfAny(_frameImage, frame);
    }

    public void UpdateBackground(Sprite? background, bool bApply)
    {
        Background = background;
        if (bApply)
            ShowIfAny(_backgroundImage, background ?? _plainBackground);
    }

    public void UpdateSelection(bool bSelect)
    {
        IsSelected = bSelect;
        _selectedObject.SetActiveSafe(bSelect);
    }

    public virtual void OnSelected() => UpdateSelection(true);

    public virtual void OnDeselected() => UpdateSelection(false);

    /// <summary>Flies to the place in the HUD where the thing goes.</summary>
    public void PlayTrailEffect()
    {
        var trails = TrailEffectManager.Instance;
        if (StuffType == EStuffType.Soldier)
            trails.TrailOnIncreaseCombatPower(Owner);
        else
            trails.TrailOnStuffAcquire(Owner, StuffType, TemplateId, Amount);
    }

    /// <summary>What came out of the item flies to the counter of its currency.</summary>
    public void PlayCurrencyTrailEffectFromItem(string effectType, long amount)
    {
        if (Enum.TryParse<ECurrencyType>(effectType, ignoreCase: true, out var type))
            TrailEffectManager.Instance.TrailOnCurrency(Owner, type, amount);
    }

    /// <summary>For something just won. What is common shows nothing.</summary>
    public void PlayRewardEffectByRarity()
    {
        if (!_risingLightFx.IsAlive() || !_risingLightFxs.TryGetValue(ItemRarity, out var color))
            return;
        _risingLightFx.Color = color;
        _risingLightFx.Owner.Active = true;
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        ResetData();
        DropListeners();
    }

    // The picture goes, not its object: other parts may hang below it.
    protected static void ShowIfAny(Picture? picture, Sprite? sprite)
    {
        picture.SetSpriteSafe(sprite);
        picture.SetEnabledSafe(sprite is not null);
    }

    /// <summary>The amount as it is shown: in the colour of a lack where the icon is to show that.</summary>
    public string AmountString()
    {
        if (FloatAmount != 0)
            return ((long)MathF.Round(FloatAmount)).ToThousandSeperated();
        var text = Amount.ToThousandSeperated();
        return ContextParams.UseColorProperty && IsNotEnough && UIDefaultConfig.TryGetInstance(out var config)
            ? text.ApplyColorTag(config.ResourceLackTextColor)
            : text;
    }
}
