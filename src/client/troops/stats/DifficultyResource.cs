namespace Verdanth;

/// <summary>The numbers by which the outcome of a fight against a monster is foretold.</summary>
public sealed class DifficultyResource : AssetSingleton<DifficultyResource>
{
    private double _attackWeight = 1,
        _defenceWeight = 1,
        _healthWeight = 1;

    /// <summary>The player's strength in per cent of the monster's.</summary>
    public int DefeatPercent { get; private set; }
    public int VictoryPercent { get; private set; }

    /// <summary>The player's share of the strength of both sides.</summary>
    public int AdventureDefeatPercent { get; private set; }
    public int AdventureVictoryPercent { get; private set; }

    public double Weigh(DataCenter.Soldier.DataNode kind) =>
        _attackWeight * kind.AttackPower + _defenceWeight * kind.DefensePower + _healthWeight * kind.HealthPower;
}
