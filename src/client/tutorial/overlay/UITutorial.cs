using System.Numerics;
using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>A speaker and a line over the whole screen. It takes every touch; one after the first second ends the line.</summary>
public sealed class UITutorial : UIWidget, IStaysInTutorial, ITakesClick
{
    // Canvas units.
    private const float Edge = 14,
        FaceWidth = 112;

    private static readonly Vector2 BesideWindow = new(548, 112);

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
    private bool _isFinished;
    private GuideEffect? _pointedAt;
    private Vector2 _boxSize;
    private UIBase? _placedBeside;

    public TutorialStepData? StepData { get; private set; }

    /// <summary>A touch would end the line now.</summary>
    public bool CanSkip => _goOn.Active;

    /// <summary>Shows the lines one after another, and is gone when the last is finished or the token ends.</summary>
    public static async Task Play(IEnumerable<TutorialStepData> lines, CancellationToken token)
    {
        if (!lines.Any() || await UIManager.Instance.CreateTutorialAsync<UITutorial>() is not { } overlay)
            return;
        try
        {
            foreach (var line in lines)
            {
                token.ThrowIfCancellationRequested();
                if (overlay.IsGone)
                    return;
                await overlay.Say(line, token);
            }
        }
        finally
        {
            if (!IsExiting && !overlay.IsGone)
                overlay.Close();
        }
    }

    public override bool NavigationBack() => _isFinished = true;

    // A touch on the button that is pointed at also presses it.
    void ITakesClick.OnClick(Finger finger)
    {
        _isFinished |= CanSkip;
        if (_pointedAt.OrNull()?.GetGuideButton() is { IsActive: true } button && button.RectTransform.OnScreen.Contains(finger.Point))
            ((ITakesClick)button).OnClick(finger);
    }

    // A window may open, or go, while the line is read.
    protected override void OnLateFrame()
    {
        if (StepData is { } line && (Window != _placedBeside || !_box.Active && Window is { State: EState.Opened }))
            Place(line, stepsIn: false);
    }

    protected override void CacheComponents()
    {
        base.CacheComponents();
        _boxSize = _box.MakeRect().Extra;
    }

    private bool IsGone => IsDead || IsClosingOrClosed;

    private async Task Say(TutorialStepData line, CancellationToken token)
    {
        using var spoken = new Lifetime();
        Show(line);
        SoundManager.Instance.PlaySound(line.SoundId ?? "tutorial_line");
        if (line.SoundId is { } sound)
            spoken.OnEnd(() => SoundManager.Instance?.StopSound(sound));
        var readAt = GameClock.RealTime + _inputDelay;
        await Wait.Until(() => _isFinished || IsGone || GameClock.RealTime >= readAt, token);
        if (_isFinished || IsGone)
            return;
        _goOn.Active = true;
        PointAt(line.GuideEffectId, spoken);
        await Wait.Until(() => _isFinished || IsGone, token);
    }

    // Not before the line is read: the window that it is about may still be opening until then.
    private void PointAt(string? guideId, Lifetime spoken)
    {
        if (guideId is null || !ShortcutManager.Instance.TryGetGuideEffect(guideId, out var guide))
            return;
        guide.OnClickedGuideButton.Listen(spoken, _ => _isFinished = true);
        guide.PlayGuideEffect();
        _pointedAt = guide;
        spoken.OnEnd(() =>
        {
            _pointedAt = null;
            IndicatorManager.Instance?.DeactiveGuideHolder();
        });
    }

    private void Show(TutorialStepData line)
    {
        var isNewSpeaker = (StepData?.Character, StepData?.CharacterPosition) != (line.Character, line.CharacterPosition);
        var figure = DataContext.Tables.UICharacterSpine.GetDataNode(line.Character ?? "");
        StepData = line;
        _isFinished = false;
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

    // The whole figure would cover too much of a window: there the speaker's face looks over the box, which lies where it hides least.
    private void Place(TutorialStepData line, bool stepsIn)
    {
        var window = Window;
        _placedBeside = window;
        // What is on it can be seen when it has opened.
        _box.Active = window is null or { State: EState.Opened };
        var (box, words) = (_box.MakeRect(), _words.MakeRect());
        var isFaceBeside = window is not null && _portrait.Owner.Active;
        words.Offset = isFaceBeside ? new Vector2(FaceWidth / 2, 0) : Vector2.Zero;
        words.Extra = isFaceBeside ? new Vector2(-FaceWidth, 0) : Vector2.Zero;
        box.Extra = window is null ? _boxSize : BesideWindow;
        _box.SetParent(window is null ? _tutorialTextPositionDic.Get(line.TextPosition) : _besideWindow, keepWorld: false);
        box.Offset = window is null ? Vector2.Zero : FindRoom(line, window);
        var side = window is null ? _tutorialNpcPositionDic.Get(line.CharacterPosition ?? ETutorialNpcPosition.L) : _faceOnBox;
        if (!stepsIn && _portrait.Owner.Parent == side)
            return;
        _portrait.Owner.SetParent(side, keepWorld: false);
        _stepsIn.Play().Forget();
    }

    // The box's middle, from the screen's.
    private static Vector2 FindRoom(TutorialStepData line, UIBase window)
    {
        var (ui, taken) = (UIManager.Instance, new TakenRoom(window.Owner));
        if (line.GuideEffectId is { } id && TutorialScreen.Registered(id)?.GetGuideButton() is { } meant)
            taken.Keep(meant.RectTransform.OnScreen);
        var scale = ui.RootCanvas.Scale;
        // The face rises above the box.
        var size = BesideWindow + new Vector2(0, FaceWidth / 2);
        var reach = (ui.ScreenSize - size) / 2 - new Vector2(Edge);
        var places =
            from y in (float[])[-1, 1]
            from x in (float[])
                [line.TextPosition == ETutorialTextPosition.LR ? 1 : -1, 0, line.TextPosition == ETutorialTextPosition.LR ? -1 : 1]
            select new Vector2(x, y) * reach;
        var middle = places.MinBy(place => taken.CostOf(Area.Around((ui.ScreenSize / 2 + place) * scale, size * scale)));
        return middle - new Vector2(0, FaceWidth / 4);
    }
}
