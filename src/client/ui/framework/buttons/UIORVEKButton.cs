using System.Numerics;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

public enum EUIButtonState
{
    Normal,

    /// <summary>Grey, but it can be pressed: whoever listens says why it is grey.</summary>
    Dimmed,

    /// <summary>Takes no fingers.</summary>
    Disable,
}

public enum EUIButtonMode
{
    Click,

    /// <summary>Each click turns `IsSelected` over.</summary>
    Select,
}

/// <summary>The button of every screen. Its look follows from its state, from being selected and from a finger on it.</summary>
public class UIORVEKButton : Component, ITakesPress, ITakesClick, ITakesHover
{
    private const double LONG_PRESS_HOLD_TIME = 0.5;
    private const float LIP_HEIGHT = 2;

    // Under the mouse it is so much longer, in units; what is as wide as a list would be cut off there.
    private const float HoverGrowth = 4;
    private const float WidestToGrow = 240;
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

    // Watches whether the player can pay.
    private readonly Lifetime _payment = new();
    private (EStuffType Type, string Id, long Amount) _price;
    private bool _isTooDear;
    private Running? _longPress;

    private Label? _text;
    private string? _caption;

    public bool UseButtonTween = true;

    /// <summary>For whatever spends or destroys: the second half of a double tap does nothing.</summary>
    public bool IgnoresDoubleTap;

    /// <summary>For a portrait or an icon that only some screens give a meaning: while nobody listens, it is a mere picture.</summary>
    public bool IsOptional;

    /// <summary>For a button that is always heard, but not always of use: while this says no, it is a mere picture.</summary>
    public Func<bool>? IsOfUse { get; set; }

    /// <summary>Leads to the page before, inside its window. While it can be seen, Escape does the same.</summary>
    public bool LeadsBack;

    /// <summary>What stands on it, as the id of a text.</summary>
    [RowOf("StringUI")]
    public string TextId = "";

    /// <summary>What stands on it.</summary>
    public string Text
    {
        get => _caption ?? _text.OrNull()?.Text ?? "";
        set
        {
            TextId = "";
            _text.SetTextSafe(_caption = value);
        }
    }

    public EUIButtonMode Mode { get; set; }

    /// <summary>Empty for the sound of every button.</summary>
    [RowOf(SoundManager.Ids)]
    public string SoundId { get; set; } = "";

    /// <summary>A click in Click mode; then the same with the state, since a dimmed button is clicked too.</summary>
    public Signal OnClick { get; } = new();
    public Signal<UIORVEKButton> OnClickParam { get; } = new();
    public Signal<EUIButtonState> OnClickEventWithState { get; } = new();

    /// <summary>The second click of a quick series.</summary>
    public Signal OnDoubleClick { get; } = new();

    /// <summary>After half a second of holding; the click at the release follows all the same.</summary>
    public Signal OnLongPress { get; } = new();

    /// <summary>A click in Select mode.</summary>
    public Signal<(UIORVEKButton Button, bool IsSelected)> OnSelect { get; } = new();

    /// <summary>The finger is lifted, wherever it is by then.</summary>
    public Signal OnPress { get; } = new();

    /// <summary>The mouse has come over it: a click may follow.</summary>
    public Signal OnPointed { get; } = new();

    /// <summary>A click is over.</summary>
    public Signal OnRelease { get; } = new();

    /// <summary>Each setting of `IsSelected`, by code too, even to the same value.</summary>
    public Signal<bool> OnSelectChangeEvent { get; } = new();

    /// <summary>Also grey while the button would be refused, or its price is out of reach.</summary>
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

    /// <summary>The toast that says why a tap will be refused, and is then all that a tap does; null when it will not be.</summary>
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

    /// <summary>Somebody would hear of a finger on it.</summary>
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

    // With no finger on it.
    private float RestingScale
    {
        get
        {
            var length = Math.Max(RectTransform.Width, RectTransform.Height);
            return _isHovered && length is > 0 and <= WidestToGrow ? 1 + HoverGrowth / length : 1;
        }
    }

    /// <summary>One of the colours that popup rows name: "Green", "Gold", "Blue", "Red".</summary>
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
    /// What a tap costs. While the player has less the button is grey, and whoever listens leads to what is missing, or says so.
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

    /// <summary>Puts the look together anew: the bare button, its state, then that it is selected.</summary>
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
        // The template may have named the text before the label.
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
        }
        Sink(true);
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
        Sink(false);
        if (_image is null)
            return;
        _pressInfo.Remove();
        Apply();
        if (_pressInfo.UseStateColor)
            _image.Color = _cachedColor;
    }

    // A pressed drawing has no lip: what stands on it goes down with it.
    private void Sink(bool down)
    {
        if (_pressInfo.StateSprite is null || !_text.IsAlive())
            return;
        _text.Rect.Offset += new Vector2(0, down ? -LIP_HEIGHT : LIP_HEIGHT);
    }

    /// <summary>The button is hidden or disabled while a finger may be on it.</summary>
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

    // The area for fingers stays as large as it was, however small the button is drawn.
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
