using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The player's scouts.</summary>
public sealed partial class ScoutManager : ComponentSingleton<ScoutManager>
{
    /// <summary>A scout has changed, or another one may be used.</summary>
    public Signal OnUpdateScout { get; } = new();

    /// <summary>The building that sends scouts; null in a city without one.</summary>
    public static LatestBuildingData? ObservationPost =>
        VillageManager.MyVillageData.VillageEntireBuildingsData.FirstOrDefault(static one =>
            one.BasicData.Id == EBuildingType.ObservationPost && one.LevelData.Level > 0
        );

    /// <summary>Cells along the side of the block that one exploration uncovers; 0 without an observation post.</summary>
    public static int ScoutRange
    {
        get
        {
            var range = GetPostStat("ScoutRange");
            return (int)(StatManager.Instance.GetStatFormula("ScoutRangeBonus")?.GetResult((EStatCalcArg.Arg0, range)) ?? range);
        }
    }

    /// <summary>The blocks that scouts are heading for or exploring.</summary>
    public IEnumerable<SelectFogIndexData> ExploredBlocks => [];

    public static SelectFogIndexData GetBlockAt(Vector2 point) => new(point, ScoutRange);

    /// <summary>Scouts see to every cell of the block already.</summary>
    public bool AlreadySelectFogExploration(SelectFogIndexData block) => GetExploredCells().IsSupersetOf(block.IndexDataGroup);

    private HashSet<Vector2Int> GetExploredCells() => [.. ExploredBlocks.SelectMany(static block => block.IndexDataGroup)];

    private static int GetPostStat(string statId) => Util.TryParse(ObservationPost?.GetStatValue(statId) ?? "", out int value) ? value : 0;
}
