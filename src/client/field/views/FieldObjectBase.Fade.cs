using Engine;

namespace Verdanth;

/// <summary>Coming and going, little by little.</summary>
public abstract partial class FieldObjectBase
{
    private readonly TweenSlot _fade = new();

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
