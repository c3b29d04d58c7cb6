using System.Numerics;
using DataCenter;
using R3;
using ToastRow = DataCenter.UIToast.DataNode;

namespace Verdanth;

/// <summary>
/// Shows short messages that go away by themselves: `UIToastManager.Instance.ShowToast("BuildLineActivation")`. The table UIToast sets the
/// height of each on the screen. Each height has room for two toasts, and a third one replaces the older; the highest has room for one.
/// </summary>
public sealed partial class UIToastManager : ComponentSingleton<UIToastManager>
{
    // The pause between one toast and the next, when several are waiting.
    private const int FramesBetweenToasts = 20;
    private const int _maxActiveToastCount = 2;

    // How far a toast slides down for a newer one, as a fraction of the screen's height.
    private const float SlideBy = 0.15f;
    private const double SlideSeconds = 0.2;

    // The least gap between a toast and what it must not cover, in canvas units.
    private const float LeastGap = 4;

    // The height of the border of a window's frame, in canvas units. Nothing is written there, so a message may lie over it.
    private const float FrameBorder = 14;

    // The height of the ornament above a window's title, in canvas units.
    private const float CrownHeight = 24;

    // The size of a toast with rewards, in canvas units.
    private static readonly Vector2 RewardSize = new(400, 64);

    private readonly record struct ToastMesssage(ToastRow Row, Action<UIWidgetToastBase> OpenAction, object? Subject);

    private static readonly EToastPosition[] Positions = Enum.GetValues<EToastPosition>();

    // Toasts that nobody should miss: they wait until the player is back on the main screen.
    private static readonly string[] FinishedBuildings =
        ["BuildingCompeleteUpgrade", "BuildingCompeleteFirst", "BuildingCompeleteFirstLevel"],
        Conquests = ["SuccessFirstOccupation", "SuccessOccupation_Neutral", "SuccessOccupation"],
        EndsOfAttacks = ["AttackEnded_Win", "AttackEnded_Lose", "AttackEnded_Draw", "CityRaided", "CityRaided_Held"];

    // The height of each position, as a fraction of the screen's height from below.
    private static readonly Dictionary<EToastPosition, float> _predefAnchorY = new()
    {
        [EToastPosition.Highest] = 0.9f,
        [EToastPosition.TopHigh] = 0.8f,
        [EToastPosition.TopMid] = 0.7f,
        [EToastPosition.TopLow] = 0.6f,
        [EToastPosition.Center] = 0.5f,
    };

    // The left and right end of the strip that a toast fills, as fractions of the screen's width. A custom toast has a width of its own.
    private static readonly Dictionary<EToastSize, (float Start, float End)> _predefAnchorX = new()
    {
        [EToastSize.Large] = (0, 1),
        [EToastSize.Middle] = (0.25f, 0.75f),
        [EToastSize.Small] = (0.4f, 0.6f),
        [EToastSize.Custom] = (0.5f, 0.5f),
    };

    // The toasts that are shown at each height, the oldest first.
    private readonly Dictionary<EToastPosition, List<UIWidgetToastBase>> _activeToastQueue = Positions.ToDictionary(
        static position => position,
        static _ => new List<UIWidgetToastBase>()
    );
    private readonly Dictionary<EToastPosition, List<ToastMesssage>> _pendingToastQueue = Positions.ToDictionary(
        static position => position,
        static _ => new List<ToastMesssage>()
    );
    private readonly List<UIWidgetToastBase> _pendingDeleteList = [],
        _visible = [];

    // What toasts must not cover: `_keptFree` was named by other code, `_titles` is collected anew in each frame.
    private readonly List<SceneObject> _keptFree = [],
        _titles = [];

    // The newest open window, also while it closes: messages stay below it until it has gone.
    private UIWindowBase? _window;
    private long _nextCheck;
    private int _holds,
        _newsHolds;

    /// <summary>
    /// Shows a toast with the text `message`, or else with its usual text. What players wrote must go through `Markup.Literal` first.
    /// </summary>
    public void ShowToast([RowOf("UIToast")] string id, string? message = null, Action<UIToastMessage>? openAction = null)
    {
        var text = message ?? StringTable.GetUIToastTextString(id);
        ShowToast<UIToastMessage>(
            id,
            toast =>
            {
                toast.SetData(text);
                openAction?.Invoke(toast);
            }
        );
    }

    /// <summary>Shows a toast with its usual text, into which the values are put.</summary>
    public void ShowToastFormat([RowOf("UIToast")] string id, params object?[] values) =>
        ShowToast(id, StringUtil.SafeFormat(StringTable.GetUIToastTextString(id), values));

    /// <summary>
    /// Shows a toast about something that changes. Older toasts with the same id and subject are dropped if they still wait.
    /// </summary>
    public void ShowLatestToast(object subject, [RowOf("UIToast")] string id, params object?[] values)
    {
        DropWaiting(message => message.Row.Id == id && message.Subject == subject);
        var text = StringUtil.SafeFormat(StringTable.GetUIToastTextString(id), values);
        ShowToast<UIToastMessage>(id, toast => toast.SetData(text), subject);
    }

    /// <summary>Shows a toast that has more than a text. `openAction` fills it before anybody sees it.</summary>
    public void ShowToast<T>([RowOf("UIToast")] string id, Action<T>? openAction = null, object? subject = null)
        where T : UIWidgetToastBase
    {
        var row = DataContext.Tables.UIToast.GetDataNode(id) ?? throw new NullReferenceException(id + " is not in UIToast.xml");
        // During a stage of the adventure, news are kept for later, but only the latest toast with each id. So are conquests while a window
        // is open. Finished buildings are all kept.
        var comesInStage = IsNews(row.Position) && AdventureFieldStateMachine.Current is not null;
        if (comesInStage && !FinishedBuildings.Contains(id) || Conquests.Contains(id) && !IsMainScreenFree)
            CloseToast(id);
        _pendingToastQueue[row.Position]
            .Add(
                new ToastMesssage(
                    row,
                    toast =>
                    {
                        if (toast is T typed)
                            openAction?.Invoke(typed);
                    },
                    subject
                )
            );
    }

    public void ShowSystemToast(string message, EToastPosition position) => ShowToast($"SystemNotice_{position}", message);

    public bool IsActiveToastQueueEmpty(EToastPosition position) => _activeToastQueue[position].Count == 0;

    /// <summary>Whether the toast that is shown at that position allows no other one beside it.</summary>
    public bool IsMessageUnique(EToastPosition position) => _activeToastQueue[position] is [{ IsUnique: true }, ..];

    /// <summary>Closes the newest toast at the topmost position that shows any. Returns false when there is none.</summary>
    public bool NavigationBack()
    {
        foreach (var position in Positions)
        {
            var active = _activeToastQueue[position];
            active.RemoveAll(IsGone);
            if (active.Count == 0)
                continue;
            var newest = active[^1];
            active.Remove(newest);
            newest.Close();
            return true;
        }
        return false;
    }

    /// <summary>Closes all toasts that would go away by themselves.</summary>
    public void ClosePassing()
    {
        foreach (var toast in FindVisible().ToArray())
            if (!toast.IsTouchExit)
                toast.Close();
    }

    /// <summary>Holds all further toasts back until the returned token is disposed.</summary>
    public IDisposable Hold()
    {
        _holds++;
        return Disposable.Create(() => _holds--);
    }

    /// <summary>Holds news and rewards back until the returned token is disposed, so that they do not disturb the end of a fight.</summary>
    public IDisposable HoldNews()
    {
        _newsHolds++;
        return Disposable.Create(() => _newsHolds--);
    }

    /// <summary>
    /// Keeps toasts from covering this object until the returned token is disposed. Does not apply while a window is open.
    /// </summary>
    public IDisposable KeepFree(SceneObject read)
    {
        _keptFree.Add(read);
        return Disposable.Create(() => _keptFree.Remove(read));
    }

    /// <summary>Closes the toasts with that id, and drops those that still wait.</summary>
    public void CloseToast([RowOf("UIToast")] string id)
    {
        DropWaiting(message => message.Row.Id == id);
        foreach (var toast in FindVisible().ToArray())
            if (toast.Node?.Id == id)
                toast.Close();
    }

    private void DropWaiting(Predicate<ToastMesssage> isMeant)
    {
        foreach (var waiting in _pendingToastQueue.Values)
            waiting.RemoveAll(isMeant);
    }

    // Returns the visible toasts, the newest at each screen position first. The next call fills the same list anew.
    private List<UIWidgetToastBase> FindVisible()
    {
        _visible.Clear();
        foreach (var active in _activeToastQueue.Values)
            for (var i = active.Count - 1; i >= 0; i--)
                if (!IsGone(active[i]))
                    _visible.Add(active[i]);
        return _visible;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        // The name of the land would cover the title of the panel that has opened.
        UIManager.Instance.OnLayerPopupOpenSubject.Subscribe(Life, _ => CloseToast("CameraNotice_FieldView"));
    }

    protected override void OnFrame()
    {
        // The first of several waiting toasts is shown at once, and each further one `FramesBetweenToasts` later.
        if (GameClock.Frame >= _nextCheck && ShowWaiting())
            _nextCheck = GameClock.Frame + FramesBetweenToasts;
        KeepReadable();
    }

    /// <summary>Removes toasts that have ended, and shows the next one at each screen position.</summary>
    [Listed]
    public void ForceUpdate() => ShowWaiting();

    // Removes toasts that have ended, and shows the next one at each screen position. Returns whether any was shown.
    private bool ShowWaiting()
    {
        foreach (var active in _activeToastQueue.Values)
        {
            foreach (var toast in active)
                if (toast.IsDeleteMe)
                    _pendingDeleteList.Add(toast);
            active.RemoveAll(IsGone);
        }
        foreach (var toast in _pendingDeleteList)
            toast.OrNull()?.Close();
        _pendingDeleteList.Clear();
        if (_holds > 0)
            return false;
        var hasShown = false;
        foreach (var position in Positions)
            if (
                !IsMessageUnique(position)
                && IsAllowed(position)
                && HasRoom(position)
                && TryTake(_pendingToastQueue[position], out var message)
            )
            {
                InternalShowToast(message);
                hasShown = true;
            }
        return hasShown;
    }

    // Takes the first toast that can be shown now. Those that must wait keep their places.
    private bool TryTake(List<ToastMesssage> waiting, out ToastMesssage message)
    {
        for (var i = 0; i < waiting.Count; i++)
        {
            message = waiting[i];
            if (HasToWait(message.Row))
                continue;
            waiting.RemoveAt(i);
            return true;
        }
        message = default;
        return false;
    }

    private bool HasToWait(ToastRow row) =>
        _newsHolds > 0 && (IsNews(row.Position) || row.Id == UIRewardSystem.Instance.ToastId)
        || row.Id == UIRewardSystem.Instance.ToastId && HidesPortrait(row.Position)
        || !IsMainScreenFree && (FinishedBuildings.Contains(row.Id) || Conquests.Contains(row.Id) || EndsOfAttacks.Contains(row.Id));

    // Whether a toast with rewards would cover the portraits of troops that fight. Over a window or on another screen, rewards are shown at
    // once.
    private static bool HidesPortrait(EToastPosition position)
    {
        if (!IsMainScreenFree)
            return false;
        var place = Screen.Size * new Vector2(0.5f, _predefAnchorY[position]);
        return FightCover.Current.MeasurePortraits(Area.Around(place, RewardSize * UIManager.Instance.RootCanvas.Scale)) > 0;
    }

    private static bool IsMainScreenFree =>
        UISceneManager.Instance.IsCurrentUISceneOfType<UIHUD>() && UIManager.Instance.GetLastOpenedPopup() is null;

    private static bool IsNews(EToastPosition position) => position <= EToastPosition.TopHigh;

    // Whether toasts can be shown at that height now. News, which are shown high up, wait until the player is in the game and out of an
    // adventure's stage.
    private static bool IsAllowed(EToastPosition position) =>
        !IsNews(position) || UISceneManager.Instance.CurrentUIScene is not UILoginScene && AdventureFieldStateMachine.Current is null;

    // Whether there is room for another toast at that height. At the highest one, toasts are shown one after another. Over a window, news
    // are shown only when no other toast is.
    private bool HasRoom(EToastPosition position) =>
        !IsNews(position)
        || (position != EToastPosition.Highest || IsActiveToastQueueEmpty(position))
            && (UIManager.Instance.GetLastOpenedPopup() is null || !IsAnyActive());

    // Called in every frame, so this uses the dictionary's own enumerator, which needs no memory.
    private bool IsAnyActive()
    {
        foreach (var active in _activeToastQueue.Values)
            if (active.Count > 0)
                return true;
        return false;
    }

    // Moves the toasts, from the top down, so that none covers a title or the toast above it. Called in every frame, so it must not
    // allocate memory.
    private void KeepReadable()
    {
        if (_window is not { IsDead: false, State: UIBase.EState.Closing })
            _window = UIManager.Instance.GetLastOpenedPopup();
        if (!IsAnyActive())
            return;
        var window = _window;
        if (window is not null)
            PassBelow(window);
        var (titleFoot, titleTop) = FindTitles(window);
        var free = UIManager.Instance.ScreenSize.Y;
        var visible = FindVisible();
        visible.Sort(static (one, other) => other.HighestTop.CompareTo(one.HighestTop));
        foreach (var toast in visible)
        {
            if (window is not null && !toast.HasOwnPlace)
                continue;
            var top = Math.Min(toast.HighestTop, free);
            if (window is null)
            {
                if (CoversTitle(toast, top))
                    top = titleFoot - LeastGap;
                top = StepBelowKept(toast, top);
            }
            else if (top > titleFoot && top - toast.Height < titleTop)
                top = titleTop + CrownHeight + toast.Height;
            toast.LowerTo(top, window is null ? FindStepAside(toast, top) : 0);
            free = top - toast.Height - LeastGap;
        }
    }

    // The lowest and the highest edge of the titles that must stay readable, in canvas units; 0 when there are none.
    private (float Foot, float Top) FindTitles(UIWindowBase? window)
    {
        _titles.Clear();
        if (window is null)
            UISceneManager.Instance.CurrentUIScene.OrNull()?.AddKeptFree(_titles);
        else if (window.KeptFree is { } title)
            _titles.Add(title);
        var (foot, top) = (float.MaxValue, 0f);
        foreach (var one in _titles)
        {
            if (!one.ActiveInTree)
                continue;
            var area = one.MakeRect().OnScreen;
            (foot, top) = (Math.Min(foot, area.Y), Math.Max(top, area.Top));
        }
        var unit = UIManager.Instance.RootCanvas.Scale;
        return foot == float.MaxValue ? default : (foot / unit, top / unit);
    }

    // Shows only the latest toast, below what the window shows: there is room for one line between that and the screen's lower edge.
    private void PassBelow(UIWindowBase window)
    {
        UIWidgetToastBase? latest = null;
        foreach (var toast in FindVisible())
            if (!toast.HasOwnPlace && (latest is null || toast.ShownIn > latest.ShownIn))
                latest = toast;
        foreach (var toast in _visible)
            if (!toast.HasOwnPlace && toast != latest)
                Drop(_activeToastQueue[toast.Node!.Position], toast);
        latest?.PassBelow(window.Foot + FrameBorder);
    }

    private float StepBelowKept(UIWidgetToastBase toast, float top)
    {
        foreach (var read in _keptFree)
            if (Covers(read, toast, top))
                top = read.MakeRect().OnScreen.Y / UIManager.Instance.RootCanvas.Scale - LeastGap;
        return top;
    }

    private bool CoversTitle(UIWidgetToastBase toast, float top)
    {
        foreach (var title in _titles)
            if (Covers(title, toast, top))
                return true;
        return false;
    }

    private static bool Covers(SceneObject read, UIWidgetToastBase toast, float top)
    {
        if (!read.ActiveInTree)
            return false;
        var drawn = toast.DrawnAt(top);
        var aside = FindStepAside(toast, top) * UIManager.Instance.RootCanvas.Scale;
        return read.MakeRect().OnScreen.Overlaps(drawn with { X = drawn.X + aside });
    }

    // Returns how far the toast is shown beside its usual place, in canvas units. On the main screen it lies between the buttons in the
    // upper corners.
    private static float FindStepAside(UIWidgetToastBase toast, float top)
    {
        if (UISceneManager.Instance.CurrentUIScene.OrNull() is not { } scene)
            return 0;
        if (scene is not UIHUD)
            return toast.HasOwnPlace ? 0 : scene.MessageShift;
        var unit = UIManager.Instance.RootCanvas.Scale;
        return HudRim.StepBetween(toast.DrawnAt(top), unit) / unit;
    }

    // Other code may have closed or destroyed the toast.
    private static bool IsGone(UIWidgetToastBase toast) => toast.IsDeleteMe || !toast.IsStillOpen;

    private void InternalShowToast(ToastMesssage message)
    {
        var row = message.Row;
        var active = _activeToastQueue[row.Position];
        if (row.DuplicateType != EToastDuplicateType.Null && active.Find(toast => toast.Node?.Id == row.Id) is { } same)
        {
            if (row.DuplicateType == EToastDuplicateType.IgnoreNew)
                return;
            Drop(active, same);
        }
        while (active.Count >= _maxActiveToastCount)
            Drop(active, active[0]);
        foreach (var older in active)
            older.SlideDown(SlideBy, SlideSeconds);
        GameStarter.ExtraContextData.LastOpenedToastId = row.Id;
        Open(message, active).Forget();
    }

    private async Task Open(ToastMesssage message, List<UIWidgetToastBase> active)
    {
        var row = message.Row;
        var toast = await UIManager.Instance.CreateAsync<UIWidgetToastBase>(
            row.Template,
            made =>
            {
                made.Initialize(row);
                message.OpenAction(made);
            }
        );
        if (toast is null)
            return;
        var (start, end) = _predefAnchorX[row.Size];
        toast.PlaceAt(new Vector2(start, _predefAnchorY[row.Position]), new Vector2(end, _predefAnchorY[row.Position]));
        active.Add(toast);
        toast.Owner.MakeRect().LayoutNow();
        KeepReadable();
        await toast.PlayToast();
    }

    // Hides the toast at once. The next check closes it.
    private void Drop(List<UIWidgetToastBase> active, UIWidgetToastBase toast)
    {
        active.Remove(toast);
        toast.SetDeleteMe();
        toast.Owner.Active = false;
        _pendingDeleteList.Add(toast);
    }
}
