/*
 * Fills the panel from the field's own alliance data and from the earning row of its data node.
 * The click handler is bound once, while `UpdateProperty` decides on each refresh whether the
 * button shows.
 */
namespace Verdanth;

/// <summary>The panel of an alliance's resource field: its yield and the alliance that gets it.</summary>
public sealed class UIFieldObjectAllianceResourceLayerPopup : UIFieldObjectBasePopup
{
    [Required]
    private FieldFact _holder,
        _earning;

    [Required]
    private UIORVEKButton _profileBtn;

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
        _holder.Show(AllianceOrNone(field.AllianceInitial, field.AllianceName));
        // An alliance id of 0 means no owner, so there is no profile to open.
        _profileBtn.Owner.Active = field.AllianceId != 0;
        // Either link may be missing. Text and icon both depend on this one value, so they are
        // given or left out together.
        var earning = field.DataNode?.TerritoryEarningDataNode;
        _earning.Show(
            earning is null ? null : StringUtil.FormatUI("TerritoryEarningStandardAmount", earning.StuffAmount.ToThousandSeperated())
        );
        _earning.ShowIcon(earning is null ? null : StuffUtil.GetIcon(earning.StuffType, earning.StuffId));
        ShowActions(EAction.None);
    }
}
