namespace Verdanth;

/// <summary>The key under which stats are added up. Stats of the same type and target share a key, even if their ids differ.</summary>
public readonly record struct StatKey
{
    private readonly EStatType _statType;
    private readonly EStatTargetType _statTargetType;
    private readonly string _targetId;

    public StatKey(EStatType statType, EStatTargetType targetType = default, string targetId = "")
    {
        (_statType, _statTargetType) = (statType, targetType);
        _targetId = TellsTargetsApart(targetType) ? targetId : "";
    }

    public static StatKey Of(DataCenter.Stat.DataNode? row) =>
        new(row?.StatType ?? EStatType.None, row?.TargetDataNode?.TargetType ?? EStatTargetType.None, row?.TargetDataNode?.TargetId ?? "");

    public bool Equals(StatKey other) =>
        _statType == other._statType
        && _statTargetType == other._statTargetType
        && string.Equals(_targetId, other._targetId, StringComparison.OrdinalIgnoreCase);

    public override int GetHashCode() =>
        HashCode.Combine(_statType, _statTargetType, StringComparer.OrdinalIgnoreCase.GetHashCode(_targetId ?? ""));

    // Whether stats for different targets of this kind are added up separately. For all other kinds, they share one sum.
    private static bool TellsTargetsApart(EStatTargetType type) =>
        type
            is EStatTargetType.Currency
                or EStatTargetType.UnitCategory
                or EStatTargetType.Soldier
                or EStatTargetType.AllianceCurrency
                or EStatTargetType.AllianceBuilding;
}
