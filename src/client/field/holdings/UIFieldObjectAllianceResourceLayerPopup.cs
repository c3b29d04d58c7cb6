using Engine;

namespace Verdanth;

/// <summary>What a resource field yields, and to which alliance.</summary>
public sealed class UIFieldObjectAllianceResourceLayerPopup : UIFieldObjectBasePopup
{
    [Required]
    private FieldFact _holder = null!,
        _earning = null!;

    [Required]
    private UIORVEKButton _profileBtn = null!;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (TargetFieldObject is FieldObjectAllianceResource field)
            OnClick(_profileBtn, () => AllianceManager.Instance.OpenOtherAllianceInfoPopup(field.AllianceId));
    }

    protected override void UpdateProperty()
    {
        base.UpdateProperty();
        if (TargetFieldObject is not FieldObjectAllianceResource field)
            return;
        _holder.Show(NameOrNone(field.AllianceInitial, field.AllianceName));
        _profileBtn.Owner.Active = field.AllianceId != 0;
        if (field.DataNode?.TerritoryEarningDataNode is { } yield)
            _earning.Show(
                StuffUtil.GetName(yield.StuffType, yield.StuffId),
                StringUtil.FormatUI("OccupySvSPointStandardAmount", yield.StuffAmount.ToThousandSeperated())
            );
        else
            _earning.Show(null);
        ShowActions(EAction.None);
    }
}
