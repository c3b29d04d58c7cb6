using DataCenter;
using R3;

namespace Verdanth;

/// <summary>
/// Opens windows while the game starts: a patch, a failed download, a failed sign-in. Their rows, texts and templates are part of the
/// program, so nothing else needs to be loaded.
/// </summary>
public sealed class BuiltInUIManager : Component
{
    private static BuiltInUIManager? _instance;

    private readonly CanvasOrder _openUICanvas = new();
    private readonly List<UIBuiltInPopupBase> _openedPopupUI = [];
    private Canvas _rootCanvas = null!;

    public static BuiltInUIManager Instance => _instance.OrNull() ?? Make();

    public Subject<UIBuiltInPopupBase> OnPopupOpenSubject { get; } = new();
    public Subject<UIBuiltInPopupBase> OnPopupCloseSubject { get; } = new();

    /// <summary>Opens the popup, and returns its object once it is open. Null when its template is missing.</summary>
    public Task<SceneObject?> OpenPopupAsync(string id, Action<UIBase>? onBeforeInitialize = null)
    {
        var row =
            DataContext.Tables.UIPopupBuiltIn.GetDataNode(id)
            ?? throw new NullReferenceException("Not Exist DataNode UIPopup.xml id : " + id);
        var made = Assets.BuiltIn<Template>(row.Template)?.Make(_rootCanvas.Owner, shown: false);
        if (made?.Find<UIBuiltInPopupBase>() is not { } ui)
        {
            Log.Error($"There is no built-in popup {row.Template}");
            made?.Destroy();
            return Task.FromResult<SceneObject?>(null);
        }
        made.Leaving.Listen(ui.Drop);
        made.Add<SceneObjectDestroyWhenExit>();
        _openUICanvas.PutOnTop(made.Find<Canvas>());
        return UIManager.OpenWhenReady(
            ui,
            onBeforeInitialize,
            active: true,
            created =>
            {
                if (created is not null)
                    OnArrived(ui, row);
            }
        );
    }

    public async Task<T?> OpenPopupAsync<T>(string id, Action<T>? onBeforeInitialize = null)
        where T : class
    {
        var created = await OpenPopupAsync(
            id,
            (UIBase ui) =>
            {
                if (ui is T popup)
                    onBeforeInitialize?.Invoke(popup);
            }
        );
        return created?.Find<T>();
    }

    public UIBuiltInPopupBase? GetLastOpenedPopup() => _openedPopupUI.FindLast(static popup => !popup.IsDead);

    /// <summary>Destroys a closed popup: unlike others, built-in popups are not kept in a pool.</summary>
    public void DestroyWidget(UIBuiltInPopupBase widget)
    {
        _openedPopupUI.Remove(widget);
        widget.Owner.Destroy();
    }

    private void OnArrived(UIBuiltInPopupBase popup, DataCenter.UIPopupBuiltIn.DataNode row)
    {
        popup.Initialize(row);
        _openedPopupUI.RemoveAll(static one => one.IsDead);
        foreach (var older in _openedPopupUI)
        {
            if (row.IsHidePrePopup)
                older.Hide();
            else
                older.Show();
        }
        _openedPopupUI.Add(popup);
        GameStarter.ExtraContextData.LastOpenedPopupId = row.Id;
        OnPopupOpenSubject.OnNext(popup);
    }

    private static BuiltInUIManager Make()
    {
        var holder = new SceneObject(nameof(BuiltInUIManager));
        holder.MakePersistent();
        _instance = holder.Add<BuiltInUIManager>();
        _instance._rootCanvas = holder.Add<Canvas>();
        _instance._rootCanvas.SortingLayerName = "BuiltIn";
        return _instance;
    }
}
