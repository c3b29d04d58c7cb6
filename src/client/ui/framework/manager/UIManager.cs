using R3;
using LayerPopupRow = DataCenter.UILayerPopup.DataNode;
using PopupRow = DataCenter.UIPopup.DataNode;

namespace Verdanth;

/// <summary>
/// Makes, opens and closes all interface. A popup is opened by its id in the table UIPopup:
/// `UIManager.Instance.OpenPopupAsync&lt;UIBuildingUpgradePopup>("UIBuildingUpgradePopup", popup => popup.SetData(building))`.
/// </summary>
public sealed partial class UIManager : ComponentSingleton<UIManager>
{
    public readonly record struct UIOpenParam(string Id, string ResourcePath, System.Numerics.Vector2 AnchorPos, bool IsSingleInstance);

    // How long closed interface waits in its pool before it is destroyed.
    private const double PoolSeconds = 1800;

    // How many of the templates that were opened last stay loaded, with their pictures: they are often opened again.
    private const int MostRecentTemplates = 40;

    // How long a template stays loaded after it was last opened, even if nothing uses it.
    private const double TemplateSeconds = 600;

    private readonly List<(Asset<Template> Template, double Until)> _recentTemplates = [];
    private readonly List<UIBase> _openedUI = [];
    private readonly List<UIPopupBase> _openedPopupUI = [];
    private readonly List<UILayerPopupBase> _openedLayerPopupUI = [];
    private readonly HashSet<string> _pendingOpenUIs = [];

    // Ids of the popups that wait for the server's reply before they open.
    private readonly HashSet<string> _awaitedPopups = [];

    /// <summary>Emits a popup that is about to open. Its `PopupNode` is set.</summary>
    public Subject<UIPopupBase> OnPopupOpenSubject { get; } = new();

    /// <summary>Emits a popup that begins to close.</summary>
    public Subject<UIPopupBase> OnPopupCloseSubject { get; } = new();
    public Subject<UILayerPopupBase> OnLayerPopupOpenSubject { get; } = new();

    public Canvas RootCanvas { get; private set; } = null!;
    public Canvas IndicatorCanvas { get; private set; } = null!;
    public Canvas GuideCanvas { get; private set; } = null!;
    public Canvas TutorialCanvas { get; private set; } = null!;
    public Canvas FloatingRootCanvas { get; private set; } = null!;
    public Canvas FloatingCanvas { get; private set; } = null!;

    private SceneObject Root => RootCanvas.Owner;

    protected override void OnCreated()
    {
        if (BaseManagerObject.GetManagerObject(typeof(UIManager)) is null)
            Assets.Make(nameof(UIManagerObject))?.MakePersistent();
        base.OnCreated();
        Keys.Back.Listen(Life, OnEscape);
        Keys.Pressed.Listen(Life, OnKey);
        Life.Add(Util.PeriodicCall(ForgetOldTemplates, 60));
    }

    protected override void BindManagerObject()
    {
        if (_managerObject is not UIManagerObject canvases)
            return;
        RootCanvas = canvases.RootCanvas;
        IndicatorCanvas = canvases.IndicatorCanvas;
        GuideCanvas = canvases.GuideCanvas;
        TutorialCanvas = canvases.TutorialCanvas;
        FloatingRootCanvas = canvases.FloatingRootCanvas;
        FloatingCanvas = canvases.FloatingCanvas;
        _inputBlockUI = canvases.InputBlockUI;
        _tutorialUIAsset = canvases.TutorialUIAsset;
    }

    // --- Popups, by their id in a table

    /// <summary>
    /// Opens the popup with that id, and returns its object once it is open. Null when it could not be made, or when `isSingleInstance` is
    /// set and the same popup is being opened already.
    /// </summary>
    public Task<SceneObject?> OpenPopupAsync(
        [RowOf("UIPopup")] string id,
        Action<UIBase>? onBeforeInitialize = null,
        bool isSingleInstance = true
    )
    {
        var row =
            DataCenter.DataContext.Tables.UIPopup.GetDataNode(id)
            ?? throw new NullReferenceException("Not Exist DataNode UIPopup.xml id : " + id);
        return InternalOpenAsync(
            new UIOpenParam(id, row.Template, default, isSingleInstance),
            onBeforeInitialize,
            created =>
            {
                if (created is not null)
                    OnPopupArrived(created, row);
            }
        );
    }

    /// <summary>Opens a popup of the class `T`. The action fills the popup before anything is shown.</summary>
    public Task<T?> OpenPopupAsync<T>([RowOf("UIPopup")] string id, Action<T>? onBeforeInitialize = null)
        where T : class => PartOf<T>(OpenPopupAsync(id, Typed(onBeforeInitialize), true));

    /// <summary>Opens a question. The values are put into its text, and `agreed` runs when the player presses the first button.</summary>
    public Task<UIPopupBase?> Ask([RowOf("UIPopup")] string id, Action agreed, params object?[] values) =>
        OpenPopupAsync<UIPopupBase>(
            id,
            popup =>
            {
                if (values.Length > 0)
                    popup.OverrideDesc = StringUtil.SafeFormat(DataCenter.StringTable.GetUIPopupTextString(id), values);
                popup.SubscribeButtonEvents(_ => agreed());
            }
        );

    /// <summary>
    /// Opens a question and waits for the answer. False when the player declines or closes it, or when it could not be opened.
    /// </summary>
    public async Task<bool> AskAsync([RowOf("UIPopup")] string id, params object?[] values)
    {
        var hasAgreed = false;
        await UntilClosed(Ask(id, () => hasAgreed = true, values));
        return hasAgreed;
    }

    /// <summary>
    /// Asks the server for what a popup will show. Returns `default`, and the popup is not to be opened, while the same request is still
    /// running or its popup is being opened, and when the player has gone to another screen meanwhile.
    /// </summary>
    public async Task<T?> AskBeforeOpening<T>([RowOf("UIPopup")] string id, Func<Task<T>> ask)
    {
        if (_pendingOpenUIs.Contains(id) || !_awaitedPopups.Add(id))
            return default;
        var screen = UISceneManager.Instance.CurrentScene;
        try
        {
            var reply = await ask();
            return GameStarter.GameWillExit || UISceneManager.Instance.CurrentScene != screen ? default : reply;
        }
        finally
        {
            _awaitedPopups.Remove(id);
        }
    }

    /// <summary>Waits for a request to the server, as `AskBeforeOpening` does, but returns only whether the popup may open.</summary>
    public Task<bool> WaitBeforeOpening([RowOf("UIPopup")] string id, Func<Task> ask) =>
        AskBeforeOpening(
            id,
            async () =>
            {
                await ask();
                return true;
            }
        );

    /// <summary>Waits until the popup that is being opened has closed again. Ends at once when none opens.</summary>
    public static async Task UntilClosed<T>(Task<T?> opening)
        where T : UIBase
    {
        if (await opening is { IsDead: false, IsClosingOrClosed: false } popup)
            await popup.ClosedEvent.FirstOrDefaultAsync();
    }

    /// <summary>Opens a layer popup: one that lies over the map, beside what was touched.</summary>
    public Task<SceneObject?> OpenLayerPopupAsync(
        [RowOf("UILayerPopup")] string id,
        Action<UIBase>? onBeforeInitialize = null,
        long targetId = 0,
        bool isSingleInstance = true
    ) => OpenLayerPopup(id, onBeforeInitialize, isSingleInstance, []);

    /// <summary>Opens a layer popup, and closes those that are open now.</summary>
    public Task<T?> OpenLayerPopupAsync<T>([RowOf("UILayerPopup")] string id, Action<T>? onBeforeInitialize = null, long targetId = 0)
        where T : class
    {
        var before = _openedLayerPopupUI.FindAll(static popup => popup.IsAlive() && !popup.IsClosingOrClosed);
        return PartOf<T>(OpenLayerPopup(id, Prepare, true, before));

        void Prepare(UIBase ui)
        {
            if (ui is T popup)
                onBeforeInitialize?.Invoke(popup);
            else
                ui.Close();
        }
    }

    private Task<SceneObject?> OpenLayerPopup(
        string id,
        Action<UIBase>? onBeforeInitialize,
        bool isSingleInstance,
        IReadOnlyList<UILayerPopupBase> replaced
    )
    {
        var row =
            DataCenter.DataContext.Tables.UILayerPopup.GetDataNode(id)
            ?? throw new NullReferenceException("Not Exist DataNode UIPopup.xml id : " + id);
        return InternalOpenAsync(
            new UIOpenParam(id, row.Asset, default, isSingleInstance),
            onBeforeInitialize,
            created =>
            {
                if (created is not null)
                    OnLayerPopupArrived(created, row);
                Close(replaced);
            }
        );
    }

    // `arrived` always runs once, before anything is seen, and gets null when nothing could be made. The pictures are loaded after the
    // popup is filled, since only then all of them are known.
    private Task<SceneObject?> InternalOpenAsync(UIOpenParam param, Action<UIBase>? onBeforeInitialize, Action<SceneObject?> arrived)
    {
        if (param.IsSingleInstance && _pendingOpenUIs.Contains(param.Id))
        {
            arrived(null);
            return Task.FromResult<SceneObject?>(null);
        }
        _pendingOpenUIs.Add(param.Id);
        return WithFailureLogged(InternalCreateAsync(Assets.Prepare<Template>(param.ResourcePath), Root, onBeforeInitialize, true, Arrive));

        void Arrive(SceneObject? created)
        {
            _pendingOpenUIs.Remove(param.Id);
            if (created?.Find<UIBase>() is { } ui)
            {
                ui.InitializeOpenParam(param);
                _openedUI.Add(ui);
            }
            if (created?.Rect is { } rect)
                rect.Offset = param.AnchorPos;
            created?.Active = true;
            arrived(created);
        }
    }

    private void OnPopupArrived(SceneObject created, PopupRow row)
    {
        if (created.Find<UIPopupBase>() is { } popup)
        {
            popup.Initialize(row);
            _openedPopupUI.Add(popup);
            GameStarter.ExtraContextData.LastOpenedPopupId = row.Id;
            OnPopupOpenSubject.OnNext(popup);
            ComeWhole(created, Cover);
        }
        else
            ApplyRow(row, isOpened: true);
        UITooltip.CloseAllTooltip();

        // Hides what the popup's row wants hidden, once the popup's pictures are there. If a newer popup is open by then, that one decides.
        void Cover()
        {
            if (GetLastOpenedPopup() == popup)
                ApplyRow(row, isOpened: true);
        }
    }

    private static void ComeWhole(SceneObject created, Action? seen = null)
    {
        if (created.Find<Canvas>() is { } canvas)
            canvas.ComeWhole(seen);
        else
            seen?.Invoke();
    }

    private void OnLayerPopupArrived(SceneObject created, LayerPopupRow row)
    {
        if (created.Find<UILayerPopupBase>() is not { } popup)
            return;
        popup.Initialize(row);
        // A layer popup belongs to the map, so the windows that have opened meanwhile are put over it again.
        foreach (var window in _openedPopupUI)
            if (!window.IsDead)
                ChangeSortingOrder(window.Owner);
        _openedLayerPopupUI.Add(popup);
        ComeWhole(created);
        OnLayerPopupOpenSubject.OnNext(popup);
    }

    // --- Other interface, by its template

    /// <summary>Makes interface of any kind below the root canvas, and keeps it in the list of what is open.</summary>
    public Task<SceneObject?> CreateAsync(string address, Action<UIBase>? onBeforeInitialize = null, bool active = true) =>
        CreateAsync(
            Assets.Load<Template>(address),
            Root,
            onBeforeInitialize,
            active,
            created =>
            {
                if (created?.Find<UIBase>() is { } ui)
                    _openedUI.Add(ui);
            }
        );

    public Task<T?> CreateAsync<T>(string address, Action<T>? onBeforeInitialize = null, bool active = true)
        where T : class => PartOf<T>(CreateAsync(address, Typed(onBeforeInitialize), active));

    /// <summary>Makes interface as a part of other interface: it closes with the nearest UIBase above it.</summary>
    public Task<SceneObject?> CreateAsync(
        string address,
        SceneObject parent,
        Action<UIBase>? onBeforeInitialize = null,
        bool active = true
    ) => CreateAsync(Assets.Load<Template>(address), parent, onBeforeInitialize, active, null);

    /// <summary>
    /// Makes interface from a template. `arrived` always runs once, before anything is seen, and gets null when nothing could be made.
    /// </summary>
    internal Task<SceneObject?> CreateAsync(
        Asset<Template> template,
        SceneObject parent,
        Action<UIBase>? onBeforeInitialize,
        bool active,
        Action<SceneObject?>? arrived
    ) => WithFailureLogged(InternalCreateAsync(template, parent, onBeforeInitialize, active, arrived));

    public Task<T?> CreateAsync<T>(string address, SceneObject parent, Action<T>? onBeforeInitialize = null, bool active = true)
        where T : class => PartOf<T>(CreateAsync(address, parent, Typed(onBeforeInitialize), active));

    /// <summary>
    /// Makes interface from a loaded template. Everything happens within the call, up to the first thing that must be waited for.
    /// </summary>
    public Task<SceneObject?> CreateAsync(
        Template template,
        SceneObject parent,
        Action<UIBase>? onBeforeInitialize = null,
        bool active = true
    ) => WithFailureLogged(OpenWhenReady(MakePart(template, parent), onBeforeInitialize, active));

    public Task<T?> CreateAsync<T>(Template template, SceneObject parent, Action<T>? onBeforeInitialize = null, bool active = true)
        where T : class => PartOf<T>(CreateAsync(template, parent, Typed(onBeforeInitialize), active));

    /// <summary>Makes and opens interface at once, without the work of `HandleInitializeAsync`.</summary>
    public T? Create<T>(Template? template, SceneObject? parent)
        where T : UIBase
    {
        if (PartOf<T>(Create(template, parent, true)) is not { } ui)
            return null;
        ui.InitializeComponents();
        ui.Open();
        return ui;
    }

    /// <summary>Makes the object, or takes one from the pool, and puts its canvas over the others.</summary>
    public SceneObject? Create(Template? template, SceneObject? parent, bool activeOnInstantiate)
    {
        if (template is null)
            return null;
        var created = ObjectPool.Take(template, parent, shown: activeOnInstantiate);
        if (parent == Root)
            ChangeSortingOrder(created);
        if (created.Find<UIBase>() is not { } ui)
            return created;
        if (ui.SourceTemplate is null)
            created.Leaving.Listen(ui.Drop);
        ui.SourceTemplate = template;
        parent?.FindAbove<UIBase>()?.AddDynamicChild(ui);
        return created;
    }

    /// <summary>Prepares interface that has just been made, and opens it unless it was closed meanwhile.</summary>
    internal static async Task<SceneObject?> OpenWhenReady(
        UIBase? ui,
        Action<UIBase>? onBeforeInitialize,
        bool active,
        Action<SceneObject?>? arrived = null
    )
    {
        if (ui is null)
        {
            arrived?.Invoke(null);
            return null;
        }
        if (onBeforeInitialize is not null)
            ui.Guard(() => onBeforeInitialize(ui));
        await ui.InitializeAsync();
        var created = IsWanted() ? ui.Owner : null;
        if (arrived is not null)
            ui.Guard(() => arrived(created));
        if (!IsWanted())
            return created;
        if (active)
            ui.Owner.Active = true;
        ui.Open();
        return created;

        bool IsWanted() => ui.IsStillOpen && !GameStarter.GameWillExit;
    }

    private async Task<SceneObject?> InternalCreateAsync(
        Asset<Template> asset,
        SceneObject parent,
        Action<UIBase>? onBeforeInitialize,
        bool active,
        Action<SceneObject?>? arrived
    )
    {
        var ui = MakePart(await asset, parent);
        // The template stays loaded as long as an object that was made from it exists. An object from the pool holds its template already.
        if (ui is { HoldsTemplate: false })
        {
            ui.HoldsTemplate = true;
            _ = asset.EndWith(ui.Owner.Life);
        }
        else
            asset.Dispose();
        // The template of the login is not kept loaded, since the login does not open again in the same game.
        if (ui is not (null or UILoginScene))
            Remember(asset.Address);
        return await OpenWhenReady(ui, onBeforeInitialize, active, arrived);
    }

    // Logs a failure of the opening, since most callers do not await it.
    private static Task<SceneObject?> WithFailureLogged(Task<SceneObject?> opening)
    {
        opening.Forget();
        return opening;
    }

    private void Remember(string address)
    {
        var known = _recentTemplates.FindIndex(one => one.Template.Address == address);
        _recentTemplates.Add((Assets.Get<Template>(address).EndWith(Life), GameClock.RealTime + TemplateSeconds));
        if (known >= 0)
            ForgetTemplate(known);
        ForgetOldTemplates();
    }

    private void ForgetOldTemplates()
    {
        while (_recentTemplates is [var oldest, ..] && (_recentTemplates.Count > MostRecentTemplates || oldest.Until < GameClock.RealTime))
            ForgetTemplate(0);
    }

    private void ForgetTemplate(int index)
    {
        Life.Remove(_recentTemplates[index].Template);
        _recentTemplates[index].Template.Dispose();
        _recentTemplates.RemoveAt(index);
    }

    private UIBase? MakePart(Template? template, SceneObject parent)
    {
        var created = GameStarter.GameWillExit || parent.IsDead ? null : Create(template, parent, false);
        if (created?.Find<UIBase>() is { } ui)
        {
            ui.InitializeComponents();
            return ui;
        }
        if (created is not null)
            Log.Error($"{template} has no UIBase, so it cannot be opened");
        created?.Destroy();
        return null;
    }

    private static Action<UIBase>? Typed<T>(Action<T>? action)
        where T : class =>
        action is null
            ? null
            : ui =>
            {
                if (PartOf<T>(ui.Owner) is { } typed)
                    action(typed);
                else
                    Log.Error($"{ui.Owner.Name} has no {typeof(T).Name}");
            };

    private static T? PartOf<T>(SceneObject? created)
        where T : class => created.OrNull()?.Find<T>();

    private static async Task<T?> PartOf<T>(Task<SceneObject?> opening)
        where T : class => PartOf<T>(await opening);
}
