using R3;

namespace Verdanth;

/// <summary>The parts of the combat power. Their names are also ids of texts.</summary>
public enum EGodPowerType
{
    BuildingGodPower,
    ResearchGodPower,
    SoldierGodPower,
    CommanderGodPower,
}

/// <summary>The player's combat power and its parts, as last added up.</summary>
public sealed class CharacterInfo
{
    public ReactiveProperty<long> GodPowerReactive { get; } = new(0);
    public long GodPower => GodPowerReactive.Value;

    public Dictionary<EGodPowerType, long> GodPowers { get; } =
        Enum.GetValues<EGodPowerType>().ToDictionary(static type => type, static _ => 0L);
}
