using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// Shows a speaker and a line of speech above the whole screen, and takes every touch. After a first moment, a touch ends the line. Outside
/// the forced tutorial, a touch on a button below presses that button too, even in the first moment.
/// </summary>
public sealed class UITutorial : UIWidget, IStaysInTutorial, ITakesClick
{
    // The least distance from the speech box to the screen's edges, in canvas units.
    private const float ScreenMargin = 12;
    private const float FaceWidth = 112;

    // How much narrower the text is when the speaker's face is beside it.
    private const float TextInset = 128;

    // The height of the speaker's name above the speech box.
    private const float NameHeight = 20;

    // Seconds for which a speech waits at most for its speaker's picture.
    private const double MaxPictureWait = 3;

    // The size of the speech box, in canvas units.
    private static readonly Vector2 SizeBelowWindow = new(690, 100);
    private static readonly Vector2 SizeBesidePanel = new(548, 112);

    // Where the speech box stands while a panel is open: 0 is the screen's middle, 1 and -1 are its edges.
    private static readonly Dictionary<ETutorialTextPosition, Vector2> Sides = new()
    {
        [ETutorialTextPosition.TC] = new(0, 1),
        [ETutorialTextPosition.C] = new(0, 0),
        [ETutorialTextPosition.LC] = new(0, -1),
        [ETutorialTextPosition.LL] = new(-1, -1),
        [ETutorialTextPosition.LR] = new(1, -1),
    };

    private readonly AssetSlot<Sprite> _figure = new();

    [Required]
    private Picture _portrait;

    [Required]
    private SceneObject _box,
        _words,
        _namePlate,
        _goOn;

    // The parents of speech box and speaker while a window is open.
    [Required]
    private SceneObject _besideWindow,
        _faceOnBox;

    [Required]
    private Label _name,
        _text;

    [Required]
    private TweenPlayer _stepsIn;
    private Map<ETutorialNpcPosition, SceneObject> _tutorialNpcPositionDic = [];
    private Map<ETutorialTextPosition, SceneObject> _tutorialTextPositionDic = [];

    // Seconds in which a touch is taken for one that was meant for the line before.
    private float _inputDelay = 1;
    private bool _isFinished,
        _isRead;
    private GuideEffect? _pointedAt;
    private Vector2 _boxSize;
    private UIBase? _placedBeside;

    // Holds toasts back while a window has moved up to make room for the speech box.
    private readonly Lifetime _besideThis = new();

    public TutorialStepData? StepData { get; private set; }

    /// <summary>
    /// Whether a touch would end the line now. A line that has no speaker and points at a button is only ended by that button.
    /// </summary>
    public bool CanSkip => _isRead && (StepData?.Character is not null || PointedButton is null);

    private UIORVEKButton? PointedButton => _pointedAt.OrNull()?.GetGuideButton() is { IsActive: true } button ? button : null;

    /// <summary>
    /// Shows the lines one after another. Ends after the last one, or when the token does. False when the player has gone on to something
    /// else by a button below the speech.
    /// </summary>
    public static async Task<bool> Play(IEnumerable<TutorialStepData> lines, CancellationToken token)
    {
        using var speaker = await FetchSpeaker(lines.FirstOrDefault(), token);
        token.ThrowIfCancellationRequested();
        if (!lines.Any() || await UIManager.Instance.CreateTutorialAsync<UITutorial>() is not { } overlay)
            return true;
        try
        {
            foreach (var line in lines)
            {
                token.ThrowIfCancellationRequested();
                if (!overlay.IsStillOpen)
                    return false;
                await overlay.Say(line, token);
            }
            return overlay.IsStillOpen;
        }
        finally
        {
            if (!IsExiting && overlay.IsStillOpen)
                overlay.Close();
        }
    }

    // Loads the speaker's picture, so that the speech does not appear without its speaker.
    private static async Task<Asset<Sprite>?> FetchSpeaker(TutorialStepData? line, CancellationToken token)
    {
        if (DataContext.Tables.UICharacterSpine.GetDataNode(line?.Character ?? "") is not { } figure)
            return null;
        var picture = Assets.Get<Sprite>(figure.SpinePath);
        await Wait.AtMost(Wait.Until(IsThere, token), MaxPictureWait);
        return picture;

        bool IsThere()
        {
            Assets.Expect(picture.Value);
            return picture.Value is not { IsThere: false } || !Assets.HurryExpected();
        }
    }

    /// <summary>Ends the spoken line; the next one follows.</summary>
    public override bool NavigationBack() => _isFinished = true;

    void ITakesClick.OnClick(Finger finger)
    {
        // A touch on a speaker's speech box only ends the line. A line without a speaker may cover the button that ends it, so there the
        // touch goes through.
        var isOnSpeech = StepData?.Character is not null && IsOnBox(finger);
        var pointed = !isOnSpeech && PointedButton is { } button && button.RectTransform.OnScreen.Contains(finger.Point) ? button : null;
        if (!_isRead)
        {
            // The second of two quick taps was meant for the line before, and presses nothing.
            if (finger.ClickCount == 1 && StepData?.Character is not null && !IsOnBox(finger) && !IsDrag(finger) && PressBelow(finger))
                Close();
            return;
        }
        if (!CanSkip && pointed is null)
            return;
        _isFinished = true;
        if (pointed is not null)
        {
            ((ITakesClick)pointed).OnClick(finger);
            // The player has gone on by the button that the speaker points at, and needs no further lines.
            if (StepData?.Character is not null)
                Close();
        }
        // A button that the speech box hides is not pressed, nor one on which a drag has ended.
        else if (IsOnBox(finger) || IsDrag(finger))
            return;
        else if (ForcedTutorialManager.IsLeading && !ForcedTutorialManager.IsPlacing)
            ForcedTutorialManager.Instance.TouchOnLine = (finger.Point, GameClock.RealTime);
        else if (PressBelow(finger))
            Close();
    }

    private static bool IsDrag(Finger finger) => Vector2.Distance(finger.Start, finger.Point) >= Fingers.DragDistance;

    // Whether the finger is on the speech box, or on the name or face above it.
    private bool IsOnBox(Finger finger) =>
        IsOn(_box, finger)
        || _namePlate.Active && IsOn(_namePlate, finger)
        || _portrait.Owner is { Active: true } face && face.Parent == _faceOnBox && IsOn(face, finger);

    private static bool IsOn(SceneObject part, Finger finger) => part.MakeRect().OnScreen.Contains(finger.Point);

    // Presses the button below the finger. False when there is none.
    private bool PressBelow(Finger finger) =>
        Deliver.Below<UIORVEKButton>(Owner, finger, static (button, finger) => ((ITakesClick)button).OnClick(finger)) is not null;

    // Moves the speech box when a window has opened or closed while the line is read. A closed speech is still there until the frame ends,
    // but must no longer make a window give way.
    protected override void OnLateFrame()
    {
        if (IsStillOpen && StepData is { } line && (Window != _placedBeside || !_box.Active && Window is { State: EState.Opened }))
            Place(line, stepsIn: false);
    }

    protected override void CacheComponents()
    {
        base.CacheComponents();
        _boxSize = _box.MakeRect().Extra;
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        _besideThis.Clear();
        _placedBeside = null;
    }

    private async Task Say(TutorialStepData line, CancellationToken token)
    {
        using var spoken = new Lifetime();
        Show(line);
        SoundManager.Instance.PlaySound(line.SoundId ?? "tutorial_line");
        if (line.SoundId is { } sound)
            spoken.OnEnd(() => SoundManager.Instance.StopSound(sound));
        var readAt = GameClock.RealTime + _inputDelay;
        // While a window opens, the line about it is hidden.
        await Wait.Until(() => _isFinished || !IsStillOpen || GameClock.RealTime >= readAt && _box.Active, token);
        if (_isFinished || !IsStillOpen)
            return;
        PointAt(line.GuideEffectId, spoken);
        _isRead = true;
        _goOn.Active = CanSkip;
        await Wait.Until(() => _isFinished || !IsStillOpen, token);
    }

    // Points at the button that the line is about. This is done only when the line has been read: until then the button's window may still
    // be opening.
    private void PointAt(string? guideId, Lifetime spoken)
    {
        if (guideId is null || !ShortcutManager.Instance.TryGetGuideEffect(guideId, out var guide))
            return;
        guide.OnClickedGuideButton.Listen(spoken, _ => _isFinished = true);
        // The hand only advises: the player may press something else, even if the button's `Hold` is set.
        guide.PlayGuideEffect(holds: false);
        _pointedAt = guide;
        spoken.OnEnd(() =>
        {
            _pointedAt = null;
            IndicatorManager.Instance.DeactiveGuideHolder();
        });
    }

    private void Show(TutorialStepData line)
    {
        var isNewSpeaker = (StepData?.Character, StepData?.CharacterPosition) != (line.Character, line.CharacterPosition);
        var figure = DataContext.Tables.UICharacterSpine.GetDataNode(line.Character ?? "");
        StepData = line;
        (_isFinished, _isRead) = (false, false);
        _goOn.Active = false;
        _namePlate.Active = figure is not null;
        _portrait.Owner.Active = figure is not null;
        _text.Text = line.GetStoryText();
        if (figure is not null)
        {
            _name.Text = StringTable.GetString($"TutorialCharacterName_{line.Character}");
            _portrait.Sprite = _figure.Get(figure.SpinePath, Life);
        }
        Place(line, stepsIn: isNewSpeaker);
    }

    private static UIBase? Window => (UIBase?)UIManager.Instance.GetLastOpenedPopup() ?? UIManager.Instance.GetOpenedUI<UILayerPopupBase>();

    // Moves speech box and speaker to their places. While a window is open, the speaker is drawn smaller and at the left end of the box,
    // since the large figure would cover too much.
    private void Place(TutorialStepData line, bool stepsIn)
    {
        var window = Window;
        if (window != _placedBeside)
            _besideThis.Clear();
        _placedBeside = window;
        // The speech box waits until the window is open, so that the player sees what the line is about.
        _box.Active = window is null or { State: EState.Opened };
        var (box, words) = (_box.MakeRect(), _words.MakeRect());
        var isFaceBeside = window is not null && _portrait.Owner.Active;
        words.Offset = isFaceBeside ? new Vector2(TextInset / 2, 0) : Vector2.Zero;
        words.Extra = isFaceBeside ? new Vector2(-TextInset, 0) : Vector2.Zero;
        _box.SetParent(window is null ? _tutorialTextPositionDic.Get(line.TextPosition) : _besideWindow, keepWorld: false);
        (box.Extra, box.Offset) = window switch
        {
            null => (_boxSize, Vector2.Zero),
            UIWindowBase { HasFrame: true } framed => (SizeBelowWindow, TakeRoomBelow(framed)),
            _ => (SizeBesidePanel, FindRoom(line, window)),
        };
        var side = window is null ? _tutorialNpcPositionDic.Get(line.CharacterPosition ?? ETutorialNpcPosition.L) : _faceOnBox;
        if (!stepsIn && _portrait.Owner.Parent == side)
            return;
        _portrait.Owner.SetParent(side, keepWorld: false);
        _stepsIn.Play().Forget();
    }

    // Returns the position of the speech box below the window, from the screen's middle. The window moves up and stays there: if it came
    // back, its buttons would move under the finger that ends the speech.
    private Vector2 TakeRoomBelow(UIWindowBase window)
    {
        if (_box.Active && _besideThis.Count == 0)
        {
            window.StandAbove(ScreenMargin + SizeBelowWindow.Y + NameHeight);
            UIToastManager.Instance.ClosePassing();
            _besideThis.Add(UIToastManager.Instance.Hold());
        }
        return (SizeBelowWindow - UIManager.Instance.ScreenSize) / 2 + new Vector2(ScreenMargin);
    }

    // Returns the position of the speech box beside a panel, from the screen's middle: where the box hides least, but not far from the
    // line's usual position.
    private static Vector2 FindRoom(TutorialStepData line, UIBase panel)
    {
        const int Steps = 8;
        // The cost of moving the box by a screen's width, in covered pixels.
        const float DistanceCost = 6000;
        var ui = UIManager.Instance;
        // The speaker's head rises above the box.
        var size = SizeBesidePanel + new Vector2(0, FaceWidth / 2);
        var reach = (ui.ScreenSize - size) / 2 - new Vector2(ScreenMargin);
        var wanted = Sides[line.TextPosition] * reach;
        var taken = new TakenRoom(panel.Owner);
        if (TutorialScreen.Registered(line.GuideEffectId ?? "")?.GetGuideButton() is { } meant)
            taken.Keep(meant.RectTransform.OnScreen);
        var best = wanted;
        var least = taken.CostOf(Covered(wanted));
        for (var x = -Steps; x <= Steps; x++)
        for (var y = -Steps; y <= Steps; y++)
        {
            var place = new Vector2(x, y) / Steps * reach;
            var cost = taken.CostOf(Covered(place)) + DistanceCost * Vector2.Distance(place, wanted) / ui.ScreenSize.X;
            if (cost < least)
                (best, least) = (place, cost);
        }
        return best - new Vector2(0, FaceWidth / 4);

        Area Covered(Vector2 middle) => Area.Around((ui.ScreenSize / 2 + middle) * ui.RootCanvas.Scale, size * ui.RootCanvas.Scale);
    }
}
