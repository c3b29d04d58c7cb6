using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The pictures, colours and timings of the alliance's windows and buildings.</summary>
public sealed class AllianceResource : AssetSingleton<AllianceResource>
{
    private Map<EAllianceMemberRank, Sprite> _rankDictionary = [];
    private Map<string, Sprite> _buildingTypeDictionary = [];
    private Map<EAllianceResourceObjectType, Sprite> _allianceResourceIconDict = [];
    private Color _fullHpBarColor,
        _burningHpBarColor,
        _stopRepairHpBarColor,
        _repairingHpBarColor,
        _repairingHpSpeedColor,
        _stopRepairHpSpeedColor,
        _burningHpSpeedColor;

    public int ResearchConditionMaxCount = 2;

    /// <summary>In seconds, as the next three.</summary>
    public float ResearchFocusItemTime = 2;
    public float ReceiveEffectTime = 2;
    public float ReceiveMoveScrollTime = 0.5f;
    public float AllianceListResearchDelay = 1;

    public Sprite? GetRankIcon(EAllianceMemberRank rank) => _rankDictionary.Get(rank);

    /// <summary>Takes the name of an `EAllianceBuildingType`, or "AllianceResource" for the fields.</summary>
    public Sprite? GetBuildingType(string typeId) => _buildingTypeDictionary.Get(typeId);

    public Sprite? GetAllianceResourceIcon(EAllianceResourceObjectType type) => _allianceResourceIconDict.Get(type);

    public Color GetHpBarColor(double hp, double maxHp, EAllianceBuildingState state) =>
        state switch
        {
            _ when hp / maxHp >= 1 => _fullHpBarColor,
            EAllianceBuildingState.Repair => _repairingHpBarColor,
            EAllianceBuildingState.Burning => _burningHpBarColor,
            _ => _stopRepairHpBarColor,
        };

    public Color GetHpSpeedColor(EAllianceBuildingState state) =>
        state switch
        {
            EAllianceBuildingState.Repair => _repairingHpSpeedColor,
            EAllianceBuildingState.Burning => _burningHpSpeedColor,
            _ => _stopRepairHpSpeedColor,
        };
}
