using System.Numerics;

namespace Verdanth;

/// <summary>
/// A copy of a counter or a button of the main screen that a window covers. It appears over the window, takes the flying icons of what the
/// player gains, and disappears.
/// </summary>
internal sealed class RaisedCounter
{
    private const double ComeSeconds = 0.2;
    private const double StaySeconds = 1.5;
    private const double GoSeconds = 0.3;

    // The width and height of a copied button's picture, in canvas units.
    private const float PictureSize = 60;

    private readonly TweenSlot _coming = new(),
        _going = new();
    private readonly CountingNumber _counting = new(seconds: 0.8);
    private readonly SceneObject _root;
    private readonly AlphaGroup _fade;

    // The copied counter; null when this is only a picture.
    private readonly UIResourceSlot? _slot;

    private RaisedCounter(SceneObject layer, SceneObject original)
    {
        _root = new SceneObject("Raised", layer);
        _root.MakeRect().Offset = layer.MakeRect().FromScreen(TrailEffectManager.PlaceOf(original));
        _fade = _root.Add<AlphaGroup>();
        _coming.Start(() => _root.ScaleTo(Vector3.One, ComeSeconds)).From(new Vector3(0.6f)).Ease(Ease.OutBack);
    }

    /// <summary>Copies a counter, with the amount that the original still shows.</summary>
    public RaisedCounter(SceneObject layer, SceneObject original, Template chip, ECurrencyType type)
        : this(layer, original)
    {
        var shown = original.Find<UIResourceSlot>()?.Amount ?? MyCharacterContextManager.Instance.GetResourceAmount(type);
        _slot = chip.Make(_root).Find<UIResourceSlot>();
        _slot?.SetDataByCurrency(type, shown).Apply();
        _slot?.Owner.MakeRect().Offset = default;
    }

    public RaisedCounter(SceneObject layer, SceneObject original, Sprite picture)
        : this(layer, original)
    {
        var icon = new SceneObject("Picture", _root).Add<Picture>();
        (icon.Sprite, icon.KeepShape, icon.IsTarget, icon.Rect.Extra) = (picture, true, false, new Vector2(PictureSize));
    }

    public bool IsThere => !_root.IsDead;

    /// <summary>What the icons fly to, and what pulses when they arrive.</summary>
    public SceneObject Target => _slot?.Owner ?? _root;

    /// <summary>Keeps this copy visible, since more icons are flying to it.</summary>
    public void Stay()
    {
        _going.Kill();
        _fade.Alpha = 1;
    }

    /// <summary>Counts up to the amount, and then disappears. Called when all flying icons have arrived.</summary>
    public void CountTo(long amount)
    {
        if (_slot is { IsDead: false } slot)
            _counting.Run(_root.Life, slot.Amount, amount, now => slot.UpdateAmount(now, bApply: true));
        Leave();
    }

    public void Leave()
    {
        if (IsThere)
            _going
                .Start(() => Tween.Float(_root.Life, () => _fade.Alpha, alpha => _fade.Alpha = alpha, 0, GoSeconds))
                .Delay(StaySeconds)
                .OnEnd(_root.Destroy);
    }
}
