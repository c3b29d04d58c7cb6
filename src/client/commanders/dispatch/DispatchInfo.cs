/*
 * Fills a mission's summary from its data row alone, looking up the background by the mission's
 * rarity and the area's picture by its Id.
 */
using DataCenter;

namespace Verdanth;

/// <summary>Shows a mission's destination, and the rarity, grade and number of commanders that it requires.</summary>
public sealed class DispatchInfo : UIWidget
{
    private Picture? _background,
        _area;
    private Map<ERarityType, Sprite> _dispatchRarityDictionary = [];
    private Map<string, Sprite> _areaPictures = [];
    private Label? _title,
        _rarity,
        _commanderMember;
    private List<SceneObject> _gradeGOs = [];

    public void SetData(DataCenter.Dispatch.DataNode row)
    {
        _background.SetSpriteSafe(_dispatchRarityDictionary.Get(row.Rarity));
        _area.SetSpriteSafe(_areaPictures.Get(row.Id));
        _title.SetTextSafe(StringTable.GetDispatchAreaNameString(row.Id));
        _rarity.SetTextSafe(StringTable.GetDispatchRarityConditionString(row.MinCommanderRarity.ToString()));
        _rarity.SetColorSafe(CommanderResource.Instance.FindRarityColor(row.MinCommanderRarity));
        _commanderMember.SetTextSafe(StringUtil.FormatUI("DispatchCondition_CommanderCount", row.CommanderCount));
        // Sets each object on or off, so that a widget used again keeps nothing from an earlier
        // mission. With five objects and a minimum grade of 3, indexes 0 to 2 are on; a minimum
        // above five turns on all five.
        for (var i = 0; i < _gradeGOs.Count; i++)
            _gradeGOs[i].Active = i < row.MinCommanderGrade;
    }
}
