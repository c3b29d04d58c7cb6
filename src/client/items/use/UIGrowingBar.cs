using Engine;

namespace Verdanth;

/// <summary>How much there is of what is needed, as a bar with its numbers that grows when more comes. Start its template from `GrowingBar`.</summary>
public sealed class UIGrowingBar : UIWidget
{
    [Required]
    private UITimerSlider _bar = null!;
    private Label? _countText;

    // "+N" rises from here.
    private Template? _textAnimation;
    private SceneObject? _textAnimationRootTransform;

    // Counts what the bar was asked for: a growth that is overtaken says no more.
    private int _turn;

    /// <summary>At once. Where nothing is needed the bar is full, and the amount stands alone.</summary>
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

    /// <summary>Grows as far as the bar goes. The action runs at the end, unless the bar is asked for something else before.</summary>
    public void GrowTo(long before, long now, long need, Action done)
    {
        Show(before, need);
        var turn = _turn;
        var advance = need > 0 ? (float)(Math.Min(now, need) - before) / need : 0;
        _bar.PlayEffect(advance, part => ShowCount((long)(part * need), need), onComplete: () => Finish(turn, done));
    }

    /// <summary>The same over levels: the bar begins anew for each, with the need that `needAt` gives for it.</summary>
    public void GrowOverLevels((int Level, long Amount) before, (int Level, long Amount) now, Func<int, long> needAt, Action done)
    {
        Show(before.Amount, needAt(before.Level));
        var turn = _turn;
        var level = before.Level;
        var shown = _bar.Value;
        var end = needAt(now.Level) > 0 ? Math.Min(1, (float)now.Amount / needAt(now.Level)) : 0;
        _bar.PlayEffect(now.Level - level + end - shown, Step, isSliderReturnToZero: true, () => Finish(turn, done), now.Level > level);

        void Step(float part)
        {
            if (part < shown && level < now.Level)
                level++;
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
        _turn++;
        _bar.StopEffect();
    }

    private void Finish(int turn, Action done)
    {
        if (turn == _turn)
            done();
    }

    private void ShowCount(long amount, long need) =>
        _countText.SetTextSafe(
            need > 0
                ? StringUtil.FormatUI("VipGauge", amount.ToThousandSeperated(), need.ToThousandSeperated())
                : amount.ToThousandSeperated()
        );
}
