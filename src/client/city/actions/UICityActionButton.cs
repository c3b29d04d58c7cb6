using DataCenter;

namespace Verdanth;

/// <summary>The main screen's button that opens the city's to-do list. It is dimmed while there is nothing to do.</summary>
public sealed class UICityActionButton : UIWidget
{
    [Required]
    private UIORVEKButton _button;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _button.OnClick.Listen(_disposables, OnClicked);
        CityActionManager.Instance.OnUpdated.Listen(_disposables, _ => UpdateCityActionButtonDim());
        UpdateCityActionButtonDim();
    }

    private void UpdateCityActionButtonDim() =>
        _button.State = CityActionManager.Instance.IsExistData ? EUIButtonState.Normal : EUIButtonState.Dimmed;

    private void OnClicked()
    {
        ContentsManager.Instance.DelReddot(EContentsType.VillageNotice);
        if (_button.State == EUIButtonState.Dimmed)
            UIToastManager.Instance.ShowToast("Fail_ShortCutEmptyNotice");
        else
            UIManager.Instance.OpenPopupAsync("UICityActionPopup");
    }
}
