using System.Numerics;
using DataCenter;
using DataCenter.TutorialForced;
using R3;

namespace Verdanth;

/// <summary>
/// Leads a newcomer through the script `TutorialForced`: template after template, each a row of steps. A step's actions and lines run side
/// by side, and the step ends when all of them have. The server only learns of finished templates, so after a restart the unfinished one
/// begins at its first step.
/// </summary>
public sealed partial class ForcedTutorialManager : VanillaSingleton<ForcedTutorialManager>
{
    private const int MaxTries = 3;
    private const int MaxReports = 8;
    private const double AnswerSeconds = 3;

    private readonly Dictionary<EForcedTutorialAction, Func<TutorialParameter, CancellationToken, Task>> _actions = [];

    // A template is one part of the tutorial's script. `_templateLife` ends when the running template ends or is begun again.
    private readonly Lifetime _tutorialLife = new(),
        _leadingLife = new(),
        _templateLife = new();
    private TutorialScreen? _screen;
    private bool _isPlacing;

    // The present step's actions. `EndWaitAction` removes those that the step need no longer wait for.
    private readonly List<(ActionNode Row, Task Done)> _running = [];

    // The number of the step to go on with, when an action has set one; else null.
    private int? _jumpTo;

    // The id of the template to report as finished at once, when an action has set one; else null.
    private int? _clearEarly;

    // Whether the server has been told that the running template is finished. A won battle is reported while its template goes on.
    private bool _isReported;

    // Whether the server has confirmed that the running template is over.
    private bool _isCleared;

    /// <summary>Whether the player is being led. Nothing can be touched then but what the tutorial points at.</summary>
    public bool Force { get; set; }
    public static bool IsLeading => Instance.Force;

    /// <summary>Whether the player is placing a building, and can touch the city for that.</summary>
    public static bool IsPlacing => Instance._isPlacing;

    /// <summary>The part of the script that is running; null outside the tutorial.</summary>
    public DataNode? CurrentTemplate
    {
        get;
        private set
        {
            field = value;
            IsFieldTutorialReactive.Value = value is { FieldTutorial: true };
        }
    }

    public int CurrentOrder { get; private set; }

    /// <summary>Raised when the tutorial has stopped leading the player.</summary>
    public Signal FoceTutorialEnd { get; } = new();

    /// <summary>
    /// The position and time of the last touch that ended a spoken line. The touch may have been meant for the button that comes next.
    /// </summary>
    public (Vector2 Point, double At)? TouchOnLine { get; set; }

    /// <summary>The id of the newest enemy on the map that belongs to this player's tutorial; 0 before the first.</summary>
    public long LatestTutorialNpcObjectId { get; private set; }

    /// <summary>Whether the running template plays on the tutorial's own field.</summary>
    public ReactiveProperty<bool> IsFieldTutorialReactive { get; } = new();

    private static Root Script => DataContext.Tables.TutorialForced;
    private static UIManager Windows => UIManager.Instance;
    private bool IsTemplateLeft => _clearEarly is not null || _isCleared && !_isReported;
    private bool IsStepLeft => _jumpTo is not null || IsTemplateLeft;

    public void SC_TUTORIAL_FORCED_DATA(SC_TUTORIAL_FORCED_DATA message)
    {
        if (Script.GetDataNodeByIndex(message.currentTemplateId) is not { } first)
            return;
        if (first == Script.DataList[^1] && message.lastClearTemplateId == first.TemplateId)
            return;
        if (_actions.Count == 0)
        {
            AddInterfaceActions();
            AddCityActions();
            AddFieldActions();
            Disposables.Add(_leadingLife);
            Disposables.Add(_templateLife);
            Disposables.Add(_tutorialLife);
        }
        Begin(first, skips: false);
    }

    /// <summary>
    /// Lets the next template begin, even if the server refuses to count this one as finished: a newcomer must not be held up. If the
    /// server sends this unasked, the running template ends early. Replies for earlier templates are ignored.
    /// </summary>
    public void SC_CLEAR_TUTORIAL_FORCED(SC_CLEAR_TUTORIAL_FORCED message) => _isCleared |= !IsClearedTutorial(message.templateId);

    /// <summary>Whether the template comes before the running one. False outside the tutorial.</summary>
    public bool IsClearedTutorial(int tutorialTemplateId)
    {
        var row = CurrentTemplate;
        while (row is not null && row.TemplateId != tutorialTemplateId)
            row = Script.GetDataNodeByIndex(row.NextTemplateId);
        return CurrentTemplate is not null && row is null;
    }

    /// <summary>The server has put the tutorial's enemy on the map. This ends the first action for which the step still waits.</summary>
    public void SC_TUTORIAL_FORCED_NPCSPAWN(SC_TUTORIAL_FORCED_NPCSPAWN message)
    {
        if (message.result == EResultCS.Success)
            EndWaitAction(static _ => true);
    }

    /// <summary>
    /// Ends the action of that kind that waits for the player to press the button `guideId`, if there is one in the present step.
    /// </summary>
    public void ClearStep(EForcedTutorialAction action, string guideId) =>
        EndWaitAction(row => row.Action == action.ToString() && new TutorialParameter(row.Parameter)[1] == guideId);

    /// <summary>Runs one action of the script, and ends when the action has. To be called only while the tutorial runs.</summary>
    public Task TutorialAction(EForcedTutorialAction action, string? parameter, CancellationToken token) =>
        _actions[action](new TutorialParameter(parameter), token);

    public void UpdateLatestTutorialNpc(long objectId) => LatestTutorialNpcObjectId = objectId;

    /// <summary>Skips to the last template, which shows and unlocks everything again.</summary>
    public void CheatTutorialClear()
    {
        if (CurrentTemplate is not null && Script.DataList is [.., var lastButOne, var last] && CurrentTemplate != last)
            Begin(lastButOne, skips: true);
    }

    /// <summary>Handles Escape: asks whether to quit, or closes that question. Escape never skips a step.</summary>
    public static void AndroidBack()
    {
        if (TutorialScreen.IsInterrupted)
            Windows.GetLastOpenedPopup()!.NavigationBack();
        else
            Windows.OpenPopupAsync<UIPopupBase>("UISimpleExitPopup", popup => popup.SubscribeButtonEvents(_ => Runtime.Current.Quit()));
    }

    private void Begin(DataNode first, bool skips)
    {
        _tutorialLife.Clear();
        _templateLife.Clear();
        _tutorialLife.Run(token => Run(first, skips, token));
    }

    private async Task Run(DataNode first, bool skips, CancellationToken token)
    {
        var battles = ForcedTutorialBattleManager.Instance;
        CurrentTemplate = first;
        Force = true;
        battles.OnChangedTutorialData(IsBattleAhead(first));
        await Wait.Until(static () => GameManager.Instance.IsEndLogin, token);
        Lead().Curtain.Cover = first.FieldTutorial ? 1 : 0;
        await Wait.Until(
            static () =>
                VillageManager.Instance.MyVillageInitialized && !TimeJobManager.Instance.IsWaitingForCity && Hud is not null || IsInPub,
            token
        );
        for (var row = first; row is not null; row = Script.GetDataNodeByIndex(row.NextTemplateId))
        {
            CurrentTemplate = row;
            (_isReported, _isCleared) = (false, false);
            battles.OnChangedTutorialData(IsBattleAhead(row));
            var finished = skips && row == first ? row.TemplateId : await PlayUntilDone(row, token);
            if (!await Report(finished, token))
            {
                GameStarter.FlushGameState(FlushGameStateParam.Reconnect()).Forget();
                return;
            }
            if (skips && row == first)
                await ClearScreen(token);
        }
        CurrentTemplate = null;
        Windows.TutorialEnd();
        Release();
        battles.OnChangedTutorialData(isBattleAhead: false);
        AllianceManager.Instance.ActiveAllianceRecommendSystem(EAllianceRecommendActiveReason.TutorialDone);
    }

    // Whether the template is part of the tutorial's battle, or comes before it. The battle's last template is the first one that leaves
    // its field.
    private static bool IsBattleAhead(DataNode row)
    {
        var leaves = Array.FindIndex(
            Script.DataList,
            static one =>
                one.StepList.SelectMany(static step => step.ActionList)
                    .Any(static action => action.Action == nameof(EForcedTutorialAction.TutorialCityMoveOut))
        );
        return Array.IndexOf(Script.DataList, row) <= leaves;
    }

    // Plays a template, and returns the id to report as finished: the template's own, unless the script has set another (`_clearEarly`). A
    // template that gets stuck is begun again, and in the end skipped, so that the player is never locked in.
    private async Task<int> PlayUntilDone(DataNode row, CancellationToken token)
    {
        for (var tries = 0; tries < MaxTries && !_isCleared; tries++)
        {
            try
            {
                Lead();
                await PlayTemplate(row, token);
                if (_isCleared && !_isReported)
                    await ClearScreen(token);
                return _clearEarly ?? row.TemplateId;
            }
            catch (Exception e) when (!token.IsCancellationRequested)
            {
                Log.Warning($"Tutorial {row.Id}, step {CurrentOrder}, begins again: {e}");
            }
            _templateLife.Clear();
            await ClearScreen(token);
        }
        return row.TemplateId;
    }

    private async Task PlayTemplate(DataNode row, CancellationToken token)
    {
        (CurrentOrder, _jumpTo, _clearEarly) = (1, null, null);
        while (!IsTemplateLeft && Array.Find(row.StepList, one => one.Order == CurrentOrder) is { } step)
        {
            await PlayStep(step, token);
            CurrentOrder = _jumpTo ?? CurrentOrder + 1;
            _jumpTo = null;
        }
        _templateLife.Clear();
    }

    private async Task PlayStep(StepNode step, CancellationToken token)
    {
        using var lifetime = _templateLife.Add(new Lifetime());
        _running.Clear();
        foreach (var action in step.ActionList.TakeWhile(_ => !IsStepLeft))
            _running.Add((action, TutorialAction(Enum.Parse<EForcedTutorialAction>(action.Action), action.Parameter, lifetime.Token)));
        if (IsStepLeft)
            return;
        var lines = UITutorial.Play(step.ConversationList.Select(TutorialStepData.Of), lifetime.Token);
        await Wait.Until(() => IsStepLeft || Failed() is not null || Tasks().All(static one => one.IsCompleted), token);
        token.ThrowIfCancellationRequested();
        if (Failed() is { } failed)
            await failed;

        IEnumerable<Task> Tasks() => _running.Select(static one => one.Done).Append(lines);
        Task? Failed() => Tasks().FirstOrDefault(static one => one.IsFaulted);
    }

    private void EndWaitAction(Predicate<ActionNode> isMeant)
    {
        var place = _running.FindIndex(one => !one.Done.IsCompleted && isMeant(one.Row));
        if (place >= 0)
            _running.RemoveAt(place);
    }

    private void Tell(int templateId)
    {
        _isReported = true;
        NetworkManager.Instance.SendToServer(new CS_CLEAR_TUTORIAL_FORCED { templateId = templateId });
    }

    // Reports a template as finished until the server answers; a refusal counts as an answer too. False when the server never answers.
    private async Task<bool> Report(int templateId, CancellationToken token)
    {
        for (var tries = 0; tries < MaxReports && !_isCleared; tries++)
        {
            Tell(templateId);
            var askAgainAt = GameClock.RealTime + AnswerSeconds;
            await Wait.Until(() => _isCleared || GameClock.RealTime >= askAgainAt, token);
        }
        return _isCleared;
    }

    private async Task ClearScreen(CancellationToken token)
    {
        Windows.TutorialAllClose();
        ConstructionManager.Instance.OnBuildCancelBtnClicked();
        EarlyWarningManager.Instance.CategoryRotation.DeactiveOrCancelEffect();
        ForcedTutorialBattleManager.Instance.Clear();
        await LeaveBattleField(token);
        if (Hud is null)
            _ = UISceneManager.Instance.OpenScene("DefaultScene");
    }

    private TutorialScreen Lead()
    {
        Force = true;
        return _screen ??= TutorialScreen.Open(_leadingLife);
    }

    // Lets the player place a building until the returned lifetime is disposed.
    private Lifetime LetPlace()
    {
        var placing = new Lifetime();
        View.ZoomLocks.Take(placing, nameof(LetPlace));
        _isPlacing = true;
        _screen.OrNull()?.Owner.SetActiveSafe(false);
        placing.OnEnd(() =>
        {
            _isPlacing = false;
            _screen.OrNull()?.Owner.SetActiveSafe(true);
        });
        return placing;
    }

    private void Release()
    {
        Force = false;
        _screen = null;
        _leadingLife.Clear();
        FoceTutorialEnd.Raise();
    }

    private void On(EForcedTutorialAction action, Func<TutorialParameter, CancellationToken, Task> run) => _actions.Add(action, run);

    private void On(EForcedTutorialAction action, Action<TutorialParameter> run) =>
        On(
            action,
            (parameter, _) =>
            {
                run(parameter);
                return Task.CompletedTask;
            }
        );
}
