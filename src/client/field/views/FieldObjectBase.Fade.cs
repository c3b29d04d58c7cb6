namespace Verdanth;

/// <summary>
/// Fades a map object in and out, replaces its full drawing by an icon and back, and shrinks it a little while a finger is on it.
/// </summary>
public abstract partial class FieldObjectBase
{
    private const float SizeUnderFinger = 0.94f;
    private const float PressSeconds = 0.07f;
    private const float ReleaseSeconds = 0.28f;

    // The scale at which the object's full drawing is about as large as its icon.
    private const float IconSize = 0.65f;

    // The time in which the object's full drawing grows out of its icon, or shrinks into it.
    private const double MorphSeconds = 0.15;

    private readonly TweenSlot _fade = new(),
        _press = new(),
        _morph = new();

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

    public void FadeIn(int milliseconds) => Fade(0, 1, milliseconds, Ease.OutQuad, null);

    /// <summary>
    /// Fades the object out, and then calls `gone`. If this component returns to its pool before the end, `gone` is not called.
    /// </summary>
    public void FadeOut(int milliseconds, Ease ease, Action gone) => Fade(1, 0, milliseconds, ease, gone);

    // Fades the object's full drawing; icons don't fade. While an object fades, it cannot be tapped.
    private void Fade(float from, float to, int milliseconds, Ease ease, Action? over)
    {
        _collider.Enabled = false;
        _fade.Start(() =>
            Tween
                .Float(Use, () => from, SetAlpha, to, milliseconds / 1000d)
                .From(from)
                .Ease(ease)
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

    /// <summary>
    /// Whether the object's full drawing grows out of the icon, and shrinks into it. Otherwise one replaces the other at once.
    /// </summary>
    protected virtual bool MorphsIntoIcon => false;

    /// <summary>The scale of the object's full drawing while it grows out of its icon or shrinks into it; otherwise 1.</summary>
    protected float MorphScale { get; private set; } = 1;

    // True while the object's full drawing grows out of its icon, or shrinks into it.
    private bool IsMorphing => _morph.IsBusy;

    private void Morph(EVisualState state)
    {
        // When the camera is farther away than `LOD7`, the icon replaces the full drawing at once. A fast camera passes these zoom levels
        // within a frame, and cities that were still shrinking would cover one another.
        if (!MorphsIntoIcon || _fade.IsBusy || CameraManager.Instance.CurrentLod > ELevelOfDetail.LOD7)
            return;
        var (from, to) = state == EVisualState.ZoomInOut ? (IconSize, 1f) : (1f, IconSize);
        _morph.Start(() => Tween.Float(Use, () => MorphScale, SetMorphScale, to, MorphSeconds).From(from).OnEnd(EndMorph));
    }

    private void SetMorphScale(float size)
    {
        MorphScale = size;
        ApplySize();
    }

    private void EndMorph()
    {
        _morph.Kill();
        MorphScale = 1;
        ShowWholeOrIcon(GetVisualState());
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
