namespace Verdanth;

/// <summary>The settings by which the likely outcome of a fight against a monster is told.</summary>
public sealed class DifficultyResource : AssetSingleton<DifficultyResource>
{
    private double _attackWeight = 1,
        _defenceWeight = 1,
        _healthWeight = 1;

    /// <summary>Defeat is likely when the player's strength is less than this percentage of the monster's.</summary>
    public int DefeatPercent { get; private set; }

    /// <summary>Victory is likely when the player's strength is more than this percentage of the monster's.</summary>
    public int VictoryPercent { get; private set; }

    /// <summary>
    /// For adventures: the player's share, in per cent, of the strength of both sides together. Up to this share, defeat is likely.
    /// </summary>
    public int AdventureDefeatPercent { get; private set; }

    /// <summary>
    /// For adventures: the player's share, in per cent, of the strength of both sides together. From this share on, victory is likely.
    /// </summary>
    public int AdventureVictoryPercent { get; private set; }

    public double Weigh(DataCenter.Soldier.DataNode kind) =>
        _attackWeight * kind.AttackPower + _defenceWeight * kind.DefensePower + _healthWeight * kind.HealthPower;
}
