namespace Verdanth;

/// <summary>The settings by which the likely outcome of a fight against a monster is told.</summary>
public sealed class DifficultyResource : AssetSingleton<DifficultyResource>
{
    private double _attackWeight = 1,
        _defenceWeight = 1,
        _healthWeight = 1;

    /// <summary>The player's strength as a percentage of the monster's: below this, defeat is likely.</summary>
    public int DefeatPercent { get; private set; }

    /// <summary>Above this percentage, victory is likely.</summary>
    public int VictoryPercent { get; private set; }

    /// <summary>
    /// In an adventure, the player's share of the strength of both sides together, in per cent: up to this, defeat is likely.
    /// </summary>
    public int AdventureDefeatPercent { get; private set; }

    /// <summary>From this share on, victory is likely.</summary>
    public int AdventureVictoryPercent { get; private set; }

    public double Weigh(DataCenter.Soldier.DataNode kind) =>
        _attackWeight * kind.AttackPower + _defenceWeight * kind.DefensePower + _healthWeight * kind.HealthPower;
}
