using System.Globalization;
using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>The named areas of the map, and the ground on which nothing can be placed.</summary>
public sealed partial class TerrainManager
{
    private readonly List<FieldArea> _fieldAreas = [];

    /// <summary>The areas of the field that is shown; empty in an adventure.</summary>
    public IReadOnlyList<FieldArea> FieldAreas => _fieldAreas;

    /// <summary>While true, no message with the area's name appears when the camera enters an area.</summary>
    public bool EntryToastLock { get; set; }

    /// <summary>Rivers and mountains; `ShowArea` colours them while something is being placed. Null without a field.</summary>
    public NavigationBlockArea? NavigationBlockArea { get; private set; }

    /// <summary>True when a thing of this kind and radius would touch a river or a mountain.</summary>
    public bool IsCollidingWithNavigationBlockArea(EFieldObjectType kind, Vector2 place, float radius) =>
        NavigationBlockArea?.Blocks(kind, place, radius) ?? false;

    /// <summary>Returns the id of the area at a position, such as "area_1_2". Empty where there is no area.</summary>
    public string GetAreaId(Vector2 position) => GetAreaTemplatidOnPoint(position)?.areaId ?? "";

    public FieldArea? GetAreaTemplatidOnPoint(Vector2 point) => _fieldAreas.Find(area => area.IsWithinArea(point));

    /// <summary>Returns the number by which the platform's logs know the area of a city. Empty where there is no area.</summary>
    public string GetCityAreaId(Vector2 cityPosition)
    {
        var id = GetAreaId(cityPosition);
        return AreaRows.FirstOrDefault(row => row.AreaId == id)?.TemplateId.ToString(CultureInfo.InvariantCulture) ?? "";
    }

    /// <summary>
    /// Shows the name of the area at the middle of the view, unless a window is open over the map. It is not shown together with a boss's
    /// health bar either, since it would hide the boss's head.
    /// </summary>
    public void UpdateFieldArea(Vector2 viewpointOnField)
    {
        var isMapFree =
            CameraManager.Instance.CameraControlMode == CameraManager.ECameraControlMode.Field
            && UIManager.Instance.GetLastOpenedPopup() is null
            && IndicatorManager.Instance.RaidBossBar is not { ActiveInTree: true };
        if (isMapFree && GetAreaTemplatidOnPoint(viewpointOnField) is { } area)
            ShowFieldEntryToast(area.areaId);
    }

    public void ShowFieldEntryToast(string fieldAreaId)
    {
        if (EntryToastLock)
            return;
        var name = StringTable.GetAreaNameString(fieldAreaId);
        var text = StringUtil.SafeFormat(StringTable.GetUIToastTextString("CameraNotice_FieldView"), name);
        UIToastManager.Instance.ShowToast("CameraNotice_FieldView", text);
    }

    // The rows of the map's areas in the game's tables. Adventures have none, since the same map numbers stand for other maps there.
    private IEnumerable<DataCenter.FieldStage.AreaDataNode> AreaRows =>
        CurrentFieldChangeTerrainData is { FieldLevelType: EClientFieldLevelType.Main } current
            ? DataContext.Tables.FieldStage.GetDataNode(current.MapIndex)?.StageDataList.SelectMany(static stage => stage.AreaDataList)
                ?? []
            : [];

    // Creates all areas at once, not over several frames: the login asks for the city's area before the next frame.
    private void CreateFieldAreas(FieldChangeTerrainDataBase field)
    {
        if (field.Parents.Get(FieldTransform.EFlag.FieldArea)?.Owner is not { } parent)
            return;
        if (field.MapInfo is { } map)
            NavigationBlockArea = new NavigationBlockArea(map, parent);
        foreach (var row in AreaRows)
        {
            if (row.AreaTemplate.Length == 0)
                continue;
            using var template = Assets.Get<Template>(row.AreaTemplate);
            if (template.Value?.Make(parent)?.Find<FieldArea>() is { } area)
                _fieldAreas.Add(area);
        }
    }

    private void ReleaseFieldAreas()
    {
        foreach (var area in _fieldAreas)
            area.OrNull()?.Owner.Destroy();
        _fieldAreas.Clear();
        NavigationBlockArea?.HideArea();
        NavigationBlockArea = null;
    }
}
