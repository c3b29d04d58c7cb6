using System.Numerics;
using DataCenter;
using Engine;
using R3;
using ToastRow = DataCenter.UIToast.DataNode;

namespace Verdanth;

/// <summary>
/// Short messages that come and go by themselves: `UIToastManager.Instance.ShowToast("BuildLineActivation")`. The row says at which height;
/// each has room for two, and the older one gives way.
/// </summary>
public sealed partial class UIToastManager : ComponentSingleton<UIToastManager>
{
    private const int CheckFrames = 20;
    private const int _maxActiveToastCount = 2;
    private const float SlideBy = 0.15f;
    private const double SlideSeconds = 0.2;

    private const float LeastGap = 4;
    private const float FrameGap = 1;

    // A window's ornament above its title.
    private const float Crown = 24;

    // What a message with icons takes of the screen, in units of the canvas.
    private static readonly Vector2 RewardSize = new(400, 64);

    private readonly record struct ToastMesssage(ToastRow Row, Action<UIWidgetToastBase> OpenAction, object? Subject);

    private static readonly EToastPosition[] Positions = Enum.GetValues<EToastPosition>();

    // Moments that nobody should miss: they wait until the player is back on the main screen.
    private static readonly string[] FinishedBuildings =
        ["BuildingCompeleteUpgrade", "BuildingCompeleteFirst", "BuildingCompeleteFirstLevel"],
        Conquests = ["SuccessFirstOccupation", "SuccessOccupation_Neutral", "SuccessOccupation"],
        EndsOfAttacks = ["AttackEnded_Win", "AttackEnded_Lose", "AttackEnded_Draw", "CityRaided", "CityRaided_Held"];

    // Parts of the screen's height, from below.
    private static readonly Dictionary<EToastPosition, float> _predefAnchorY = new()
    {
        [EToastPosition.Highest] = 0.9f,
        [EToastPosition.TopHigh] = 0.8f,
        [EToastPosition.TopMid] = 0.7f,
        [EToastPosition.TopLow] = 0.6f,
        [EToastPosition.Center] = 0.5f,
    };

    // The strip that a toast fills; a custom one brings its own width.
    private static readonly Dictionary<EToastSize, (float Start, float End)> _predefAnchorX = new()
    {
        [EToastSize.Large] = (0, 1),
        [EToastSize.Middle] = (0.25f, 0.75f),
        [EToastSize.Small] = (0.4f, 0.6f),
        [EToastSize.Custom] = (0.5f, 0.5f),
    };

    // The oldest first.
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

    // What comes and goes on the screen and is to be read meanwhile.
    private readonly List<SceneObject> _keptFree = [],
        _titles = [];
    private long _nextCheck;
    private int _holds,
        _newsHolds;

    /// <summary>Without a message the text of the toast's row is shown. What players wrote goes through `Markup.Literal` first.</summary>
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

    /// <summary>The toast's own text with the values in its places.</summary>
    public void ShowToastFormat([RowOf("UIToast")] string id, params object?[] values) =>
        ShowToast(id, StringUtil.SafeFormat(StringTable.GetUIToastTextString(id), values));

    /// <summary>The same about something that changes: what still waits to be told of it is out of date.</summary>
    public void ShowLatestToast(object subject, [RowOf("UIToast")] string id, params object?[] values)
    {
        DropWaiting(message => message.Row.Id == id && message.Subject == subject);
        var text = StringUtil.SafeFormat(StringTable.GetUIToastTextString(id), values);
        ShowToast<UIToastMessage>(id, toast => toast.SetData(text), subject);
    }

    /// <summary>For toasts that show more than a text: the action fills it before anybody sees it.</summary>
    public void ShowToast<T>([RowOf("UIToast")] string id, Action<T>? openAction = null, object? subject = null)
        where T : UIWidgetToastBase
    {
        var row = DataContext.Tables.UIToast.GetDataNode(id) ?? throw new NullReferenceException(id + " is not in UIToast.xml");
        // Of the news of one kind that come during a stage, only the latest is told after it; but of finished buildings each.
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

    /// <summary>Nothing new is shown at that height until the present toast is over.</summary>
    public bool IsMessageUnique(EToastPosition position) => _activeToastQueue[position] is [{ IsUnique: true }, ..];

    /// <summary>Closes the newest toast of the topmost height that has one; true when there was one.</summary>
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

    /// <summary>All that would go by itself.</summary>
    public void ClosePassing()
    {
        foreach (var toast in FindVisible().ToArray())
            if (!toast.IsTouchExit)
                toast.Close();
    }

    /// <summary>All others wait until the token is disposed.</summary>
    public IDisposable Hold()
    {
        _holds++;
        return Disposable.Create(() => _holds--);
    }

    /// <summary>News and what was won wait until the token is disposed: the end of a fight has its moment.</summary>
    public IDisposable HoldNews()
    {
        _newsHolds++;
        return Disposable.Create(() => _newsHolds--);
    }

    /// <summary>Messages on the main screen and other screens stand below this, while it shows, until the token is disposed.</summary>
    public IDisposable KeepFree(SceneObject read)
    {
        _keptFree.Add(read);
        return Disposable.Create(() => _keptFree.Remove(read));
    }

    /// <summary>Takes the toasts of one row off the screen, and those that wait for their turn.</summary>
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

    // The newest of each height first. The list is filled anew by the next call.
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
        // The name of the land would lie on the title of what was tapped there.
        UIManager.Instance.OnLayerPopupOpenSubject.Subscribe(Life, _ => CloseToast("CameraNotice_FieldView"));
    }

    protected override void OnFrame()
    {
        // The first of several is shown at once, and each further one so many frames later.
        if (GameClock.Frame >= _nextCheck && ShowWaiting())
            _nextCheck = GameClock.Frame + CheckFrames;
        KeepReadable();
    }

    /// <summary>Clears away what is over, and shows the next toast of each height.</summary>
    [Listed]
    public void ForceUpdate() => ShowWaiting();

    // True when there was one.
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
                && IsHeard(position)
                && HasRoom(position)
                && TryTake(_pendingToastQueue[position], out var message)
            )
            {
                InternalShowToast(message);
                hasShown = true;
            }
        return hasShown;
    }

    // Others pass by one that has to wait, which keeps its place.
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

    // That of somebody who fights. What a window or another screen has given is shown at once.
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

    // News, which pass high up, are for the player who is in the game, and not in a stage of the adventure.
    private static bool IsHeard(EToastPosition position) =>
        !IsNews(position) || UISceneManager.Instance.CurrentUIScene is not UILoginScene && AdventureFieldStateMachine.Current is null;

    // News come one after another, and over a window wait for all else.
    private bool HasRoom(EToastPosition position) =>
        !IsNews(position)
        || (position != EToastPosition.Highest || IsActiveToastQueueEmpty(position))
            && (UIManager.Instance.GetLastOpenedPopup() is null || !IsAnyActive());

    // Asked in every frame: the dictionary's own enumerator takes no memory.
    private bool IsAnyActive()
    {
        foreach (var active in _activeToastQueue.Values)
            if (active.Count > 0)
                return true;
        return false;
    }

    // From the top down: none lies on a title or on the toast above it, however many lines it has. Done in every frame, so without garbage.
    private void KeepReadable()
    {
        if (!IsAnyActive())
            return;
        var ui = UIManager.Instance;
        var window = ui.GetLastOpenedPopup();
        if (window is not null)
            PassBelow(window);
        var (titleFoot, titleTop) = FindTitles(window);
        var free = ui.ScreenSize.Y;
        var isOnMainScreen = window is null && UISceneManager.Instance.IsCurrentUISceneOfType<UIHUD>();
        var visible = FindVisible();
        visible.Sort(static (one, other) => other.HighestTop.CompareTo(one.HighestTop));
        foreach (var toast in visible)
        {
            if (window is not null && !toast.HasOwnPlace)
                continue;
            var top = Math.Min(toast.HighestTop, free);
            if (top > titleFoot && top - toast.Height < titleTop)
                top = window is null ? titleFoot - LeastGap : titleTop + Crown + toast.Height;
            if (window is null)
                top = StepBelowKept(toast, top);
            toast.LowerTo(top, isOnMainScreen);
            free = top - toast.Height - LeastGap;
        }
    }

    // The lowest and the highest edge of what has to stay readable, in canvas units; 0 without any.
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

    // Between a window's frame and the screen's lower edge there is room for one line, which is the latest message.
    private void PassBelow(UIWindowBase window)
    {
        UIWidgetToastBase? latest = null;
        foreach (var toast in FindVisible())
            if (!toast.HasOwnPlace && (latest is null || toast.ShownIn > latest.ShownIn))
                latest = toast;
        foreach (var toast in _visible)
            if (!toast.HasOwnPlace && toast != latest)
                Drop(_activeToastQueue[toast.Node!.Position], toast);
        latest?.PassBelow(window.Foot - FrameGap);
    }

    private float StepBelowKept(UIWidgetToastBase toast, float top)
    {
        var unit = UIManager.Instance.RootCanvas.Scale;
        var strip = toast.Owner.MakeRect().OnScreen;
        foreach (var read in _keptFree)
        {
            if (!read.ActiveInTree)
                continue;
            var area = read.MakeRect().OnScreen;
            if (area.Overlaps(strip with { Y = (top - toast.Height) * unit }))
                top = area.Y / unit - LeastGap;
        }
        return top;
    }

    // Somebody else may have closed or destroyed it.
    private static bool IsGone(UIWidgetToastBase toast) => toast.IsDead || toast.IsDeleteMe || toast.IsClosingOrClosed;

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

    // Off the screen at once; the next check closes it.
    private void Drop(List<UIWidgetToastBase> active, UIWidgetToastBase toast)
    {
        active.Remove(toast);
        toast.SetDeleteMe();
        toast.Owner.Active = false;
        _pendingDeleteList.Add(toast);
    }
}
