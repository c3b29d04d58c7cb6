namespace Realm;

/// <summary>A player's soldiers by kind and state, and the commanders.</summary>
[Kept(typeof(ArmyFeature))]
public sealed class Army
{
    public readonly Dictionary<(int TemplateId, ESoldierState State), long> Soldiers = [];
    public readonly Dictionary<int, CommanderData> Commanders = [];
}
