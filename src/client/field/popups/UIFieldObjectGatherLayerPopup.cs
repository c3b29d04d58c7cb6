using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>What can be gathered at a place, how much is left, and who does it.</summary>
public sealed class UIFieldObjectGatherLayerPopup : UIFieldObjectBasePopup
{
    [Required]
    private Picture _imgFrontIcon = null!;

    [Required]
    private Label _txtmCapacity = null!;

    [Required]
    private Label _txtzCollectorName = null!;

    [Required]
    private UIORVEKButton _btnReturnToHome = null!;

    private FieldObjectGatherable? Place => TargetFieldObject as FieldObjectGatherable;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Place?.OnAmountChanged.Listen(_disposables, _ => UpdateProperty());
        _btnReturnToHome.OnClick.Listen(
            _disposables,
            () =>
            {
                Place?.GatheringTroop?.RequestMoveToHome();
                Close();
            }
        );
    }

    protected override void UpdateProperty()
    {
        base.UpdateProperty();
        if (Place is not { } place)
            return;
        if (place.DataNode is { } row)
            _imgFrontIcon.SetSpriteSafe(StuffUtil.GetIcon(row.ResourceDataNode.StuffType, row.ResourceDataNode.StuffId));
        _txtmCapacity.Text = place.TotalAmount.ToThousandSeperated();
        _txtzCollectorName.Text = place.GatheringTroop is { } troop
            ? Markup.Literal(troop.GetName())
            : StringTable.GetUIString("MapObject_Nobody") ?? "";
        _btnReturnToHome.Owner.Active = place.IsMine();
        ShowMarch(!place.IsMineOrAlly(), place.CanGather ? "MapObject_Gather" : "MapObject_Attack");
    }
}
