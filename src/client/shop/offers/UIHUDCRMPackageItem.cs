/*
 * Binds one offer's icon, countdown, badge and click to a button, in a way that lets the same
 * button be given another offer later.
 */
namespace Verdanth;

/// <summary>One offer's button, with the time that is left.</summary>
public sealed class UIHUDCRMPackageItem : UIShopWidget
{
    [Required]
    private UIORVEKButton _button;
    private Label? _txtmExpireTime;
    private Picture? _imgIcon;
    private Reddot? _reddot;

    public void SetData(CRMPackageDataContext offer)
    {
        // Ends what the previous call bound; otherwise a click on a reused button would still open
        // the earlier offer too.
        _shown.Clear();
        Owner.Name = offer.CRMNode.Id;
        _imgIcon.ShowSprite(offer.CRMNode.ButtonIcon, _shown);
        _txtmExpireTime.ShowCountDown(offer.ExpireDateTime, "Shop_Time", _shown);
        _reddot.UpdateReddotBindingSafe(
            new HasCRMPackageReddot(offer.CRMTemplateId) { ActivationTag = ReddotTagHelper.PackageCRMReddotTag.TagValue }
        );
        _button.OnClick.Listen(_shown, () => PackageManager.Instance.CRM.OpenPopup(offer));
    }
}
