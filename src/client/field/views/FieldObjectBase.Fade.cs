using Engine;

namespace Verdanth;

/// <summary>Coming and going, little by little, and giving way under a finger.</summary>
public abstract partial class FieldObjectBase
{
    private const float SizeUnderFinger = 0.94f;
    private const float PressSeconds = 0.07f;
    private const float ReleaseSeconds = 0.28f;

    // About as large as its icon, and how long it takes from there to its own size.
    private const float SizeOfIcon = 0.65f;
    private const double PassSeconds = 0.15;

    private readonly TweenSlot _fade = new(),
        _press = new(),
        _pass = new();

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

    /// <summary>`gone` is called at the end; not when the view is put away before.</summary>
    public void FadeOut(int milliseconds, Ease ease, Action gone) => Fade(1, 0, milliseconds, ease, gone);

    // Icons do not fade; fingers go through whatever does.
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

    /// <summary>The full look grows out of the icon, and shrinks into it.</summary>
    protected virtual bool PassesIntoIcon => false;

    /// <summary>Of its full size, while it does so; else 1.</summary>
    protected float Unfolded { get; private set; } = 1;

    /// <summary>It is still seen, or already, beside its icon.</summary>
    private bool IsPassing => _pass.IsBusy;

    private void Pass(EVisualState state)
    {
        // A quick camera is far out within a frame, where large cities would lie in one heap.
        if (!PassesIntoIcon || _fade.IsBusy || CameraManager.Instance.CurrentLod > ELevelOfDetail.LOD7)
            return;
        var (from, to) = state == EVisualState.ZoomInOut ? (SizeOfIcon, 1f) : (1f, SizeOfIcon);
        _pass.Start(() => Tween.Float(Use, () => Unfolded, Unfold, to, PassSeconds).From(from).OnEnd(EndPass));
    }

    private void Unfold(float size)
    {
        Unfolded = size;
        ApplySize();
    }

    private void EndPass()
    {
        _pass.Kill();
        Unfolded = 1;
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
