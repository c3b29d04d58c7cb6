using System.Numerics;
using Engine;
using ToastRow = DataCenter.UIToast.DataNode;

namespace Verdanth;

/// <summary>
/// A message that goes away by itself, or with a tap when its row says so. Its template may have "Open" and "Close" animations.
/// </summary>
public abstract class UIWidgetToastBase : UIWidget, ITakesClick
{
    private readonly TweenSlot _slide = new();
    private Graphic? _toastImage;
    private float _lifeTime = 3;
    private bool _isCloseRequest;

    // How much of its width nothing is drawn on, at each end.
    private float _bareEnds;

    public ToastRow? Node { get; private set; }

    /// <summary>Nothing else is shown at its height meanwhile.</summary>
    public bool IsUnique { get; private set; }

    /// <summary>It stays until it is tapped, however long that takes.</summary>
    public bool IsTouchExit { get; private set; }

    /// <summary>It has had its time: the manager takes it away.</summary>
    public bool IsDeleteMe { get; private set; }

    /// <summary>Its template places it beside what it tells of, also over a window.</summary>
    internal virtual bool HasOwnPlace => false;

    /// <summary>The frame since which it is there.</summary>
    internal long ShownIn { get; private set; }

    /// <summary>In canvas units.</summary>
    internal float Height => Owner.MakeRect().Height;

    /// <summary>Where its upper edge stands when nothing is in its way, from the screen's lower edge.</summary>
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
        // Fingers reach through a message that does not wait for them.
        if (_toastImage.IsAlive())
            _toastImage.IsTarget = IsTouchExit;
    }

    [Listed]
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
    }

    /// <summary>A slim line on the screen's lower edge, smaller where less height than it needs is free.</summary>
    internal void PassBelow(float free)
    {
        LieInLine(true);
        var rect = Owner.MakeRect();
        var scale = Math.Min(1, free / Height);
        Owner.LocalScale = new Vector3(scale, scale, 1);
        rect.Offset = new Vector2(0, Height * (1 + scale) / 2 - HighestTop);
    }

    /// <summary>Whether it is as low as its content allows, or as its template has it.</summary>
    protected virtual void LieInLine(bool isInLine) { }

    /// <summary>Its upper edge, from the screen's lower edge. On the main screen it makes room for the plates in the upper corners.</summary>
    internal void LowerTo(float top, bool isOnMainScreen = false)
    {
        LieInLine(false);
        Owner.LocalScale = Vector3.One;
        var rect = Owner.MakeRect();
        var place = new Vector2(0, top - HighestTop);
        if (isOnMainScreen)
        {
            var unit = UIManager.Instance.RootCanvas.Scale;
            var (now, shift, bare) = (rect.OnScreen, (place - rect.Offset) * unit, _bareEnds * unit);
            var drawn = new Area(now.X + shift.X + bare, now.Y + shift.Y, now.Width - 2 * bare, now.Height);
            place.X = HudRim.StepBetween(drawn, unit) / unit;
        }
        rect.Offset = place;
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
