using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Below a marker of the plan: a fort with its alliance, or the name and level of a building that can be conquered.</summary>
public sealed class UIFilterMapTagFloating : UIFloatingTypeBase<FilterMapFieldObjectBase>
{
    // Units of the plate beside the words.
    private const float Rim = 20;

    // Units from farthest out, where the plate stands to the right of its marker: below it lies the land of most players.
    private const float Beside = 22;
    private const float Raised = 22;

    [Required]
    private Picture _plate = null!;

    [Required]
    private NamePlate _name = null!;

    [Required]
    private Label _text = null!;

    protected override void BindProperty(Lifetime until)
    {
        if (Floatable is not { } marker)
            return;
        marker.OnFilterViewDataUpdated.Listen(until, UpdateProperty);
        marker.Tag = _name;
        until.OnEnd(() => marker.Tag = null);
    }

    // From farthest out there is room only for the sanctuary's.
    protected override bool CheckActive() =>
        CameraManager.Instance.CurrentLod < ELevelOfDetail.LOD12
        || Floatable?.FilterViewData?.GetObjectType() == EFieldObjectType.LokiSanctuary;

    protected override Vector2 Settle(Vector2 point, float unit) =>
        CameraManager.Instance.CurrentLod < ELevelOfDetail.LOD12
            ? point
            : point + new Vector2(Beside + _plate.Rect.Extra.X / 2, Raised) * unit;

    protected override void UpdateProperty()
    {
        if (Floatable?.FilterViewData is not { } place)
            return;
        var name = StringTable.GetOccupiedBuildingNameString(place.GetObjectType().ToString());
        _text.Text = place.GetObjectType() switch
        {
            EFieldObjectType.AllianceBuilding => Markup.Literal(
                AllianceUtil.GetBuildingName(
                    place.AllianceInitial,
                    DataContext.Tables.AllianceBuilding.GetDataNodeByIndex(place.TemplateId)
                )
            ),
            EFieldObjectType.LokiSanctuary => name ?? "",
            _ => StringUtil.FormatUI("FilterView_LevelTag", name, place.GetLevel()),
        };
        _plate.Rect.Extra = _plate.Rect.Extra with { X = _text.Measure(_text.Text).X + Rim };
    }
}
