using DataCenter;

namespace Verdanth;

/// <summary>One area of a chapter, with the most stars that the player has won in its stage.</summary>
public sealed class AdventureAreaDataExtension(DataCenter.Adventure.DataNode chapter, DataCenter.Adventure.AdventureAreaNode row)
{
    public static int TempleLevel => MyCharacterContextManager.Instance.MyCityData?.TempleLevel ?? 0;

    public DataCenter.Adventure.DataNode Chapter => chapter;
    public DataCenter.Adventure.AdventureAreaNode Row => row;

    /// <summary>The table row with the map, the camera and the slots of the area's stage.</summary>
    public DataCenter.AdventureArea.DataNode Field => DataContext.Tables.AdventureArea.GetDataNode(row.AdventureAreaId)!;
    public int AreaNumber => row.AdventureAreaNumber;
    public bool IsCleared { get; private set; }
    public int earnedStar { get; private set; }

    /// <summary>The text that tells the area's part of the story.</summary>
    public string Tale => StringTable.GetUIString($"AdventureTale_{row.AdventureAreaId}") ?? "";
    public bool NeedsHigherTemple => TempleLevel < row.TempleLevelCondition;

    public void AreaCleared(int starCount)
    {
        IsCleared = true;
        earnedStar = Math.Max(earnedStar, starCount);
    }
}
