using DataCenter;

namespace Verdanth;

/// <summary>The picture of a building as it looks in the player's age, with its name and description.</summary>
public sealed class UIBuildingThumbnail : UIWidget
{
    private readonly AssetSlot<Sprite> _sprite = new();
    private Picture? _picture;
    private Label? _nameText,
        _descText,
        _detailDescText,
        _levelText;

    public string BuildingName { get; private set; } = "";

    /// <summary>The name with the level, for buildings that have levels.</summary>
    public string LevelName { get; private set; } = "";

    public void SetData(DataCenter.BuildingBasic.DataNode row, int level, bool isGrey = false)
    {
        if (_picture.IsAlive())
        {
            _picture.Sprite = _sprite.Get(PathOf(row, Math.Max(level, 1), VillageManager.MyVillageData.LatestAge.Value), Use);
            _picture.Grey = isGrey;
        }
        BuildingName = StringTable.GetBuildingNameString(row.Id.ToString()) ?? "";
        LevelName = BuildingUtils.GetLevelName(row, level);
        _nameText.SetTextSafe(BuildingName);
        _descText.SetTextSafe(StringTable.GetBuildingDescString(row.Id.ToString()));
        _detailDescText.SetTextSafe(StringTable.GetBuildingDetailDescString(row.Id.ToString()));
        _levelText.SetTextSafe(LevelName);
    }

    public void SetData(VillageDecorationData kind, bool isGrey = false)
    {
        if (_picture.IsAlive())
        {
            _picture.Sprite = _sprite.Get(kind.ResourceSetNode?.UiTemplatePath, Use);
            _picture.Grey = isGrey;
        }
        BuildingName = LevelName = kind.Name;
        _nameText.SetTextSafe(kind.Name);
        _descText.SetTextSafe(StringTable.GetDecoDescString(kind.Id));
        _detailDescText.SetTextSafe(StringTable.GetDecoDetailDescString(kind.Id));
        _levelText.SetTextSafe(kind.Name);
    }

    /// <summary>
    /// Returns the address of the building's picture at that level and age, in the style of the player's civilization; null for none.
    /// </summary>
    internal static string? PathOf(DataCenter.BuildingBasic.DataNode row, int level, EAge age)
    {
        var tables = DataContext.Tables;
        var civilization = VillageManager.MyVillageData.LatestCivilType.Value;
        if (row.Id is EBuildingType.Wall or EBuildingType.GuardPost)
            return tables
                .BuildingResourceFortress.GetDataNode(civilization, age)
                ?.BuildingResourceList.FirstOrDefault(one => one.BuildingType == row.Id)
                ?.UITemplatePath;
        var look = BuildingUtils.LookOf(row.Id, civilization, age);
        return look is null || tables.BuildingResourceSet.GetDataNode(look.BuildingResourceSetTid)?.UITemplatePath is not { } path
            ? null
            : Building.DrawingOf(path, level, age);
    }
}
