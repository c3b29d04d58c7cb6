/*
 * Lets testers change a city directly, without price, build time or a free builder. AddCommands
 * registers the commands from Begin, and Cheats.Run matches the sender's words to the parameters
 * after the player. A step that can't be done throws CommandRefused, whose text becomes the
 * answer; a returned null becomes the plain "done" answer. Levels go through RaiseLevel, the same
 * path that a finished job takes.
 */
namespace Realm;

// The cheat commands for buildings.
internal sealed partial class BuildingFeature
{
    private const int RallyTempleLevel = 8;

    private void AddCommands()
    {
        Command("BuildingUpgradeByType", UpgradeByType);
        Command("CityPreset", (Player player, int templeLevel) => LayOut(player, templeLevel));
        Command("RallyBuildingPreset", PrepareRally);
        Command("RallySoldierPreset", (Player player) => Realm.Cheats.Run(player, "AllSoldierCreate", "100000"));
    }

    // Raises a building by a level. The client is sent the reply to a bought upgrade, since it takes a new level only from that.
    private string UpgradeByType(Player player, EBuildingType type)
    {
        // With several buildings of the type, the lowest is raised, so repeated commands level
        // them evenly.
        var building = player.Part<City>().Buildings.Values.Where(one => TypeOf(one) == type).MinBy(one => one.level);
        if (building is null)
            throw new CommandRefused($"The city has no {type}.");
        if (Realm.Tables.BuildingLevel.GetDataNode(type, building.level + 1) is null)
            throw new CommandRefused($"{type} is at its last level.");
        if (BuildJobs(player).Any(job => job.buildingObjectId == building.objectId))
            throw new CommandRefused($"{type} is being worked on.");
        RaiseLevel(player, building);
        player.Send(new SC_BUILDING_UPGRADE { objectId = building.objectId, byInstant = true });
        return $"{type} has level {building.level}.";
    }

    private string? PrepareRally(Player player)
    {
        // From level 5 this runs three times, from 8 not at all. A refusal ends the command but
        // keeps the levels gained before it.
        for (var level = LevelOf(player, EBuildingType.Temple); level < RallyTempleLevel; level++)
            UpgradeByType(player, EBuildingType.Temple);
        if (LevelOf(player, EBuildingType.Castle) > 0 || Realm.Tables.BuildingBasic.GetDataNode(EBuildingType.Castle) is not { } castle)
            return null;
        // With a castle of size 3, row 1 and row -4 are allowed, but -3 isn't, since it would
        // cover row -1.
        var half = DataCenter.CityGround.HalfSideOf(player.Part<Character>().Age);
        // The streets to the gates run along the two middle rows, and stay free.
        var rows = Enumerable.Range(-half, 2 * half).Where(row => row > 0 || row + castle.Size < 0).ToArray();
        foreach (var x in rows)
        foreach (var y in rows)
        {
            if (!IsFree(player, (x, y, castle.Size)))
                continue;
            player.Send(new SC_CHANGE_BUILDING_DATA { added = [Add(player, castle.TemplateId, x, y, level: 1)] });
            Realm.Stats.Refresh(player);
            return null;
        }
        return "There is no room for a castle.";
    }
}
