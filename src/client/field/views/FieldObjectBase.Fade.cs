using Engine;

namespace Verdanth;

/// <summary>Coming and going, little by little, and giving way under a finger.</summary>
public abstract partial class FieldObjectBase
{
    private const float SizeUnderFinger = 0.94f,
        PressSeconds = 0.07f,
        ReleaseSeconds = 0.28f;

    // As long as its icon takes to come or to go.
    private const double PassSeconds = MinimalizeFieldObjectBase.FadeSeconds;

    private readonly TweenSlot _fade = new(),
        _press = new(),
        _pass = new();

    // Without what comes to it later, as a siege does: that fades by itself, and goes on to other views.
    private List<WorldSprite> _ofModel = [];
    private float _pressedSize = 1;

    public void Press(bool isDown)
    {
        if (IsDeinitializing)
            return;
        _press.Start(() =>
            Tween
                .Float(Use, () => _pressedSize, Squeeze, isDown ? SizeUnderFinger : 1, isDown ? PressSeconds : ReleaseSeconds)
                .Ease(isDown ? Ease.OutQuad : Ease.OutBack)
        );

        void Squeeze(float size)
        {
            _pressedSize = size;
            ApplySize();
        }
    }

    public void FadeIn(int milliseconds) => Fade(0, 1, milliseconds, null);

    /// <summary>`gone` is called at the end; not when the view is put away before.</summary>
    public void FadeOut(int milliseconds, Action gone) => Fade(1, 0, milliseconds, gone);

    // Icons do not fade; fingers go through whatever does.
    private void Fade(float from, float to, int milliseconds, Action? over)
    {
        _collider.Enabled = false;
        _fade.Start(() =>
            Tween
                .Float(Use, () => from, SetAlpha, to, milliseconds / 1000d)
                .From(from)
                .OnEnd(() =>
                {
                    over?.Invoke();
                    ShowWhole();
                })
        );
    }

    private void SetAlpha(float alpha)
    {
        if (GetVisualState() == EVisualState.Minimalize)
            return;
        foreach (var sprite in _sprites)
            sprite.Alpha = alpha;
    }

    /// <summary>The full look goes while the icon comes, and comes while that goes.</summary>
    protected virtual bool PassesIntoIcon => false;

    /// <summary>Its full look can be drawn.</summary>
    protected virtual bool IsLookThere => _ofModel.TrueForAll(static one => !one.IsActive || one.Sprite is null or { IsThere: true });

    /// <summary>It is still seen, or already, beside its icon.</summary>
    private bool IsPassing => _pass.IsBusy;

    private void Pass(EVisualState state)
    {
        if (!PassesIntoIcon || _fade.IsBusy)
            return;
        var (from, to) = state == EVisualState.ZoomInOut ? (0, 1) : (1, 0);
        _pass.Start(() => Tween.Float(Use, () => from, ShowPart, to, PassSeconds).From(from).OnEnd(EndPass));
    }

    private void EndPass()
    {
        _pass.Kill();
        ShowModel(GetVisualState() == EVisualState.ZoomInOut);
        ShowPart(1);
    }

    /// <summary>Its full look is there, if only in part.</summary>
    protected virtual void ShowModel(bool isShown) => _model.Active = isShown;

    /// <summary>So much of the full look is seen, from 0 to 1.</summary>
    protected virtual void ShowPart(float part)
    {
        foreach (var sprite in _ofModel)
            sprite.Alpha = part;
    }

    private void StartAnew()
    {
        _fade.Kill();
        ShowWhole();
    }

    private void ShowWhole()
    {
        _collider.Enabled = true;
        foreach (var sprite in _sprites)
            sprite.Alpha = 1;
    }
}
