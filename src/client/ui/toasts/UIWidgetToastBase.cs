using System.Numerics;
using ToastRow = DataCenter.UIToast.DataNode;

namespace Verdanth;

/// <summary>
/// A message that goes away by itself, or with a tap if the table UIToast says so. Its template may have "Open" and "Close" animations.
/// </summary>
public abstract class UIWidgetToastBase : UIWidget, ITakesClick
{
    // The space above and below what a toast shows in one line, in canvas units.
    private const float LinePadding = 1;

    private readonly TweenSlot _slide = new();
    private Graphic? _toastImage;
    private float _lifeTime = 3;
    private bool _isCloseRequest;
    private float _usualPadding;

    // The width at each end of the toast on which nothing is drawn, in canvas units.
    private float _bareEnds;

    public ToastRow? Node { get; private set; }

    /// <summary>Whether no other toast is shown at the same height meanwhile.</summary>
    public bool IsUnique { get; private set; }

    /// <summary>Whether the toast stays until it is touched.</summary>
    public bool IsTouchExit { get; private set; }

    /// <summary>Whether the toast has ended, so that the manager removes it.</summary>
    public bool IsDeleteMe { get; private set; }

    /// <summary>Whether the toast is shown as one slim line, as it is over a window.</summary>
    protected bool IsInOneLine { get; private set; }

    /// <summary>Whether the toast keeps its place while a window is open. Others move below the window.</summary>
    internal virtual bool HasOwnPlace => false;

    /// <summary>The number of the frame in which the toast was first shown.</summary>
    internal long ShownIn { get; private set; }

    /// <summary>The toast's height, in canvas units.</summary>
    internal float Height => Owner.MakeRect().Height;

    /// <summary>How far the toast's upper edge is above the screen's lower edge when nothing is in the way, in canvas units.</summary>
    internal float HighestTop
    {
        get
        {
            var rect = Owner.MakeRect();
            return rect.AnchorMin.Y * UIManager.Instance.ScreenSize.Y + rect.Height * (1 - rect.Pivot.Y);
        }
    }

    public void Initialize(ToastRow row)
    {
        Node = row;
        (_lifeTime, IsTouchExit, IsUnique) = (row.LifeTime, row.IsTouchExit, row.IsUnique);
        IsDeleteMe = _isCloseRequest = false;
        ShownIn = GameClock.Frame;
        // A toast that does not wait for a touch lets touches through.
        if (_toastImage.IsAlive())
            _toastImage.IsTarget = IsTouchExit;
    }

    [Listed]
    public void SetLifeTime(float seconds) => _lifeTime = seconds;

    /// <summary>Plays the toast until it ends. Closing it from outside ends that, too.</summary>
    public Task PlayToast() => _disposables.Run(ToastPlay).Ended;

    public void OnTouched() => _isCloseRequest = true;

    void ITakesClick.OnClick(Finger finger) => OnTouched();

    public virtual void SetDeleteMe() => IsDeleteMe = true;

    public override string GetTutorialToastId() => Node?.Id ?? "";

    /// <summary>Called after the closing animation.</summary>
    protected virtual void PostCloseAnimationPorcess() { }

    /// <summary>Waits until the toast's time is over. That is rounded to whole seconds.</summary>
    protected virtual Task ManageLifeTime(CancellationToken token) => UIBaseAnimation.WaitRounded(_lifeTime, token);

    protected override void CacheComponents()
    {
        base.CacheComponents();
        _toastImage ??= Find<Graphic>();
    }

    // A toast that has ended has played its closing animation already.
    protected override Task PlayCloseAnim(Action? callback) => IsDeleteMe ? Task.CompletedTask : base.PlayCloseAnim(callback);

    /// <summary>Places the toast in a strip of the screen. Its left and right end are given as fractions of the screen's size.</summary>
    internal void PlaceAt(Vector2 start, Vector2 end)
    {
        _slide.Kill();
        var rect = Owner.MakeRect();
        (rect.AnchorMin, rect.AnchorMax, rect.Offset) = (start, end, Vector2.Zero);
    }

    /// <summary>
    /// Shows the toast as one line at the screen's lower edge, and shrinks it if it is higher than `free`, in canvas units.
    /// </summary>
    internal void PassBelow(float free)
    {
        SetInOneLine(true);
        var rect = Owner.MakeRect();
        var scale = Math.Min(1, free / Height);
        Owner.LocalScale = new Vector3(scale, scale, 1);
        rect.Offset = new Vector2(0, Height * (1 + scale) / 2 - HighestTop);
    }

    private void SetInOneLine(bool isInLine)
    {
        if (IsInOneLine == isInLine)
            return;
        IsInOneLine = isInLine;
        if (Find<RowLayout>() is { } row)
        {
            if (isInLine)
                _usualPadding = row.Padding.Y;
            var padding = isInLine ? LinePadding : _usualPadding;
            row.Padding = row.Padding with { Y = padding, W = padding };
        }
        OnLineChanged(isInLine);
    }

    /// <summary>Called when the toast has changed between one slim line and its usual look.</summary>
    protected virtual void OnLineChanged(bool isInLine) { }

    /// <summary>
    /// Moves the toast's upper edge to `top`, in canvas units above the screen's lower edge, and the toast sideways by `aside`, in canvas
    /// units from its usual place.
    /// </summary>
    internal void LowerTo(float top, float aside)
    {
        // The window that the toast was shown below has gone: the toast appears anew at its usual place.
        if (IsInOneLine && State == EState.Opened && !(TryGetPlayingAnim(out var playing) && playing.Contains(CLOSE_ANIM_KEY)))
            PlayOpenAnim(null).Forget();
        SetInOneLine(false);
        Owner.LocalScale = Vector3.One;
        Owner.MakeRect().Offset = new Vector2(aside, top - HighestTop);
    }

    /// <summary>
    /// Returns the part of the screen, in pixels, on which the toast is drawn when its upper edge is at `top`, in canvas units above the
    /// screen's lower edge, and when it has not moved sideways.
    /// </summary>
    internal Area DrawnAt(float top)
    {
        var (rect, unit) = (Owner.MakeRect(), UIManager.Instance.RootCanvas.Scale);
        var (now, shift) = (rect.OnScreen, (new Vector2(0, top - HighestTop) - rect.Offset) * unit);
        return new Area(now.X + shift.X + _bareEnds * unit, now.Y + shift.Y, now.Width - 2 * _bareEnds * unit, now.Height);
    }

    /// <summary>Moves the toast down to make room for a newer one, by a fraction of the screen's height.</summary>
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
                },
                by,
                seconds
            )
        );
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
