using Engine;

namespace Verdanth;

/// <summary>What a resource field yields, and to which alliance.</summary>
public sealed class UIFieldObjectAllianceResourceLayerPopup : UIFieldObjectBasePopup
{
    [Required]
    private FieldFact _holder = null!,
        _earning = null!;

    protected override void UpdateProperty()
    {
        base.UpdateProperty();
        if (TargetFieldObject is not FieldObjectAllianceResource field)
            return;
        _holder.Show(NameOrNone(field.AllianceInitial, field.AllianceName));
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
