namespace Verdanth;

/// <summary>
/// A bar with numbers that shows how much of a needed amount there is, and grows when more comes. New templates for it derive from the
/// template `GrowingBar`.
/// </summary>
public sealed class UIGrowingBar : UIWidget
{
    [Required]
    private UITimerSlider _bar;
    private Label? _countText;

    // The "+N" that rises when more comes.
    private Template? _textAnimation;

    // Where the "+N" begins to rise.
    private SceneObject? _textAnimationRootTransform;

    // Goes up with each call that changes the bar, so that a growth that was interrupted doesn't run its action at the end.
    private int _changeCount;

    /// <summary>Shows the amount at once, without growing. When `need` is 0, the bar is full and the amount stands alone.</summary>
    public void Show(long amount, long need)
    {
        Stop();
        _bar.SetRatioOneTime(need > 0 ? (float)amount / need : 1);
        ShowCount(amount, need);
    }

    public void ShowGain(long gain)
    {
        if (gain > 0 && _textAnimation is not null && _textAnimationRootTransform is not null)
            UIManager.Instance.CreateAsync<UITextAnimation>(_textAnimation, _textAnimationRootTransform, text => text.ChangeShowText(gain));
    }

    /// <summary>
    /// Grows the bar from `before` to `now`, or until it is full. `done` runs at the end, unless the bar is changed before that.
    /// </summary>
    public void GrowTo(long before, long now, long need, Action done)
    {
        Show(before, need);
        var change = _changeCount;
        var advance = need > 0 ? (float)(Math.Min(now, need) - before) / need : 0;
        _bar.PlayEffect(advance, part => ShowCount((long)(part * need), need), onComplete: () => Finish(change, done));
    }

    /// <summary>
    /// Grows the bar over several levels. It begins at 0 for each new level, and `needAt` tells how much a level needs. `showLevel` is called
    /// with the first level and with each new one.
    /// </summary>
    public void GrowOverLevels(
        (int Level, long Amount) before,
        (int Level, long Amount) now,
        Func<int, long> needAt,
        Action done,
        Action<int>? showLevel = null
    )
    {
        Show(before.Amount, needAt(before.Level));
        var change = _changeCount;
        var level = before.Level;
        showLevel?.Invoke(level);
        var shown = _bar.Value;
        var end = needAt(now.Level) > 0 ? Math.Min(1, (float)now.Amount / needAt(now.Level)) : 0;
        _bar.PlayEffect(now.Level - level + end - shown, Step, isSliderReturnToZero: true, () => Finish(change, done), now.Level > level);

        void Step(float part)
        {
            if (part < shown && level < now.Level)
            {
                level++;
                showLevel?.Invoke(level);
            }
            shown = part;
            ShowCount((long)(part * needAt(level)), needAt(level));
        }
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        Stop();
    }

    private void Stop()
    {
        _changeCount++;
        _bar.StopEffect();
    }

    private void Finish(int change, Action done)
    {
        if (change == _changeCount)
            done();
    }

    private void ShowCount(long amount, long need) =>
        _countText.SetTextSafe(
            need > 0
                ? StringUtil.FormatUI("VipGauge", amount.ToThousandSeperated(), need.ToThousandSeperated())
                : amount.ToThousandSeperated()
        );
}
