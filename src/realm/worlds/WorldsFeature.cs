using NetworkMessage;

namespace Realm;

/// <summary>The list of kingdoms, for guests and for new characters, and the characters of an account.</summary>
internal sealed class WorldsFeature : Feature
{
    public const int Kingdoms = 20;

    private const int Crowded = 18,
        Full = 17,
        Resting = 16,
        CharactersInWorld = 2;

    // The youngest kingdoms still lie in fog and have no king.
    private const int LastExplored = 18;
    private const int DaysBetweenOpenings = 9;

    private static readonly string[] Kings = ["Aldric", "Seora", "Valdis", "Kenzo", "Ysolde", "Ramses", "Thyra"];

    private Roster Roster => Realm.FirstWorld.Part<Roster>();

    /// <summary>Success, or why the account cannot begin a character there.</summary>
    public EResultCS CheckRoom(long accountId, int worldId)
    {
        if (!IsOpen(worldId) || worldId == Full)
            return EResultCS.FailedCreateCharacter;
        return Roster.Of(accountId).Count(one => one.serverId == worldId) < CharactersInWorld
            ? EResultCS.Success
            : EResultCS.FailedCreateCharacterExceedCountPerServer;
    }

    public override void Create(Player player) => Keep(player);

    public override void Keep(Player player) => Roster.Note(player, Realm.WorldId);

    public override void Login(Player player)
    {
        foreach (var world in Realm.RunningWorlds)
        foreach (var one in world.Players)
            Roster.Note(one, world.WorldId);
        player.Send(new SC_ACCOUNT_CHARACTER_LIST { characterList = [.. Roster.Of(player.AccountId)] });
    }

    protected override void Begin()
    {
        var ids = Enumerable.Range(1, Kingdoms);
        On<CS_KINGDOM_LIST>(
            (player, _) =>
                player.Send(
                    new SC_KINGDOM_LIST
                    {
                        kingdomList =
                        [
                            .. ids.Select(static id => new KingdomData
                            {
                                serverId = id,
                                isActive = IsOpen(id),
                                saturationState = SaturationOf(id),
                            }),
                        ],
                    }
                )
        );
        Realm.Utility.On<CU_KINGDOM_SUMMARY_LIST>(_ => new UC_KINGDOM_SUMMARY_LIST { revision = 1, data = [.. ids.Select(Summarize)] });
        Realm.Utility.On<CU_KINGDOM_DETAIL>(message => Describe(message.serverId));
        Realm.Utility.On<CU_SOCIAL_SERVER_ACCESS_INFO>(message => NameAddress(message.serverId));
    }

    private static bool IsOpen(int id) => id is >= 1 and <= Kingdoms and not Resting;

    private static EServerSaturationState SaturationOf(int id) =>
        id switch
        {
            Crowded => EServerSaturationState.Crowded,
            Full => EServerSaturationState.Full,
            _ => EServerSaturationState.Normal,
        };

    private KingdomSummaryInfo Summarize(int id) =>
        new()
        {
            serverId = id,
            saturationState = SaturationOf(id),
            openTime = Realm.FirstWorld.Founded.AddDays(-1 - DaysBetweenOpenings * (Kingdoms - id)),
        };

    private UC_KINGDOM_DETAIL Describe(int id)
    {
        var king = new KingSummaryData
        {
            kingCharacterName = "",
            kingAllianceInitial = "",
            languageType = id % 3 == 0 ? ELanguageType.ko : ELanguageType.en,
        };
        if (id is < 1 or > Kingdoms)
            return new UC_KINGDOM_DETAIL { result = EResultCS.FailedInvalidServerId, kingSummaryData = king };
        if (id == Realm.WorldId && Realm.Feature<TitleFeature>().King is { } ruler)
        {
            king.kingCharacterName = ruler.Name;
            king.kingAllianceInitial = Realm.Feature<ProfileFeature>().BandOf(ruler.CharacterId)?.Initial ?? "";
        }
        else if (id <= LastExplored)
            king.kingCharacterName = Kings[id % Kings.Length];
        return new UC_KINGDOM_DETAIL { kingSummaryData = king, fogAllClear = id <= LastExplored };
    }

    private UC_SOCIAL_SERVER_ACCESS_INFO NameAddress(int id) =>
        IsOpen(id) && id <= LastExplored
            ? new UC_SOCIAL_SERVER_ACCESS_INFO { socialPublicIp = "127.0.0.1", socialListenPort = (ushort)Realm.World(id).GamePort }
            : new UC_SOCIAL_SERVER_ACCESS_INFO { result = EResultCS.FailedUnknownReason, socialPublicIp = "" };
}
