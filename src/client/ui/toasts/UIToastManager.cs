using DataCenter;
using Engine;
using R3;
using ToastRow = DataCenter.UIToast.DataNode;

namespace Verdanth;

/// Short messages that come and go by themselves: `UIToastManager.Instance.ShowToast("Fail_BuildAreaIsNotAvailable")`. Each height of the screen has two at most.
public sealed partial class UIToastManager : ComponentSingleton<UIToastManager>
{
    private const int CheckFrames = 20, _maxActiveToastCount = 2;
    private const float SlideBy = 0.15f;
    private const double SlideSeconds = 0.2;

    private readonly record struct ToastMesssage(ToastRow Row, Action<UIWidgetToastBase> OpenAction);

    /// One height of the screen.
    private sealed class Band
    {
        public readonly Queue<ToastMesssage> Pending = [];

        // The oldest first.
        public readonly List<UIWidgetToastBase> Active = [];
    }

    private static readonly EToastPosition[] Positions = Enum.GetValues<EToastPosition>();
    private readonly Dictionary<EToastPosition, Band> _bands = Positions.ToDictionary(static position => position, static _ => new Band());
    private readonly List<UIWidgetToastBase> _pendingDeleteList = [];

    /// Without a message the text of the toast's row is shown.
    public void ShowToast([RowOf("UIToast")] string id, string? message = null, Action<UIToastMessage>? openAction = null)
    {
        var text = message ?? StringTable.GetUIToastTextString(id);
        ShowToast<UIToastMessage>(id, toast =>
        {
            toast.SetData(text);
            openAction?.Invoke(toast);
        });
    }

    /// For toasts that show more than a text.
    public void ShowToast<T>([RowOf("UIToast")] string id, Action<T> openAction) where T : UIWidgetToastBase
    {
        var row = DataContext.Tables.UIToast.GetDataNode(id) ?? throw new NullReferenceException(id + " is not in UIToast.xml");
        _bands[row.Position].Pending.Enqueue(new ToastMesssage(row, toast =>
        {
            if (toast is T typed) openAction(typed);
        }));
    }

    public void ShowSystemToast(string message, EToastPosition position) => ShowToast($"SystemNotice_{position}", message);

    public bool IsActiveToastQueueEmpty(EToastPosition position) => _bands[position].Active.Count == 0;

    /// Closes the newest toast that the way back can close; true when there was one.
    public bool NavigationBack()
    {
        foreach (var position in Positions)
        {
            if (_bands[position].Active is not [.., var newest] active) continue;
            active.RemoveAt(active.Count - 1);
            newest.Close();
            return true;
        }
        return false;
    }

    protected override void OnFrame()
    {
        if (GameClock.Frame % CheckFrames == 0) ForceUpdate();
    }

    /// Clears away what is over, and shows the next one of each height.
    public void ForceUpdate()
    {
        foreach (var band in _bands.Values)
        {
            _pendingDeleteList.AddRange(band.Active.Where(static toast => toast.IsDeleteMe));
            band.Active.RemoveAll(static toast => toast.IsDead || toast.IsDeleteMe);
        }
        foreach (var toast in _pendingDeleteList) toast.OrNull()?.Close();
        _pendingDeleteList.Clear();
        foreach (var band in _bands.Values)
            if (band.Pending.Count > 0 && band.Active is not [{ IsUnique: true }, ..]) Show(band, band.Pending.Dequeue());
    }

    private void Show(Band band, ToastMesssage message)
    {
        var row = message.Row;
        if (band.Active.Find(toast => toast.Node?.Id == row.Id) is { } same)
        {
            if (row.DuplicateType == EToastDuplicateType.IgnoreNew) return;
            if (row.DuplicateType == EToastDuplicateType.DeleteOld) Drop(band, same);
        }
        while (band.Active.Count >= _maxActiveToastCount) Drop(band, band.Active[0]);
        GameStarter.ExtraContextData.LastOpenedToastId = row.Id;
        UIManager.Instance.CreateAsync<UIWidgetToastBase>(row.Template, toast =>
        {
            toast.Initialize(row);
            message.OpenAction(toast);
        }).Subscribe(toast =>
        {
            if (toast is null) return;
            foreach (var older in band.Active) older.SlideDown(SlideBy, SlideSeconds);
            toast.PlaceAt(row.Position, row.Size);
            band.Active.Add(toast);
            toast.PlayToast().Forget();
        });
    }

    private void Drop(Band band, UIWidgetToastBase toast)
    {
        band.Active.Remove(toast);
        toast.Owner.Active = false;
        _pendingDeleteList.Add(toast);
    }
}
