using Engine;

namespace Verdanth;

/// <summary>Coming and going, little by little, and giving way under a finger.</summary>
public abstract partial class FieldObjectBase
{
    private const float SizeUnderFinger = 0.94f,
        PressSeconds = 0.07f,
        ReleaseSeconds = 0.28f;

    private readonly TweenSlot _fade = new(),
        _press = new();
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
