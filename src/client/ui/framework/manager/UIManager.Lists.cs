using PopupRow = DataCenter.UIPopup.DataNode;

namespace Verdanth;

/// <summary>Lists the open windows in their order, and hides those that a newer one covers.</summary>
public sealed partial class UIManager
{
    private const string HIDE_SCENE_REASON = "Popup";

    private readonly CanvasOrder _openUICanvas = new();

    /// <summary>Returns the topmost open popup; null when none is open.</summary>
    public UIPopupBase? GetLastOpenedPopup() => _openedPopupUI.FindLast(static popup => popup.IsStillOpen);

    public T? GetOpenedUI<T>()
        where T : class => (_openedUI.Find(IsLiving<T>) ?? _openedPopupUI.Find(IsLiving<T>)) as T;

    public T? GetLastOpenedUI<T>()
        where T : class => _openedUI.FindLast(IsLiving<T>) as T;

    public bool HasOpened<T>()
        where T : class => GetOpenedUI<T>() is not null;

    /// <summary>Puts the object's canvas over all others of its layer.</summary>
    public void ChangeSortingOrder(SceneObject widget) => _openUICanvas.PutOnTop(widget.Find<Canvas>());

    /// <summary>Hides the older popups and shows the newest. `bOpened` tells whether the newest popup is in the list already.</summary>
    public void HidePrePopup(bool bOpened)
    {
        foreach (var popup in Older(bOpened))
            popup.Hide();
        GetLastOpenedPopup()?.Show();
    }

    public void ShowPrePopup(bool bOpened)
    {
        foreach (var popup in Older(bOpened))
            popup.Show();
    }

    public void HideAllPopups(Predicate<UIPopupBase>? condition = null)
    {
        foreach (var popup in _openedPopupUI.ToArray())
            if (popup.IsAlive() && condition?.Invoke(popup) != false)
                popup.Hide();
    }

    /// <summary>Shows the popups that `HideAllPopups` has hidden, as far as the newest one's row allows.</summary>
    public void ShowOpenedPopups()
    {
        if (GetLastOpenedPopup() is not { PopupNode: { } row } last)
            return;
        last.Show();
        ApplyRow(row, isOpened: false);
    }

    /// <summary>
    /// Removes a closing piece of interface from the lists, and shows what it had hidden, as far as the newest remaining popup's row
    /// allows.
    /// </summary>
    public void SceneShow(UIBase widget)
    {
        if (widget is UILayerPopupBase layer)
            _openedLayerPopupUI.Remove(layer);
        if (widget is not UIPopupBase popup || !_openedPopupUI.Remove(popup))
            return;
        if (GetLastOpenedPopup() is { PopupNode: { } row })
            ApplyRow(row, isOpened: false);
        else
            UISceneManager.Instance.ShowCurrentUIScene(HIDE_SCENE_REASON);
    }

    /// <summary>
    /// Puts a closed piece of interface into its pool, or destroys it. One that is still open is closed first, unless `isForceDestroy` is
    /// set.
    /// </summary>
    public void DestroyWidget(UIBase? widget, bool isForceDestroy)
    {
        if (GameStarter.GameWillExit || !widget.IsAlive())
            return;
        if (widget.State != UIBase.EState.Closed && !isForceDestroy)
        {
            widget.Close();
            return;
        }
        Forget(widget);
        if (widget.IsPoolItem)
        {
            ObjectPool.Keep(widget.Owner, PoolSeconds);
            return;
        }
        // Switches the object off first: it is destroyed only after this frame's layout, and would still take up room in it.
        widget.Owner.Active = false;
        widget.Owner.Destroy();
    }

    internal void Forget(UIBase widget)
    {
        _openedUI.Remove(widget);
        if (widget is UIPopupBase popup)
            _openedPopupUI.Remove(popup);
        if (widget is UILayerPopupBase layer)
            _openedLayerPopupUI.Remove(layer);
        _openUICanvas.Remove(widget.Find<Canvas>());
    }

    public void CloseAll() => Close(_openedUI);

    public void CloseAll<T>()
        where T : class => Close(_openedUI.FindAll(IsLiving<T>));

    public void ClosePopupAll() => Close(_openedPopupUI);

    public void CloseLayerPopup() => Close(_openedUI.FindAll(static ui => ui is UILayerPopupBase));

    /// <summary>Closes what does not stay open when another scene opens.</summary>
    public void SceneChangeClosePopup()
    {
        Close(_openedPopupUI.FindAll(static popup => popup.PopupNode?.IsSceneMoveClose == true));
        CloseLayerPopup();
    }

    /// <summary>
    /// Closes all interface that depends on the player's alliance. Called when the player has lost or left it, and when an alliance accepts
    /// a player who is just founding one.
    /// </summary>
    public void CloseAllianceUI()
    {
        Close(_openedPopupUI.FindAll(static popup => popup.PopupNode?.IsAllianceIndependant == false));
        Close(_openedLayerPopupUI.FindAll(static popup => popup.PopupNode?.IsAllianceIndependant == false));
    }

    public void CloseAllLayerPopupsOnPan()
    {
        var closing = _openedLayerPopupUI.FindAll(static popup => popup.PopupNode?.IsUseDrag == false);
        _openedLayerPopupUI.RemoveAll(closing.Contains);
        Close(closing);
    }

    /// <summary>Closes everything at once, without animations. Used when the game ends.</summary>
    public void CloseAllAtExit()
    {
        foreach (var ui in _openedUI.Concat(_openedPopupUI).Concat(_openedLayerPopupUI).Distinct().ToArray())
            ui.OrNull()?.CloseAtExit();
        _openedUI.Clear();
        _openedPopupUI.Clear();
        _openedLayerPopupUI.Clear();
        _pendingOpenUIs.Clear();
        _openUICanvas.Clear();
        if (UISceneManager.IsCreated)
            UISceneManager.Instance.OrNull()?.CloseAtExit();
    }

    private void ApplyRow(PopupRow row, bool isOpened)
    {
        var scenes = UISceneManager.Instance;
        var isHidden = scenes.IsContainsHideSceneReason(HIDE_SCENE_REASON);
        if (row.IsHUDHide && !isHidden)
            scenes.HideCurrentUIScene(HIDE_SCENE_REASON);
        else if (!row.IsHUDHide && isHidden)
            scenes.ShowCurrentUIScene(HIDE_SCENE_REASON);
        if (row.IsHidePrePopup)
            HidePrePopup(true);
        else
            ShowPrePopup(isOpened);
    }

    private UIPopupBase[] Older(bool bOpened)
    {
        _openedPopupUI.RemoveAll(static popup => popup.IsDead);
        return [.. _openedPopupUI.Take(_openedPopupUI.Count - (bOpened ? 1 : 0))];
    }

    private static bool IsLiving<T>(UIBase ui) => ui is T && ui.IsStillOpen;

    private static void Close(IEnumerable<UIBase> all)
    {
        foreach (var ui in all.ToArray())
            ui.OrNull()?.Close();
    }
}
