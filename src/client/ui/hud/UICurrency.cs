namespace Verdanth;

/// <summary>Shows points that grow back by themselves, such as action points, and their maximum. A click offers to refill them.</summary>
public sealed class UICurrency : UIWidget
{
    private ResourceStuffBase? _resource;
    private bool _checkMaxChargeCount = true;
    private UIORVEKButton? _button;
    private UIStuffIcon? _stuffIcon;
    private UICountSlider? _countSlider;

    /// <summary>
    /// Sets which points are shown. With `checkMaxChargeCount`, a click asks for confirmation while they are at their maximum.
    /// </summary>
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
        _button?.OnClick.Listen(_disposables, OnClicked);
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
