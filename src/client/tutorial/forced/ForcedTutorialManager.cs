using System.Numerics;
using DataCenter;
using DataCenter.TutorialForced;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>
/// Leads a newcomer through the script `TutorialForced`: template after template, each a row of steps. A step's actions and lines run side
/// by side, and it is over when all are. The server only learns of finished templates, so after any break one begins at its first step.
/// </summary>
public sealed partial class ForcedTutorialManager : VanillaSingleton<ForcedTutorialManager>
{
    private const int MostTries = 3;
    private const int MostReports = 8;
    private const double AnswerSeconds = 3;

    private readonly Dictionary<EForcedTutorialAction, Func<TutorialParameter, CancellationToken, Task>> _actions = [];

    // Each ends with what it is named after; a template's also when it is begun again.
    private readonly Lifetime _tutorial = new(),
        _leading = new(),
        _template = new();
    private TutorialScreen? _screen;
    private bool _isPlacing;

    // The actions of the present step, unless they have been ended from outside.
    private readonly List<(ActionNode Row, Task Done)> _running = [];

    // Set by an action: the order of the step to go on with, or the template to report as cleared at once.
    private int? _jumpTo,
        _clearEarly;

    // Of the running template: the server has been told of it while it goes on; the server has cleared it.
    private bool _isReported,
        _isCleared;

    /// <summary>The player is being led: nothing can be touched but what is pointed at.</summary>
    public bool Force { get; set; }
    public static bool IsLeading => Instance.Force;

    /// <summary>The player is placing a building, and can touch the city for that.</summary>
    public static bool IsPlacing => Instance._isPlacing;

    /// <summary>Null outside the tutorial.</summary>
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

    /// <summary>The tutorial has stopped leading.</summary>
    public Signal FoceTutorialEnd { get; } = new();

    /// <summary>The last touch that ended a line. It may have been meant for the button that comes next.</summary>
    public (Vector2 Point, double At)? TouchOnLine { get; set; }

    /// <summary>The newest enemy on the map that is the player's tutorial's; 0 before the first.</summary>
    public long LatestTutorialNpcObjectId { get; private set; }

    /// <summary>The running template plays on the tutorial's own field.</summary>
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
            Disposables.Add(_leading);
            Disposables.Add(_template);
            Disposables.Add(_tutorial);
        }
        Begin(first, skips: false);
    }

    /// <summary>
    /// The tutorial goes exactly one template on, whatever the result says and also when nobody has asked: a refusal must not hold a
    /// newcomer up. An answer for a template that lies behind means nothing.
    /// </summary>
    public void SC_CLEAR_TUTORIAL_FORCED(SC_CLEAR_TUTORIAL_FORCED message) => _isCleared |= !IsClearedTutorial(message.templateId);

    /// <summary>The template lies behind the running one. False outside the tutorial.</summary>
    public bool IsClearedTutorial(int tutorialTemplateId)
    {
        var row = CurrentTemplate;
        while (row is not null && row.TemplateId != tutorialTemplateId)
            row = Script.GetDataNodeByIndex(row.NextTemplateId);
        return CurrentTemplate is not null && row is null;
    }

    /// <summary>The server has put the tutorial's enemy on the map, which ends one of the actions that the step waits for.</summary>
    public void SC_TUTORIAL_FORCED_NPCSPAWN(SC_TUTORIAL_FORCED_NPCSPAWN message)
    {
        if (message.result == EResultCS.Success)
            EndWaitAction(static _ => true);
    }

    /// <summary>Ends the step's action of that name which points at that guide, if it still waits.</summary>
    public void ClearStep(EForcedTutorialAction action, string guideId) =>
        EndWaitAction(row => row.Action == action.ToString() && new TutorialParameter(row.Parameter)[1] == guideId);

    /// <summary>Does one action of the script, while the tutorial runs. Ends when the action has.</summary>
    public Task TutorialAction(EForcedTutorialAction action, string? parameter, CancellationToken token) =>
        _actions[action](new TutorialParameter(parameter), token);

    public void UpdateLatestTutorialNpc(long objectId) => LatestTutorialNpcObjectId = objectId;

    /// <summary>Goes on with the last template, which puts everything back from any state.</summary>
    public void CheatTutorialClear()
    {
        if (CurrentTemplate is not null && Script.DataList is [.., var lastButOne, var last] && CurrentTemplate != last)
            Begin(lastButOne, skips: true);
    }

    /// <summary>Escape never skips a step: it asks whether to quit, or takes that question back.</summary>
    public static void AndroidBack()
    {
        if (TutorialScreen.IsInterrupted)
            Windows.GetLastOpenedPopup()!.NavigationBack();
        else
            Windows.OpenPopupAsync<UIPopupBase>("UISimpleExitPopup", popup => popup.SubscribeButtonEvents(_ => Runtime.Current.Quit()));
    }

    private void Begin(DataNode first, bool skips)
    {
        _tutorial.Clear();
        _template.Clear();
        _tutorial.Run(token => Run(first, skips, token));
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

    // The first template that leaves the battle's field is the last one of the battle.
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

    // Answers the template to report. One that gets stuck is begun again, and at last passed over: the player is never locked in.
    private async Task<int> PlayUntilDone(DataNode row, CancellationToken token)
    {
        for (var tries = 0; tries < MostTries && !_isCleared; tries++)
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
            _template.Clear();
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
        _template.Clear();
    }

    private async Task PlayStep(StepNode step, CancellationToken token)
    {
        using var lifetime = _template.Add(new Lifetime());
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

    // False when the server stays silent time after time. Whatever it answers counts as an answer.
    private async Task<bool> Report(int templateId, CancellationToken token)
    {
        for (var tries = 0; tries < MostReports && !_isCleared; tries++)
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
        return _screen ??= TutorialScreen.Open(_leading);
    }

    // Until the handle is disposed.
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
        _leading.Clear();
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
