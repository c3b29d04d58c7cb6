using Engine;

namespace Verdanth;

/// <summary>Points that grow by themselves: how many of how many there are, and the way to more.</summary>
public sealed class UICurrency : UIWidget
{
    private ResourceStuffBase? _resource;
    private bool _checkMaxChargeCount = true;
    private UIORVEKButton? _button;
    private UIStuffIcon? _stuffIcon;
    private UICountSlider? _countSlider;

    /// <summary>With the flag the player is asked first when there is no room for more.</summary>
    public void SetResource(ResourceStuffBase? data, bool checkMaxChargeCount)
    {
        (_resource, _checkMaxChargeCount) = (data, checkMaxChargeCount);
        if (data is null)
            return;
        MyCharacterContextManager
            .Instance.BindResourceChanged(
                (id, _) =>
                {
                    if (id == _resource?.Id)
                        UpdateProperty();
                }
            )
            .EndWith(_disposables);
        _stuffIcon.OrNull()?.SetDataByReesourceStuff(data).Apply();
        UpdateProperty();
    }

    public void UpdateProperty()
    {
        if (_resource is { } resource)
            _countSlider.OrNull()?.UpdateCount(resource.Amount, resource.MaxChargeCount);
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _button.OnClickAddListenerSafe(OnClicked).EndWith(_disposables);
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        _resource = null;
    }

    private void OnClicked()
    {
        if (_resource is null)
            return;
        if (_checkMaxChargeCount && _resource.IsOverMaxChargeCount)
            UIManager.Instance.OpenPopupAsync<UIPopupBase>(
                "MaxCurrencyNotice",
                static popup => popup.SubscribeButtonEvents(static _ => UIActionPointChargePopup.Open())
            );
        else
            UIActionPointChargePopup.Open();
    }
}
