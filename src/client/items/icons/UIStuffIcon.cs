using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// A cost or a reward of any kind, with its amount. Fill it with `SetData` or a `SetDataBy...`, change single properties if needed, and
/// call `Apply`, which shows it. Every part of its template is optional.
/// </summary>
public partial class UIStuffIcon : UIWidget, OrvekScrollListWidget
{
    /// <summary>What an icon shows, as one value.</summary>
    public readonly record struct DataParam(EStuffType Type, string Id, long Amount, UIStuffIconContextParams ContextParams = default)
    {
        public DataParam(IStuff stuff, UIStuffIconContextParams context = default)
            : this(stuff.StuffType, stuff.StuffId, stuff.StuffAmount, context) { }
    }

    /// <summary>The words of an icon's tooltip.</summary>
    public readonly record struct TooltipInfo(string? Title = null, string? Text = null);

    protected UIORVEKButton? _button;

    // The picture's area without and with the strip below it (`_plate`), in fractions of the icon's size from the lower left.
    private static readonly Area PictureWithoutPlate = Area.Between(new(0.14f), new(0.86f));
    private static readonly Area PictureAbovePlate = Area.Between(new(0.19f, 0.35f), new(0.81f, 0.95f));

    // The strip below the picture on which the amount stands, so that the amount doesn't cover the picture.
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

    // The background of things without one of their own, such as currencies. Null for none.
    private Sprite? _plainBackground;

    // The light that rises behind a rare reward.
    private Picture? _risingLightFx;

    // The light's colour for each rarity. Common items have none.
    private Map<EItemRarity, Color> _risingLightFxs = [];

    /// <summary>`None` for what is no stuff, such as research or scouts.</summary>
    public EStuffType StuffType { get; protected set; }
    public string StuffId { get; protected set; } = "";
    public int TemplateId { get; protected set; }

    /// <summary>The id of the player's stack that is shown; `Null` for anything else.</summary>
    public ObjectIdType ObjectId { get; private set; } = ObjectIdType.Null;

    public Sprite? Background { get; set; }
    public Sprite? Frame { get; set; }
    public Sprite? Icon { get; set; }
    public Sprite? GradeSprite { get; set; }

    public string? StuffName { get; set; }
    public string? SubName { get; set; }
    public string? Desc { get; set; }

    /// <summary>
    /// A short text that tells things with the same picture apart, such as "10K" or "5m". With `HasDetailInfo`, it is shown before the
    /// amount or in a panel of its own.
    /// </summary>
    public string? DetailInfo { get; set; }
    public bool HasDetailInfo { get; set; }

    public long Amount { get; set; }

    /// <summary>A number to show in place of `Amount`; ignored when 0.</summary>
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

    /// <summary>Set to false, it disables the icon's button at once.</summary>
    public bool Interactable
    {
        set => UpdateButtonState(value ? EUIButtonState.Normal : EUIButtonState.Disable, bApply: true);
    }

    /// <summary>True when the player has less than the icon shows.</summary>
    public bool IsNotEnough => StuffUtil.GetAmount(StuffType, StuffId) < Amount;

    /// <summary>Clears what the icon shows. `ContextParams`, the tooltip and the progress stay until the next fill sets them.</summary>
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

    // Returns the text of the amount's label. When `DetailInfo`, such as "10K", has a label of its own, the amount is shown as a count: "×
    // 5". On the strip below the picture, both share one label: there they are joined, and the amount is shortened here, since the label
    // only shortens plain numbers.
    private string AmountWithDetail()
    {
        if (HasDetail && IsOnPlate(_amountText))
        {
            var detail = DetailInfo!.ApplyColorTag(_detailColor);
            return ShowAmount ? StringUtil.FormatUI("Detail_Number", detail, AmountString().ToCurrencyFormat(roundUp: false)) : detail;
        }
        return HasDetail && _detailInfoText.IsAlive() ? StringUtil.FormatUI("X_Number", AmountString()) : AmountString();
    }

    /// <summary>Shows a text in place of the amount, until the amount is set or `Apply` is called again.</summary>
    public void UpdateAmountString(string? text, bool bApply)
    {
        if (!bApply)
            return;
        var isShown = ShowAmount || HasDetail && IsOnPlate(_amountText);
        _amountText.SetActiveSafe(isShown);
        _amountText.SetTextSafe(text);
        LayPlate(isShown && !string.IsNullOrEmpty(text) && IsOnPlate(_amountText) || HasDetail && IsOnPlate(_detailInfoText));
    }

    // Whether the label is on the strip below the picture, not beside the picture.
    private bool IsOnPlate(Label? text) => _plate.IsAlive() && text.IsAlive() && text.Owner.Parent == _plate.Parent;

    private void LayPlate(bool isSeen)
    {
        if (!_plate.IsAlive())
            return;
        _plate.Active = isSeen;
        if (!_iconImage.IsAlive())
            return;
        var place = isSeen ? PictureAbovePlate : PictureWithoutPlate;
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

    /// <summary>
    /// Lets pictures fly from the icon to the place on the main screen where its stuff is counted; for soldiers that is the combat power.
    /// </summary>
    public void PlayTrailEffect()
    {
        var trails = TrailEffectManager.Instance;
        if (StuffType == EStuffType.Soldier)
            trails.TrailOnIncreaseCombatPower(Owner);
        else
            trails.TrailOnStuffAcquire(Owner, StuffType, TemplateId, Amount);
    }

    /// <summary>Lets the currency that came out of the item fly to its counter.</summary>
    public void PlayCurrencyTrailEffectFromItem(string effectType, long amount)
    {
        if (Enum.TryParse<ECurrencyType>(effectType, ignoreCase: true, out var type))
            TrailEffectManager.Instance.TrailOnCurrency(Owner, type, amount);
    }

    /// <summary>Lights up a reward that was just won, in the colour of its rarity. Common items have no light.</summary>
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

    // Hides the picture but leaves its object active, since other parts may be its children.
    protected static void ShowIfAny(Picture? picture, Sprite? sprite)
    {
        picture.SetSpriteSafe(sprite);
        picture.SetEnabledSafe(sprite is not null);
    }

    /// <summary>Returns the amount as text. It is coloured when the player has less, if `ContextParams` asks for that.</summary>
    public virtual string AmountString()
    {
        if (FloatAmount != 0)
            return ((long)MathF.Round(FloatAmount)).ToThousandSeperated();
        var text = Amount.ToThousandSeperated();
        return ContextParams.UseColorProperty && IsNotEnough && UIDefaultConfig.TryGetInstance(out var config)
            ? text.ApplyColorTag(config.ResourceLackTextColor)
            : text;
    }
}
