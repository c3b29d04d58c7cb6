using DataCenter;
using Engine;
using R3;

namespace Verdanth;

/// Opens the windows of the start: a patch, a failed download, a sign-in that went wrong. Their rows, texts and templates are part of the program, so nothing else needs to be loaded.
public sealed class BuiltInUIManager : Component
{
    private static BuiltInUIManager? _instance;

    private readonly CanvasOrder _openUICanvas = new();
    private readonly List<UIBase> _openedUI = [];
    private Canvas? _rootCanvas;

    /// The one that a scene has brought, or else a new one.
    public static BuiltInUIManager Instance => _instance.OrNull() ?? Make();

    public Subject<UIBuiltInPopupBase> OnPopupOpenSubject { get; } = new();
    public Subject<UIBuiltInPopupBase> OnPopupCloseSubject { get; } = new();

    private IEnumerable<UIBuiltInPopupBase> OpenedPopups => _openedUI.OfType<UIBuiltInPopupBase>().Where(static popup => !popup.IsDead);

    protected override void OnCreated()
    {
        _instance = this;
        _rootCanvas ??= Find<Canvas>() ?? Owner.Add<Canvas>();
    }

    /// Gives the popup before it opens; null when its template is missing.
    public Observable<SceneObject?> OpenPopupAsync(string id, Action<UIBase>? onBeforeInitialize = null)
    {
        var row = DataContext.Tables.UIPopupBuiltIn.GetDataNode(id) ?? throw new NullReferenceException("Not Exist DataNode UIPopup.xml id : " + id);
        return CreateAsync(row.Template, _rootCanvas!.Owner, onBeforeInitialize, true, created =>
        {
            if (created.Find<UIBase>() is { } ui)
            {
                ui.InitializeOpenParam(new UIManager.UIOpenParam("", row.Template, default, false));
                _openedUI.Add(ui);
            }
            created.Active = true;
            if (created.Find<UIBuiltInPopupBase>() is { } popup)
            {
                popup.Initialize(row);
                GameStarter.ExtraContextData.LastOpenedPopupId = id;
                OnPopupOpenSubject.OnNext(popup);
            }
            if (row.IsHidePrePopup) HidePrePopup(true);
            else ShowPrePopup(true);
        });
    }

    public Observable<T?> OpenPopupAsync<T>(string id, Action<T>? onBeforeInitialize = null) where T : class =>
        OpenPopupAsync(id, (UIBase ui) =>
        {
            if (ui is T popup) onBeforeInitialize?.Invoke(popup);
        }).Select(static created => created?.Find<T>());

    public Observable<SceneObject?> CreateAsync(string address, SceneObject parent, Action<UIBase>? onBeforeInitialize = null, bool active = true) =>
        CreateAsync(address, parent, onBeforeInitialize, active, null);

    public UIBuiltInPopupBase? GetLastOpenedPopup() => OpenedPopups.LastOrDefault();

    public bool HasOpened<T>() where T : class => _openedUI.Exists(static ui => ui is T && !ui.IsDead);

    public void HidePrePopup(bool bOpened)
    {
        foreach (var popup in Older(bOpened)) popup.Hide();
        GetLastOpenedPopup()?.Show();
    }

    public void ShowPrePopup(bool bOpened)
    {
        foreach (var popup in Older(bOpened)) popup.Show();
    }

    public void CloseAll() => _openedUI.ToArray().ForEach(static ui => ui.OrNull()?.Close());

    public void CloseAllAtExit()
    {
        foreach (var ui in _openedUI.ToArray()) ui.OrNull()?.CloseAtExit();
        _openedUI.Clear();
    }

    public void DestroyWidget(UIBase widget, bool isForceDestroy)
    {
        if (GameStarter.GameWillExit || widget.IsDead) return;
        if (widget.State != UIBase.EState.Closed && !isForceDestroy)
        {
            widget.Close();
            return;
        }
        _openedUI.Remove(widget);
        widget.Owner.Active = false;
        widget.Owner.Destroy();
    }

    private static BuiltInUIManager Make()
    {
        var holder = new SceneObject(nameof(BuiltInUIManager));
        holder.MakePersistent();
        holder.Add<Canvas>().SortingLayerName = "BuiltIn";
        return holder.Add<BuiltInUIManager>();
    }

    private UIArrival CreateAsync(string address, SceneObject parent, Action<UIBase>? onBeforeInitialize, bool active, Action<SceneObject>? arrived)
    {
        var arrival = new UIArrival();
        var created = Assets.BuiltIn<Template>(address)?.Make(parent, shown: false);
        if (created?.Find<UIBase>() is not { } ui)
        {
            Log.Error($"There is no built-in interface {address}");
            created?.Destroy();
            arrival.Deliver(null);
            return arrival;
        }
        created.Leaving.Listen(ui.Drop);
        if (parent == _rootCanvas!.Owner) _openUICanvas.PutOnTop(created.Find<Canvas>());
        parent.FindAbove<UIBase>()?.AddDynamicChild(ui);
        onBeforeInitialize?.Invoke(ui);
        // Whoever asked can subscribe before anything opens.
        FrameLoop.AtEnd(() => ui.InitializeAsync().Subscribe(static _ => { }, _ =>
        {
            if (arrival.IsOver) return;
            if (created.IsDead || ui.IsClosingOrClosed)
            {
                arrival.Deliver(null);
                return;
            }
            arrived?.Invoke(created);
            arrival.Deliver(created);
            if (created.IsDead || ui.IsClosingOrClosed) return;
            if (active) created.Active = true;
            ui.Open();
        }));
        return arrival;
    }

    private UIBuiltInPopupBase[] Older(bool bOpened)
    {
        _openedUI.RemoveAll(static ui => ui.IsDead);
        var all = OpenedPopups.ToArray();
        return bOpened && all.Length > 0 ? all[..^1] : all;
    }
}
