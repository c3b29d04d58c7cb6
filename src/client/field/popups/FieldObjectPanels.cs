using DataCenter;

namespace Verdanth;

/// <summary>Opens and closes the panel beside the selected object on the map. Only one is open at a time.</summary>
public sealed class FieldObjectPanels : VanillaSingleton<FieldObjectPanels>
{
    private FieldObjectCommon? _selected;
    private UIFieldObjectBasePopup? _popup;

    /// <summary>
    /// Selects the object and opens its panel, which closes when the selection ends. `ask` first fetches details from the server; if it
    /// returns null, no panel opens.
    /// </summary>
    public async Task OpenLayerPopup([RowOf("UILayerPopup")] string id, FieldObjectCommon one, Func<Task<object?>>? ask = null)
    {
        if (_selected is { } before)
            FieldObjectManager.Instance.GetFieldObject(before.ViewId)?.SetSelected(false);
        _selected = one;
        if (LODViewResource.IsFieldView(CameraManager.Instance.CurrentLod))
            SpatialUIManager.Instance.ShowSelectorUI(one);
        FieldObjectManager.Instance.GetFieldObject(one.ViewId)?.SetSelected(true);
        var details = ask is null ? null : await ask();
        if (_selected != one)
            return;
        if (ask is not null && details is null)
        {
            // Ends the selection, so that the next tap on the object tries again to open the panel.
            FieldObjectTouchManager.Instance.UnSelectFieldObject(one);
            return;
        }
        _ = UIManager.Instance.OpenLayerPopupAsync<UIFieldObjectBasePopup>(
            id,
            popup =>
            {
                _popup = popup;
                if (_selected == one)
                    popup.SetObject(one, details);
                else
                    popup.Close();
            },
            one.ObjectId
        );
    }

    /// <summary>Forgets a panel that has closed. Its instance may later be shown again for another object.</summary>
    public void OnClosed(UIFieldObjectBasePopup popup)
    {
        if (_popup == popup)
            _popup = null;
    }

    public void CloseLayerPopup(FieldObjectCommon one)
    {
        if (_selected != one)
            return;
        _selected = null;
        SpatialUIManager.Instance.HideSelectorUI(one);
        FieldObjectManager.Instance.GetFieldObject(one.ViewId)?.SetSelected(false);
        _popup.OrNull()?.Close();
        _popup = null;
    }
}
