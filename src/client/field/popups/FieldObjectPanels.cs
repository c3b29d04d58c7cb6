using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>Opens and closes the one panel beside the selected object of the map.</summary>
public sealed class FieldObjectPanels : VanillaSingleton<FieldObjectPanels>
{
    private FieldObjectCommon? _selected;
    private UIFieldObjectBasePopup? _popup;

    /// <summary>
    /// Marks an object and opens the panel beside it, which closes with the selection. `ask` gets what only the server knows; without an
    /// answer there is no panel.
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
            // The next touch asks again.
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

    /// <summary>A panel has closed by itself, and may be used again for something else.</summary>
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
