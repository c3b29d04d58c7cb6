namespace OBase.SharedRule;

/// <summary>
/// A part of the player's combat power, which the game calls god power. The classes below each stand for one source of it.
/// </summary>
public abstract class GodPowerNode
{
    public long TotalGodPower { get; protected set; }

    public long GetGodPower() => TotalGodPower;
}

public sealed class BuildingGodPower : GodPowerNode
{
    public BuildingGodPower(long buildingLevelGodPower) => TotalGodPower = buildingLevelGodPower;
}

public sealed class CommanderGodPower : GodPowerNode
{
    public CommanderGodPower(long baseGodPower, long levelGodPower, long abilityGodPower, long skillGodPower, long blessingGodPower) =>
        TotalGodPower = baseGodPower + levelGodPower + abilityGodPower + skillGodPower + blessingGodPower;
}

/// <summary>The combat power of all living soldiers of one kind.</summary>
public sealed class SoldierGodPower : GodPowerNode
{
    public SoldierGodPower(long aliveSoldierGodPower) => TotalGodPower = aliveSoldierGodPower;
}

public sealed class ResearchGodPower : GodPowerNode
{
    public ResearchGodPower(long levelGodPower) => TotalGodPower = levelGodPower;
}

/// <summary>Adds up the combat power of one source, such as all buildings.</summary>
public abstract class GodPowerBuilder<TPart> : GodPowerNode
    where TPart : GodPowerNode
{
    public void Add(TPart part) => TotalGodPower += part.TotalGodPower;
}

public sealed class BuildingGPBuilder : GodPowerBuilder<BuildingGodPower>;

public sealed class CommanderGPBuilder : GodPowerBuilder<CommanderGodPower>;

public sealed class SoldierGPBuilder : GodPowerBuilder<SoldierGodPower>;

public sealed class ResearchGPBuilder : GodPowerBuilder<ResearchGodPower>;
