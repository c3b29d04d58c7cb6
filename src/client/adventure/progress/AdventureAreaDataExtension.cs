using DataCenter;

namespace Verdanth;

/// <summary>One stage of a chapter, and the best that the player has done there.</summary>
public sealed class AdventureAreaDataExtension(DataCenter.Adventure.DataNode chapter, DataCenter.Adventure.AdventureAreaNode row)
{
    public static int TempleLevel => MyCharacterContextManager.Instance.MyCityData?.TempleLevel ?? 0;

    public DataCenter.Adventure.DataNode Chapter => chapter;
    public DataCenter.Adventure.AdventureAreaNode Row => row;

    /// <summary>Its map, camera and slots.</summary>
    public DataCenter.AdventureArea.DataNode Field => DataContext.Tables.AdventureArea.GetDataNode(row.AdventureAreaId)!;
    public int AreaNumber => row.AdventureAreaNumber;
    public bool IsCleared { get; private set; }
    public int earnedStar { get; private set; }

    /// <summary>What has happened there.</summary>
    public string Tale => StringTable.GetUIString($"AdventureTale_{row.AdventureAreaId}") ?? "";
    public bool NeedsHigherTemple => TempleLevel < row.TempleLevelCondition;

    public void AreaCleared(int starCount)
    {
        IsCleared = true;
        earnedStar = Math.Max(earnedStar, starCount);
    }
}
