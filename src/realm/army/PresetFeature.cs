using DataCenter;

namespace Realm;

/// <summary>Troops that a player has put together in advance, by preset number, and the time of the last change.</summary>
[Kept]
public sealed class Presets
{
    public readonly Dictionary<int, TroopDeckData> Decks = [];
    public DateTime Stamp;
}

/// <summary>
/// Keeps troop presets for all devices of a player. A device that sends the latest time stamp has them already, and gets none.
/// </summary>
internal sealed class PresetFeature : Feature
{
    protected override void Begin()
    {
        On<CS_INIT_TROOP_DECK>(
            (player, message) =>
            {
                var presets = player.Part<Presets>();
                player.Send(new SC_INIT_TROOP_DECK { troopDatas = message.timeStamp == presets.Stamp ? [] : [.. presets.Decks.Values] });
            }
        );
        On<CS_CHANGE_TROOP_DECK>((player, message) => player.Send(new SC_CHANGE_TROOP_DECK { result = Save(player, message) }));
        On<CS_DELETE_TROOP_DECK>(
            (player, message) =>
            {
                player.Part<Presets>().Decks.Remove(message.troopData.index);
                player.Part<Presets>().Stamp = message.timeStamp;
                player.Send(new SC_DELETE_TROOP_DECK());
            }
        );
    }

    private static EResultCS Save(Player player, CS_CHANGE_TROOP_DECK message)
    {
        if (message.troopData.index is < 1 or > TroopRules.MostPresets)
            return EResultCS.FailedTroopMakeInvalidSoldier;
        player.Part<Presets>().Decks[message.troopData.index] = message.troopData;
        player.Part<Presets>().Stamp = message.timeStamp;
        return EResultCS.Success;
    }
}
