namespace Verdanth;

/// <summary>The balloon over the merchants' tent. It shows the main merchant's face while the merchants are in town.</summary>
public sealed class UIBuildingSpecialShopBalloonFloating : UIBuildingBalloonFloating
{
    [Required]
    private UIORVEKButton _btnBalloon;
    private Picture? _imgIcon,
        _imgFrame;

    protected override void BindProperty(Lifetime until)
    {
        _btnBalloon.OnClick.Listen(until, UISpecialShopPopup.Open);
        SpecialShopManager.Instance.OnUpdatedSpecialShop.Listen(until, UpdateProperty);
    }

    protected override void UpdateProperty()
    {
        if (SpecialShopManager.Instance.MainNpcDataNode is not { } merchant)
            return;
        _imgIcon.ShowSprite(merchant.BallonImagePath, Bound);
        _imgFrame.ShowSprite(merchant.BallonFramePath, Bound);
    }

    // Hides the balloon's frame until the merchant's picture is loaded.
    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        _imgFrame?.Owner.Active = _imgIcon?.Sprite is { IsThere: true };
    }
}
