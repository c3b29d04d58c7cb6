using System.Numerics;
using DataCenter;
using Engine;
using R3;
using ToastRow = DataCenter.UIToast.DataNode;

namespace Verdanth;

/// <summary>
/// Short messages that come and go by themselves: `UIToastManager.Instance.ShowToast("Fail_NotEnoughFood")`. One is read at a time.
/// </summary>
public sealed partial class UIToastManager : ComponentSingleton<UIToastManager>
{
    private const int CheckFrames = 20;
    private const int _maxActiveToastCount = 2;
    private const float SlideBy = 0.15f;
    private const double SlideSeconds = 0.2;

    // From the screen's upper edge: over the frame of the highest windows, and clear of their titles.
    private const float AboveWindows = 4,
        CrownHeight = 24,
        LeastRoom = -8;
    private const float LaneGap = 4;

    private readonly record struct ToastMesssage(ToastRow Row, Action<UIWidgetToastBase> OpenAction);

    private static readonly EToastPosition[] Positions = Enum.GetValues<EToastPosition>();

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
    private readonly Dictionary<EToastPosition, Queue<ToastMesssage>> _pendingToastQueue = Positions.ToDictionary(
        static position => position,
        static _ => new Queue<ToastMesssage>()
    );
    private readonly List<UIWidgetToastBase> _pendingDeleteList = [];

    // What is on the screen, the newest first.
    private readonly List<UIWidgetToastBase> _lane = [];
    private long _nextCheck;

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

    /// <summary>For toasts that show more than a text: the action fills it before anybody sees it.</summary>
    public void ShowToast<T>([RowOf("UIToast")] string id, Action<T>? openAction = null)
        where T : UIWidgetToastBase
    {
        var row = DataContext.Tables.UIToast.GetDataNode(id) ?? throw new NullReferenceException(id + " is not in UIToast.xml");
        _pendingToastQueue[row.Position]
            .Enqueue(
                new ToastMesssage(
                    row,
                    toast =>
                    {
                        if (toast is T typed)
                            openAction?.Invoke(typed);
                    }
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

    /// <summary>
    /// What was said before goes when a window, a screen or a banner comes. What is said along with that stays, like rewards and what waits
    /// for a tap.
    /// </summary>
    public void MakeRoom() => MakeRoom(0);

    /// <summary>All that would go by itself.</summary>
    public void ClosePassing()
    {
        foreach (var toast in _lane)
            if (!toast.IsTouchExit)
                toast.Close();
    }

    /// <summary>Takes the toasts of one row off the screen, and those that wait for their turn.</summary>
    public void CloseToast([RowOf("UIToast")] string id)
    {
        foreach (var waiting in _pendingToastQueue.Values)
            for (var left = waiting.Count; left > 0; left--)
            {
                var message = waiting.Dequeue();
                if (message.Row.Id != id)
                    waiting.Enqueue(message);
            }
        foreach (var toast in _lane)
            if (toast.Node?.Id == id)
                toast.Close();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        UIManager.Instance.OnPopupOpenSubject.Subscribe(Life, _ => MakeRoom());
        UISceneManager.Instance.UISceneOpenedEvent.Subscribe(Life, _ => MakeRoom());
    }

    // But for the newest few.
    private void MakeRoom(int spared)
    {
        for (var i = spared; i < _lane.Count; i++)
            if (_lane[i] is not UIRewardToast and { IsUnique: false, IsTouchExit: false, IsRead: true } toast)
                toast.Close();
    }

    protected override void OnFrame()
    {
        // The first of several is shown at once, and each further one so many frames later.
        if (GameClock.Frame >= _nextCheck && ShowWaiting())
            _nextCheck = GameClock.Frame + CheckFrames;
        KeepLane();
    }

    // One below the other, the newest on top, whatever height their rows name.
    private void KeepLane()
    {
        _lane.RemoveAll(IsGone);
        if (_lane.Count == 0)
            return;
        var window = UIManager.Instance.GetLastOpenedPopup();
        MakeRoom(1);
        var scene = UISceneManager.Instance.CurrentUIScene.OrNull();
        var top = scene?.ToastTop ?? AboveWindows;
        var right = window is null && scene is not null ? scene.ToastRight : UIManager.Instance.ScreenSize.X;
        var way = 1;
        if (window is not null && _lane is [var newest, ..])
        {
            var height = newest.Owner.MakeRect().Height;
            var above = window.Top - CrownHeight - height;
            // The highest windows leave no room above their titles: there they pass over the foot of the frame.
            if (above < LeastRoom)
                (top, way) = (UIManager.Instance.ScreenSize.Y - AboveWindows - height, -1);
            else
                top = Math.Clamp(above, AboveWindows, Math.Max(AboveWindows, top));
        }
        var panel = window is null ? UIManager.Instance.GetOpenedUI<UIDirectionPopupBase>() : null;
        foreach (var toast in _lane)
        {
            var height = toast.Owner.MakeRect().Height;
            var (from, to) = panel is null ? (0, right) : Beside(panel, top + height, scene?.ToastLeft ?? 0, right);
            toast.GlideTo(top, from, to);
            top += way * (height + LaneGap);
        }
    }

    // What is free of the strip down to `bottom`: all of it, or the wider part beside the panel that reaches up there.
    private static (float Left, float Right) Beside(UIDirectionPopupBase panel, float bottom, float left, float right)
    {
        var (area, scale) = (panel.Owner.MakeRect().OnScreen, UIManager.Instance.RootCanvas.Scale);
        if (UIManager.Instance.ScreenSize.Y - area.Top / scale > bottom)
            return (0, right);
        return area.X / scale - left > right - area.Right / scale ? (left, area.X / scale) : (area.Right / scale, right);
    }

    // Rewards leave by themselves, but for a window's sake.
    private void MakeWay()
    {
        var isOverWindow = UIManager.Instance.GetLastOpenedPopup() is not null;
        foreach (var toast in _lane)
            if (!toast.IsTouchExit && (isOverWindow || toast is not UIRewardToast and { IsUnique: false }))
                toast.Close();
    }

    /// <summary>Clears away what is over, and shows the next toast.</summary>
    public void ForceUpdate() => ShowWaiting();

    // True when there was one.
    private bool ShowWaiting()
    {
        foreach (var position in Positions)
        {
            foreach (var toast in _activeToastQueue[position])
                if (toast.IsDeleteMe)
                    _pendingDeleteList.Add(toast);
            _activeToastQueue[position].RemoveAll(IsGone);
        }
        foreach (var toast in _pendingDeleteList)
            toast.OrNull()?.Close();
        _pendingDeleteList.Clear();
        foreach (var position in Positions)
        {
            if (IsMessageUnique(position) || !_pendingToastQueue[position].TryPeek(out var message) || !IsDue(message.Row))
                continue;
            _pendingToastQueue[position].Dequeue();
            InternalShowToast(message);
            return true;
        }
        return false;
    }

    // News are for the player who is in the game.
    private bool IsDue(ToastRow row) => HasRoom(row) && !(IsNews(row) && UISceneManager.Instance.CurrentUIScene is UILoginScene);

    // News wait until the present message has been read, and rewards have flown to their places. An answer to what the player has just done
    // takes the place of news at once, and that of another answer when somebody can have seen it.
    private bool HasRoom(ToastRow row) =>
        _lane.TrueForAll(toast => IsGone(toast) || (IsNews(row) ? toast.IsRead && toast is not UIRewardToast : GivesWayToAnswer(toast)));

    private static bool GivesWayToAnswer(UIWidgetToastBase toast) =>
        toast.IsRead || !toast.IsTouchExit && (toast.IsSeen || toast.Node is { } row && IsNews(row));

    private static bool IsNews(ToastRow row) => row.Position is EToastPosition.Highest or EToastPosition.TopHigh;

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
        MakeWay();
        while (active.Count >= _maxActiveToastCount)
            Drop(active, active[0]);
        foreach (var older in active)
            older.SlideDown(SlideBy, SlideSeconds);
        GameStarter.ExtraContextData.LastOpenedToastId = row.Id;
        UIManager
            .Instance.CreateAsync<UIWidgetToastBase>(
                row.Template,
                toast =>
                {
                    toast.Initialize(row);
                    message.OpenAction(toast);
                }
            )
            .Subscribe(toast =>
            {
                if (toast is null)
                    return;
                var (start, end) = _predefAnchorX[row.Size];
                toast.PlaceAt(new Vector2(start, _predefAnchorY[row.Position]), new Vector2(end, _predefAnchorY[row.Position]));
                active.Add(toast);
                _lane.Remove(toast);
                _lane.Insert(0, toast);
                KeepLane();
                toast.PlayToast().Forget();
            });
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
