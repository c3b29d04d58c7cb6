using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>A speaker and a line over the whole screen. It takes every touch; one after the first second ends the line.</summary>
public sealed class UITutorial : UIWidget, IStaysInTutorial, ITakesClick
{
    private readonly AssetSlot<Sprite> _figure = new();

    [Required]
    private Picture _portrait = null!;

    [Required]
    private SceneObject _box = null!,
        _namePlate = null!,
        _goOn = null!;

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
        _box.SetParent(_tutorialTextPositionDic.Get(line.TextPosition), keepWorld: false);
        if (figure is null || !isNewSpeaker)
            return;
        _name.Text = StringTable.GetString($"TutorialCharacterName_{line.Character}") ?? "";
        _portrait.Sprite = _figure.Get(figure.SpinePath, Life);
        _portrait.Owner.SetParent(_tutorialNpcPositionDic.Get(line.CharacterPosition ?? ETutorialNpcPosition.L), keepWorld: false);
        _stepsIn.Play().Forget();
    }
}
