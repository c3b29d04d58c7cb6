using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using R3;

namespace Verdanth;

public enum EUIButtonState
{
    Normal,

    /// <summary>Grey, but it can be clicked: the listener then says why it is grey.</summary>
    Dimmed,

    /// <summary>Ignores all touches.</summary>
    Disable,
}

public enum EUIButtonMode
{
    Click,

    /// <summary>Each click switches `IsSelected` on or off.</summary>
    Select,
}

/// <summary>The button of every screen. Its look follows from its state, from being selected and from a finger on it.</summary>
public class UIORVEKButton : Component, ITakesPress, ITakesClick, ITakesHover
{
    private const double LONG_PRESS_HOLD_TIME = 0.5;

    // How far the text moves down with a pressed button, in canvas units.
    private const float PressedTextDrop = 2;

    // The tint of a dimmed button's own drawing under a finger.
    private static readonly Color PressedGrey = new(0.85f, 0.85f, 0.85f);

    // How much longer a button gets under the mouse, in canvas units.
    private const float HoverGrowth = 4;

    // The longest button that grows, in canvas units: a list's edge would cut off a longer one.
    private const float LongestToGrow = 240;

    // How long a button takes to grow under the mouse.
    private const double HoverSeconds = 0.08;

    private Picture? _image;
    private Color _imageDefaultColor,
        _cachedColor;
    private Sprite? _imageDefaultSprite;
    private Vector4 _defaultRaycastPadding;
    private Vector3 _defaultScale;
    private EUIButtonState _state;
    private Map<EUIButtonState, UIButtonStateInfo> _stateInfo = new();
    private UIButtonStateInfo _pressInfo = new() { UseStateColor = true, StateColor = new Color(0.5f, 0.5f, 0.5f) };
    private UIButtonStateInfo _selectInfo = new();
    private bool _isSelected,
        _isPressed,
        _isHovered,
        _isReady;
    private UIButtonTweenInfo? _beginTween,
        _endTween;
    private readonly TweenSlot _sequence = new();

    // Subscriptions to changes of what the player owns, while the button has a price.
    private readonly Lifetime _payment = new();
    private (EStuffType Type, string Id, long Amount) _price;
    private bool _isTooDear;
    private Running? _longPress;

    private Label? _text;
    private string? _caption;

    public bool UseButtonTween = true;

    /// <summary>
    /// Whether the extra taps of a double tap are ignored, even when the first tap hit another button. For buttons that spend or destroy
    /// something.
    /// </summary>
    public bool IgnoresDoubleTap;

    /// <summary>
    /// Whether the button ignores touches while nothing listens to it. For a portrait or an icon that only some screens make clickable.
    /// </summary>
    public bool IsOptional;

    /// <summary>
    /// Returns whether the button takes touches now. For one that always has a listener but is not always of use; null means always.
    /// </summary>
    public Func<bool>? IsOfUse { get; set; }

    /// <summary>Whether the button leads to the previous page of its window. While the button is visible, Escape does the same.</summary>
    public bool LeadsBack;

    /// <summary>The id of the text on the button.</summary>
    [RowOf("StringUI")]
    public string TextId = "";

    /// <summary>The text on the button; setting null makes it empty.</summary>
    [AllowNull]
    public string Text
    {
        get => _caption ?? _text.OrNull()?.Text ?? "";
        set
        {
            TextId = "";
            _text.SetTextSafe(_caption = value ?? "");
        }
    }

    public EUIButtonMode Mode { get; set; }

    /// <summary>The id of the click's sound; empty for the usual one.</summary>
    [RowOf(SoundManager.Ids)]
    public string SoundId { get; set; } = "";

    /// <summary>Raised at each click in Click mode, also while the button is dimmed.</summary>
    public Signal OnClick { get; } = new();
    public Signal<UIORVEKButton> OnClickParam { get; } = new();

    /// <summary>Raised after `OnClick`, with the state that the button had when it was clicked.</summary>
    public Signal<EUIButtonState> OnClickEventWithState { get; } = new();

    /// <summary>Raised at the second of two quick clicks.</summary>
    public Signal OnDoubleClick { get; } = new();

    /// <summary>Raised after half a second of holding. The release still raises `OnClick`.</summary>
    public Signal OnLongPress { get; } = new();

    /// <summary>Raised at each click in Select mode.</summary>
    public Signal<(UIORVEKButton Button, bool IsSelected)> OnSelect { get; } = new();

    /// <summary>Raised when the finger is lifted, wherever it is by then, or when it begins to drag the list around the button.</summary>
    public Signal OnPress { get; } = new();

    /// <summary>Raised when the mouse comes over the button, so that what a click will open can be prepared.</summary>
    public Signal OnPointed { get; } = new();

    /// <summary>Raised in Click mode after all other signals of a click.</summary>
    public Signal OnRelease { get; } = new();

    /// <summary>Raised whenever `IsSelected` is set, also by code and to the same value.</summary>
    public Signal<bool> OnSelectChangeEvent { get; } = new();

    /// <summary>The button's state. A normal button is dimmed, too, while `Refusal` is set or the player cannot pay its price.</summary>
    public EUIButtonState State
    {
        get => _state == EUIButtonState.Normal && (Refusal is not null || _isTooDear) ? EUIButtonState.Dimmed : _state;
        set
        {
            _state = value;
            if (value == EUIButtonState.Disable)
                LetGo();
            Apply();
        }
    }

    /// <summary>
    /// The id of the toast that says why a click is refused. While this is set, a click only shows that toast; null when clicks are
    /// allowed.
    /// </summary>
    [RowOf("UIToast")]
    public string? Refusal
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Apply();
        }
    }

    public bool IsSelected
    {
        get => _isSelected;
        set
        {
            _isSelected = value;
            OnSelectChangeEvent.Raise(value);
            Apply();
        }
    }

    public bool CanInteraction =>
        _state is EUIButtonState.Normal or EUIButtonState.Dimmed && (!IsOptional || IsHeard) && IsOfUse?.Invoke() != false;

    /// <summary>Whether anything listens to the button.</summary>
    public bool IsHeard =>
        OnPress.IsHeard
        || OnLongPress.IsHeard
        || (
            Mode == EUIButtonMode.Select
                ? OnSelect.IsHeard || OnSelectChangeEvent.IsHeard
                : OnClick.IsHeard || OnClickEventWithState.IsHeard || OnDoubleClick.IsHeard || OnRelease.IsHeard
        );

    public LayoutRect RectTransform => Owner.MakeRect();

    PointerShape ITakesHover.Shape => CanInteraction ? PointerShape.Hand : PointerShape.Arrow;

    private UIButtonStateInfo? StateInfo => _stateInfo.Get(State);

    // The button's scale while it is not pressed: a little above 1 under the mouse.
    private float RestingScale
    {
        get
        {
            var length = Math.Max(RectTransform.Width, RectTransform.Height);
            return _isHovered && length is > 0 and <= LongestToGrow ? 1 + HoverGrowth / length : 1;
        }
    }

    /// <summary>Sets the button's colour by a name from the table UIPopup: "Green", "Gold", "Blue", "Red".</summary>
    public void SetColor(string colorId)
    {
        if (!UIDefaultConfig.TryGetInstance(out var config) || config.GetButtonSprite(colorId) is not { } sprite)
            return;
        _imageDefaultSprite = sprite;
        if (_text.IsAlive())
            (_text.Color, _text.Style) = colorId == "Gold" ? (config.TextOnGold, "Engraved") : (Color.White, "Button");
        if (config.GetPressedSprite(colorId) is { } pressed)
            _pressInfo.StateSprite = pressed;
        if (_isReady)
            Apply();
        else
            _image.SetSpriteSafe(sprite);
    }

    /// <summary>
    /// Sets what a click costs. While the player has less, the button is grey, but its listener still runs and must tell what is missing.
    /// </summary>
    public void SetPrice(EStuffType type, string id, long amount)
    {
        _price = (type, id, amount);
        if (_payment.Count == 0)
        {
            MyCharacterContextManager.Instance.BindResourceChanged((_, _) => ComparePrice()).EndWith(_payment);
            InventoryManager.Instance.OnItemChangedObservable.Subscribe(_payment, _ => ComparePrice());
        }
        ComparePrice();
    }

    /// <summary>Sets the look anew: first the bare button, then its state, then whether it is selected.</summary>
    public void Apply()
    {
        if (!_isReady)
            return;
        Restore();
        StateInfo?.Apply(_image);
        if (Mode == EUIButtonMode.Select && _isSelected)
            _selectInfo.Apply(_image);
    }

    protected override void OnCreated()
    {
        _image = Find<Picture>();
        if (_image is not null)
        {
            _imageDefaultColor = _image.Color;
            _imageDefaultSprite ??= _image.Sprite;
            _defaultRaycastPadding = _image.TouchPadding;
        }
        _defaultScale = Owner.LocalScale;
        if (TextId.Length > 0)
            Text = DataCenter.StringTable.GetUIString(TextId) ?? TextId;
        // The text may have been set before the label was there.
        else if (_caption is not null)
            Text = _caption;
        _isReady = true;
        Apply();
    }

    protected override void OnActivated() => Apply();

    protected override void OnDeactivated() => LetGo();

    protected override void OnDestroyed() => _payment.Dispose();

    public void OnDown(Finger finger)
    {
        if (!CanInteraction || _isPressed)
            return;
        _isPressed = true;
        if (_image is not null)
        {
            _cachedColor = _image.Color;
            _pressInfo.Apply(_image);
            // The pressed drawing has the colour of a button that works, so a dimmed button keeps its own.
            if (_pressInfo.StateSprite is not null && State == EUIButtonState.Dimmed && StateInfo?.StateSprite is { } dimmed)
                (_image.Sprite, _image.Color) = (dimmed, PressedGrey);
        }
        MoveText(true);
        _longPress = Shown.Run(async token =>
        {
            await Wait.RealSeconds(LONG_PRESS_HOLD_TIME, token);
            OnLongPress.Raise();
        });
        if (UseButtonTween)
            Grow(_beginTween, ORVEKButtonResource.Begin, half: true);
    }

    public void OnUp(Finger finger)
    {
        if (!_isPressed)
            return;
        EndPress();
        if (!CanInteraction)
            return;
        OnPress.Raise();
        if (UseButtonTween && IsActive)
            Grow(_endTween, ORVEKButtonResource.End, half: false);
    }

    void ITakesHover.OnHover(bool isOver)
    {
        _isHovered = isOver && CanInteraction;
        if (_isHovered)
            OnPointed.Raise();
        if (!UseButtonTween || _isPressed || !IsActive)
            return;
        _sequence.Complete();
        var scale = RestingScale;
        _sequence.Start(() => Owner.ScaleTo(_defaultScale * scale, HoverSeconds)).OnEnd(() => SetScale(scale));
    }

    void ITakesClick.OnClick(Finger finger)
    {
        if (!CanInteraction || IgnoresDoubleTap && DoubleTapGuard.Current.IsEcho(finger))
            return;
        DoubleTapGuard.Current.Note(finger);
        SoundEventContainer.OnButtonClicked(State, SoundId);
        if (Refusal is { } reason)
        {
            UIToastManager.Instance.ShowToast(reason);
            return;
        }
        if (Mode == EUIButtonMode.Select)
        {
            IsSelected = !IsSelected;
            OnSelect.Raise((this, _isSelected));
            return;
        }
        var state = State;
        OnClick.Raise();
        OnClickEventWithState.Raise(state);
        if (finger.ClickCount == 2)
            OnDoubleClick.Raise();
        OnRelease.Raise();
    }

    private void Restore()
    {
        if (_image is not null)
        {
            _image.Color = _imageDefaultColor;
            _image.Sprite = _imageDefaultSprite;
        }
        foreach (var info in _stateInfo.Values)
            info.Remove();
        _selectInfo.Remove();
    }

    private void ComparePrice()
    {
        var isTooDear = !StuffUtil.IsEnoughStuff(_price.Type, _price.Id, _price.Amount);
        if (isTooDear == _isTooDear)
            return;
        _isTooDear = isTooDear;
        Apply();
    }

    private void EndPress()
    {
        _isPressed = false;
        _longPress?.Dispose();
        MoveText(false);
        if (_image is null)
            return;
        _pressInfo.Remove();
        Apply();
        if (_pressInfo.UseStateColor)
            _image.Color = _cachedColor;
    }

    // Moves the text down with the button: the pressed button's picture is lower.
    private void MoveText(bool down)
    {
        if (_pressInfo.StateSprite is null || !_text.IsAlive())
            return;
        _text.Rect.Offset += new Vector2(0, down ? -PressedTextDrop : PressedTextDrop);
    }

    // Ends a press and a hover. Called when the button is hidden or disabled, perhaps under a finger.
    private void LetGo()
    {
        if (!_isReady)
            return;
        if (_isPressed)
            EndPress();
        _isHovered = false;
        if (!_sequence.IsBusy && Owner.LocalScale == _defaultScale)
            return;
        _sequence.Kill();
        SetScale(1);
    }

    private void Grow(UIButtonTweenInfo? own, ORVEKButtonResource.DefaultTweenInfo usual, bool half)
    {
        _sequence.Complete();
        var scale = own?.CustomScale == true ? own.Scale : usual.Scale;
        if (!half)
            scale *= RestingScale;
        var seconds = own?.CustomDuration == true ? own.Duration : usual.Duration;
        var curve = own?.CustomCurve == true ? own.Curve : usual.Curve;
        var tween = _sequence
            .Start(() => Owner.ScaleTo(_defaultScale * scale, half ? seconds / 2 : seconds))
            .Delay(own?.CustomDelay == true ? own.Delay : usual.Delay)
            .OnEnd(() => SetScale(scale));
        if (curve is not null)
            tween.Ease(curve);
    }

    // Scales the button, but keeps the area that takes touches as large as before.
    private void SetScale(float scale)
    {
        Owner.LocalScale = _defaultScale * scale;
        if (_image is null)
            return;
        var size = RectTransform.Size;
        var (x, y) = (MathF.Ceiling((size.X - size.X * scale) / 2), MathF.Ceiling((size.Y - size.Y * scale) / 2));
        _image.TouchPadding = _defaultRaycastPadding + new Vector4(-x, -y, -x, -y);
    }
}
