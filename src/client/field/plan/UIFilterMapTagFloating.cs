using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// The name tag below a marker on the map at the farthest zoom. For a fort it also shows the alliance, and for a building that can be
/// conquered the level.
/// </summary>
public sealed class UIFilterMapTagFloating : UIFloatingTypeBase<FilterMapFieldObjectBase>
{
    // How much wider the plate is than its words, in canvas units.
    private const float PlateMargin = 20;

    // At `LOD12`, the farthest zoom level, the name stands to the right of its marker, since the land of most players lies below it. This
    // is the gap between them, in canvas units.
    private const float FarOffsetRight = 22;

    // At `LOD12`, the farthest zoom level, the name stands this many canvas units higher than at the other levels.
    private const float FarOffsetUp = 22;

    [Required]
    private Picture _plate;

    [Required]
    private NamePlate _name;

    [Required]
    private Label _text;

    protected override void BindProperty(Lifetime until)
    {
        if (Floatable is not { } marker)
            return;
        marker.OnFilterViewDataUpdated.Listen(until, UpdateProperty);
        marker.Tag = _name;
        until.OnEnd(() => marker.Tag = null);
    }

    // At `LOD12`, the farthest zoom level, there is free space only for the sanctuary's name.
    protected override bool CheckActive() =>
        CameraManager.Instance.CurrentLod < ELevelOfDetail.LOD12
        || Floatable?.FilterViewData?.GetObjectType() == EFieldObjectType.LokiSanctuary;

    protected override Vector2 Settle(Vector2 point, float unit) =>
        CameraManager.Instance.CurrentLod < ELevelOfDetail.LOD12
            ? point
            : point + new Vector2(FarOffsetRight + _plate.Rect.Extra.X / 2, FarOffsetUp) * unit;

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
        _plate.Rect.Extra = _plate.Rect.Extra with { X = _text.Measure(_text.Text).X + PlateMargin };
    }
}
