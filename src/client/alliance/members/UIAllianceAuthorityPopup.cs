using DataCenter;
using static NetworkMessage.EAllianceAuthority;

namespace Verdanth;

/// <summary>The table of which rank may do what.</summary>
public sealed class UIAllianceAuthorityPopup : UIAlliancePopupBase
{
    // Each right has its name beside it: rights that the same ranks hold share an enum value, so the value alone does not tell the name.
    private static readonly (string Name, EAllianceAuthority Right)[] Rights =
    [
        (nameof(AllianceQuit), AllianceQuit),
        (nameof(AllianceMailSend), AllianceMailSend),
        (nameof(AllianceApproval), AllianceApproval),
        (nameof(AllianceAppointment), AllianceAppointment),
        (nameof(AllianceLocation), AllianceLocation),
        (nameof(EAllianceAuthority.AllianceResearch), EAllianceAuthority.AllianceResearch),
        (nameof(AllianceStoreAddGoods), AllianceStoreAddGoods),
        (nameof(AllianceBuildingConstruct), AllianceBuildingConstruct),
        (nameof(AllianceBuildingDestory), AllianceBuildingDestory),
        (nameof(AllianceAppointmentOfficer), AllianceAppointmentOfficer),
        (nameof(AllianceProfileEdit), AllianceProfileEdit),
        (nameof(AllianceDisband), AllianceDisband),
    ];

    [Required]
    private UIBaseItemList _rows;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _rows.AddOrUpdateItems<UIAllianceAuthorityRow>(
            Rights.Length,
            static (i, row) => row.SetData(StringTable.GetUIString($"AllianceRight_{Rights[i].Name}"), Rights[i].Right)
        );
    }
}
