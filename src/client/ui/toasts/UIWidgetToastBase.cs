using System.Numerics;
using Engine;
using ToastRow = DataCenter.UIToast.DataNode;

namespace Verdanth;

/// <summary>
/// A message that goes away by itself, or with a tap when its row says so. Its template may have "Open" and "Close" animations.
/// </summary>
public abstract class UIWidgetToastBase : UIWidget, ITakesClick
{
    // Parts of the way left that it makes in a second.
    private const double GlidePace = 16;

    private const double ReadingSeconds = 1,
        GlanceSeconds = 0.6;

    // Across the screen it jumps.
    private const float LongestGlide = 300;

    // Its picture is empty at both ends.
    private const float EmptyEnd = 50;

    private readonly TweenSlot _slide = new();
    private double _shownAt;
    private Graphic? _toastImage;
    private float _lifeTime = 3;
    private bool _isCloseRequest;

    // Where its upper edge is drawn, below the screen's; null until it has a place.
    private float? _top;

    // Between these it has room, from the screen's left edge.
    private float _left,
        _right;

    public ToastRow? Node { get; private set; }

    /// <summary>Nothing else is shown at its height meanwhile.</summary>
    public bool IsUnique { get; private set; }

    /// <summary>It stays until it is tapped, however long that takes.</summary>
    public bool IsTouchExit { get; private set; }

    /// <summary>It has had its time: the manager takes it away.</summary>
    public bool IsDeleteMe { get; private set; }

    /// <summary>It can go before its time: somebody has had a look at it.</summary>
    internal bool IsRead => GameClock.Time - _shownAt > ReadingSeconds;

    /// <summary>There was time for a glance at it.</summary>
    internal bool IsSeen => GameClock.Time - _shownAt > GlanceSeconds;

    public void Initialize(ToastRow row)
    {
        _shownAt = GameClock.Time;
        Node = row;
        (_lifeTime, IsTouchExit, IsUnique) = (row.LifeTime, row.IsTouchExit, row.IsUnique);
        IsDeleteMe = _isCloseRequest = false;
        // Fingers reach through a message that does not wait for them.
        if (_toastImage.IsAlive())
            _toastImage.IsTarget = IsTouchExit;
    }

    public void SetLifeTime(float seconds) => _lifeTime = seconds;

    /// <summary>Its whole life. A close from outside ends that, too.</summary>
    public Task PlayToast() => _disposables.Run(ToastPlay).Ended;

    public void OnTouched() => _isCloseRequest = true;

    void ITakesClick.OnClick(Finger finger) => OnTouched();

    public virtual void SetDeleteMe() => IsDeleteMe = true;

    public override string GetTutorialToastId() => Node?.Id ?? "";

    /// <summary>After the closing animation.</summary>
    protected virtual void PostCloseAnimationPorcess() { }

    /// <summary>Whole seconds, a half to the even neighbour.</summary>
    protected virtual Task ManageLifeTime(CancellationToken token) => UIBaseAnimation.WaitRounded(_lifeTime, token);

    protected override void CacheComponents()
    {
        base.CacheComponents();
        _toastImage ??= Find<Graphic>();
    }

    // It has been played by then.
    protected override Task PlayCloseAnim(Action? callback) => IsDeleteMe ? Task.CompletedTask : base.PlayCloseAnim(callback);

    /// <summary>The left and the right end of the strip that it fills, in parts of the screen.</summary>
    internal void PlaceAt(Vector2 start, Vector2 end)
    {
        _slide.Kill();
        var rect = Owner.MakeRect();
        (rect.AnchorMin, rect.AnchorMax, rect.Offset) = (start, end, Vector2.Zero);
        _top = null;
    }

    /// <summary>Its place in the lane of all toasts, whatever height its anchors tell: at once, or gliding from where it was.</summary>
    internal void GlideTo(float top, float left, float right)
    {
        (_left, _right) = (left, right);
        var part = (float)Math.Min(1, GameClock.Delta * GlidePace);
        _top = _top is { } now && Math.Abs(top - now) < LongestGlide ? now + (top - now) * part : top;
        KeepPlace();
    }

    /// <summary>A newer one takes its place.</summary>
    internal void SlideDown(float by, double seconds)
    {
        _slide.Complete();
        var rect = Owner.MakeRect();
        var (start, end, done) = (rect.AnchorMin, rect.AnchorMax, 0f);
        _slide.Start(() =>
            Tween.Float(
                Use,
                () => done,
                part =>
                {
                    done = part;
                    (rect.AnchorMin, rect.AnchorMax) = (start - new Vector2(0, part), end - new Vector2(0, part));
                    KeepPlace();
                },
                by,
                seconds
            )
        );
    }

    private void KeepPlace()
    {
        if (_top is not { } top)
            return;
        var rect = Owner.MakeRect();
        var screenHeight = UIManager.Instance.ScreenSize.Y;
        var middle = screenHeight - top - rect.Height * (1 - rect.Pivot.Y);
        var centre = UIManager.Instance.ScreenSize.X / 2;
        var half = rect.Width / 2 - EmptyEnd;
        var aside = Math.Min(Math.Max(0, _left - (centre - half)), _right - (centre + half));
        rect.Offset = new Vector2(aside, middle - rect.AnchorMin.Y * screenHeight);
    }

    private async Task ToastPlay(CancellationToken token)
    {
        await Wait.Until(() => State == EState.Opened, token);
        if (IsTouchExit)
            await Wait.Until(() => _isCloseRequest, token);
        else
            await ManageLifeTime(token);
        await PlayCloseAnim(null);
        token.ThrowIfCancellationRequested();
        PostCloseAnimationPorcess();
        SetDeleteMe();
    }
}
