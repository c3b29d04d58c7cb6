using System.Numerics;
using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>
/// A speaker and a line over the whole screen. It takes every touch; one after the first moment ends the line. A touch that was meant for a
/// button reaches that too, from the first moment on.
/// </summary>
public sealed class UITutorial : UIWidget, IStaysInTutorial, ITakesClick
{
    // Canvas units.
    private const float Edge = 12;
    private const float FaceWidth = 112;
    private const float FaceRoom = 128;
    private const float NameRoom = 20;

    // So many seconds at most a speech waits for its speaker's picture.
    private const double LongestWait = 3;

    private static readonly Vector2 BelowWindow = new(690, 100);
    private static readonly Vector2 BesidePanel = new(548, 112);

    // Where a line stands beside a panel: from the screen's middle towards its rim.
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
    private Picture _portrait = null!;

    [Required]
    private SceneObject _box = null!,
        _words = null!,
        _namePlate = null!,
        _goOn = null!;

    // Where box and face stand while a window is open.
    [Required]
    private SceneObject _besideWindow = null!,
        _faceOnBox = null!;

    [Required]
    private Label _name = null!,
        _text = null!;

    [Required]
    private TweenPlayer _stepsIn = null!;
    private Map<ETutorialNpcPosition, SceneObject> _tutorialNpcPositionDic = [];
    private Map<ETutorialTextPosition, SceneObject> _tutorialTextPositionDic = [];

    // Seconds in which a touch is taken for one that was meant for the line before.
    private float _inputDelay = 1;
    private bool _isFinished,
        _isRead;
    private GuideEffect? _pointedAt;
    private Vector2 _boxSize;
    private UIBase? _placedBeside;

    // Ends with the speech, or when another window takes that one's place.
    private readonly Lifetime _besideThis = new();

    public TutorialStepData? StepData { get; private set; }

    /// <summary>A touch would end the line now. Nobody says a line without a character: only the button that it points at ends it.</summary>
    public bool CanSkip => _isRead && (StepData?.Character is not null || PointedButton is null);

    private UIORVEKButton? PointedButton => _pointedAt.OrNull()?.GetGuideButton() is { IsActive: true } button ? button : null;

    /// <summary>
    /// Shows the lines one after another, and is gone when the last is finished or the token ends. False when the player has gone on to
    /// something else by a button below.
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
                if (overlay.IsGone)
                    return false;
                await overlay.Say(line, token);
            }
            return !overlay.IsGone;
        }
        finally
        {
            if (!IsExiting && !overlay.IsGone)
                overlay.Close();
        }
    }

    // The speech does not stand there before who gives it.
    private static async Task<Asset<Sprite>?> FetchSpeaker(TutorialStepData? line, CancellationToken token)
    {
        if (DataContext.Tables.UICharacterSpine.GetDataNode(line?.Character ?? "") is not { } figure)
            return null;
        var picture = Assets.Get<Sprite>(figure.SpinePath);
        await Wait.AtMost(Wait.Until(IsThere, token), LongestWait);
        return picture;

        bool IsThere()
        {
            Assets.Expect(picture.Value);
            return picture.Value is not { IsThere: false } || !Assets.HurryExpected();
        }
    }

    /// <summary>Ends the line; the next one follows.</summary>
    public override bool NavigationBack() => _isFinished = true;

    void ITakesClick.OnClick(Finger finger)
    {
        // Who touches a speech wants to read on. Only what nobody says has to let the button through that ends it.
        var isOnSpeech = StepData?.Character is not null && IsOnBox(finger);
        var pointed = !isOnSpeech && PointedButton is { } button && button.RectTransform.OnScreen.Contains(finger.Point) ? button : null;
        if (!_isRead)
        {
            // Of two quick taps the second was meant for the line before.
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
            // Whoever goes on by that button needs no further lines.
            if (StepData?.Character is not null)
                Close();
        }
        // Nobody means what cannot be seen, nor what lies where a drag has ended.
        else if (IsOnBox(finger) || IsDrag(finger))
            return;
        else if (ForcedTutorialManager.IsLeading && !ForcedTutorialManager.IsPlacing)
            ForcedTutorialManager.Instance.TouchOnLine = (finger.Point, GameClock.RealTime);
        else if (PressBelow(finger))
            Close();
    }

    private static bool IsDrag(Finger finger) => Vector2.Distance(finger.Start, finger.Point) >= Fingers.DragDistance;

    // The name and, beside a window, the face rise above the box.
    private bool IsOnBox(Finger finger) =>
        IsOn(_box, finger)
        || _namePlate.Active && IsOn(_namePlate, finger)
        || _portrait.Owner is { Active: true } face && face.Parent == _faceOnBox && IsOn(face, finger);

    private static bool IsOn(SceneObject part, Finger finger) => part.MakeRect().OnScreen.Contains(finger.Point);

    // False when there is no button.
    private bool PressBelow(Finger finger) =>
        Deliver.Below<UIORVEKButton>(Owner, finger, static (button, finger) => ((ITakesClick)button).OnClick(finger)) is not null;

    // A window may open, or go, while the line is read. What is closed takes no more room: it lives to the frame's end.
    protected override void OnLateFrame()
    {
        if (!IsGone && StepData is { } line && (Window != _placedBeside || !_box.Active && Window is { State: EState.Opened }))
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

    private bool IsGone => IsDead || IsClosingOrClosed;

    private async Task Say(TutorialStepData line, CancellationToken token)
    {
        using var spoken = new Lifetime();
        Show(line);
        SoundManager.Instance.PlaySound(line.SoundId ?? "tutorial_line");
        if (line.SoundId is { } sound)
            spoken.OnEnd(() => SoundManager.Instance.StopSound(sound));
        var readAt = GameClock.RealTime + _inputDelay;
        // While a window opens the line cannot be seen yet.
        await Wait.Until(() => _isFinished || IsGone || GameClock.RealTime >= readAt && _box.Active, token);
        if (_isFinished || IsGone)
            return;
        PointAt(line.GuideEffectId, spoken);
        _isRead = true;
        _goOn.Active = CanSkip;
        await Wait.Until(() => _isFinished || IsGone, token);
    }

    // Not before the line is read: the window that it is about may still be opening until then.
    private void PointAt(string? guideId, Lifetime spoken)
    {
        if (guideId is null || !ShortcutManager.Instance.TryGetGuideEffect(guideId, out var guide))
            return;
        guide.OnClickedGuideButton.Listen(spoken, _ => _isFinished = true);
        // A line's hand is advice, also at a button where a mission would hold the player.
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
            _name.Text = StringTable.GetString($"TutorialCharacterName_{line.Character}") ?? "";
            _portrait.Sprite = _figure.Get(figure.SpinePath, Life);
        }
        Place(line, stepsIn: isNewSpeaker);
    }

    private static UIBase? Window => (UIBase?)UIManager.Instance.GetLastOpenedPopup() ?? UIManager.Instance.GetOpenedUI<UILayerPopupBase>();

    // The whole figure would cover too much of a window: there the speaker's face looks over the box.
    private void Place(TutorialStepData line, bool stepsIn)
    {
        var window = Window;
        if (window != _placedBeside)
            _besideThis.Clear();
        _placedBeside = window;
        // What is on it can be seen when it has opened.
        _box.Active = window is null or { State: EState.Opened };
        var (box, words) = (_box.MakeRect(), _words.MakeRect());
        var isFaceBeside = window is not null && _portrait.Owner.Active;
        words.Offset = isFaceBeside ? new Vector2(FaceRoom / 2, 0) : Vector2.Zero;
        words.Extra = isFaceBeside ? new Vector2(-FaceRoom, 0) : Vector2.Zero;
        _box.SetParent(window is null ? _tutorialTextPositionDic.Get(line.TextPosition) : _besideWindow, keepWorld: false);
        (box.Extra, box.Offset) = window switch
        {
            null => (_boxSize, Vector2.Zero),
            UIWindowBase { HasFrame: true } framed => (BelowWindow, TakeRoomBelow(framed)),
            _ => (BesidePanel, FindRoom(line, window)),
        };
        var side = window is null ? _tutorialNpcPositionDic.Get(line.CharacterPosition ?? ETutorialNpcPosition.L) : _faceOnBox;
        if (!stepsIn && _portrait.Owner.Parent == side)
            return;
        _portrait.Owner.SetParent(side, keepWorld: false);
        _stepsIn.Play().Forget();
    }

    // The box's middle, from the screen's. The window makes room for it, for good: else its buttons would move under the finger that ends the
    // speech. News, which pass there, wait.
    private Vector2 TakeRoomBelow(UIWindowBase window)
    {
        if (_box.Active && _besideThis.Count == 0)
        {
            window.StandAbove(Edge + BelowWindow.Y + NameRoom);
            UIToastManager.Instance.ClosePassing();
            _besideThis.Add(UIToastManager.Instance.Hold());
        }
        return (BelowWindow - UIManager.Instance.ScreenSize) / 2 + new Vector2(Edge);
    }

    // The box's middle, from the screen's. Where the line has its place the box would hide what the panel is used with: it goes where it
    // hides least, and of equal places to the nearest.
    private static Vector2 FindRoom(TutorialStepData line, UIBase panel)
    {
        const int Steps = 8;
        // A whole screen's way counts as much as so many covered pixels.
        const float WayCost = 6000;
        var ui = UIManager.Instance;
        // The face rises above the box.
        var size = BesidePanel + new Vector2(0, FaceWidth / 2);
        var reach = (ui.ScreenSize - size) / 2 - new Vector2(Edge);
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
            var cost = taken.CostOf(Covered(place)) + WayCost * Vector2.Distance(place, wanted) / ui.ScreenSize.X;
            if (cost < least)
                (best, least) = (place, cost);
        }
        return best - new Vector2(0, FaceWidth / 4);

        Area Covered(Vector2 middle) => Area.Around((ui.ScreenSize / 2 + middle) * ui.RootCanvas.Scale, size * ui.RootCanvas.Scale);
    }
}
