using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>Whose a fort or a flag is, in which state, and how much it can still take.</summary>
public sealed class UIFieldObjectAllianceBuildingLayerPopup : UIFieldObjectBasePopup
{
    [Required]
    private FieldFact _holder = null!,
        _state = null!,
        _hp = null!,
        _remainTime = null!;

    [Required]
    private Slider _sliderHp = null!;

    private FieldObjectAllianceBuilding? Building => TargetFieldObject as FieldObjectAllianceBuilding;

    protected override string? InfoText => StringTable.GetAllianceBuildingDescString(Building?.Node?.Id ?? "");

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Building?.OnUpdateHp.Listen(_disposables, _ => UpdateProperty());
    }

    protected override void UpdateProperty()
    {
        base.UpdateProperty();
        if (Building is not { } building)
            return;
        _holder.Show(NameOrNone(building.AllianceInitial, building.AllianceName));
        _state.Show(StringTable.GetUIString($"AllianceBuildingState_{building.BuildingState}"));
        _hp.Show($"{((long)building.Hp).ToThousandSeperated()} / {((long)building.MaxHp).ToThousandSeperated()}");
        _sliderHp.Value = building.MaxHp > 0 ? building.Hp / building.MaxHp : 0;
        _remainTime.CountDown(building.BurningEnd);
        ShowActions(building.IsAlly() ? EAction.Support : EAction.Scout | EAction.Rally | EAction.Attack);
    }
}
