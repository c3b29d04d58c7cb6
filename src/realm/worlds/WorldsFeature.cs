/*
 * Answers questions about the kingdoms numbered 1 to 20 and keeps count of which account has
 * characters where. Begin records when this world was founded and registers the handlers; Create,
 * Keep and Login note players in the roster, from which CheckRoom and the character list are
 * answered. The roster belongs to the first world, so the worlds share one. Two tests decide most
 * answers: IsOpen goes by the number alone, IsExplored also by the founding dates in the roster.
 */
namespace Realm;

/// <summary>The list of kingdoms, for guests and new characters, and the list of an account's characters.</summary>
internal sealed class WorldsFeature : Feature
{
    public const int Kingdoms = 20;

    // The ids of the kingdoms that are shown as crowded, full and closed.
    private const int Crowded = 18;
    private const int Full = 17;
    private const int Resting = 16;

    // How many characters an account may have in a kingdom.
    private const int CharactersInWorld = 2;

    // The last kingdom that others have uncovered. Those after it are shown in fog and without a king, until a player begins there.
    private const int LastExplored = 18;

    private Roster Roster => Realm.FirstWorld.Part<Roster>();

    /// <summary>Returns Success, or why the account can't begin a character in this world.</summary>
    public EResultCS CheckRoom(long accountId, int worldId)
    {
        // The full kingdom needs its own test, since IsOpen lets it through: 17 is listed as
        // active but takes no new character.
        if (!IsOpen(worldId) || worldId == Full)
            return EResultCS.FailedCreateCharacter;
        // With a limit of 2, an account that has none or one here may begin another, and one that
        // has two is refused.
        return Roster.Of(accountId).Count(one => one.serverId == worldId) < CharactersInWorld
            ? EResultCS.Success
            : EResultCS.FailedCreateCharacterExceedCountPerServer;
    }

    public override void Create(Player player) => Keep(player);

    public override void Keep(Player player) => Roster.Note(player, Realm.WorldId);

    public override void Login(Player player)
    {
        // Players in the running worlds are noted before the list is read, so the reply is built
        // from a roster that already includes them.
        foreach (var world in Realm.RunningWorlds)
        foreach (var one in world.Players)
            Roster.Note(one, world.WorldId);
        player.Send(new SC_ACCOUNT_CHARACTER_LIST { characterList = [.. Roster.Of(player.AccountId)] });
    }

    protected override void Begin()
    {
        // IsExplored and Summarize depend on this entry: it is what lifts the fog from kingdoms 19
        // and 20 once their world begins.
        Roster.Founded[Realm.WorldId] = Realm.Founded;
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

    /// <summary>
    /// Kingdom 18 passes by its number, 19 only with a founding date. Zero and negative ids pass
    /// too, so callers check the range first.
    /// </summary>
    private bool IsExplored(int id) => id <= LastExplored || Roster.Founded.ContainsKey(id);

    private static EServerSaturationState SaturationOf(int id) =>
        id switch
        {
            Crowded => EServerSaturationState.Crowded,
            Full => EServerSaturationState.Full,
            _ => EServerSaturationState.Normal,
        };

    /// <summary>
    /// A kingdom with no founding date is given the current day of the realm's clock, at midnight
    /// UTC.
    /// </summary>
    private KingdomSummaryInfo Summarize(int id) =>
        new()
        {
            serverId = id,
            saturationState = SaturationOf(id),
            openTime = Roster.Founded.GetValueOrDefault(id, Realm.Now.UtcDateTime.Date),
        };

    private UC_KINGDOM_DETAIL Describe(int id)
    {
        var king = new KingSummaryData { languageType = id % 3 == 0 ? ELanguageType.ko : ELanguageType.en };
        // Even a refusal carries the king's data, with only the language filled in.
        if (id is < 1 or > Kingdoms)
            return new UC_KINGDOM_DETAIL { result = EResultCS.FailedInvalidServerId, kingSummaryData = king };
        // The tests come before the world is asked for, so a closed or fogged kingdom never
        // reaches Realm.World. Kingdom 16 is still described, without a king's name.
        if (IsOpen(id) && IsExplored(id) && Realm.World(id) is var world && world.Feature<TitleFeature>().King is { } ruler)
        {
            king.kingCharacterName = ruler.Name;
            king.kingAllianceInitial = world.Alliances.Of(ruler.CharacterId)?.Initial ?? "";
        }
        return new UC_KINGDOM_DETAIL { kingSummaryData = king, fogAllClear = IsExplored(id) };
    }

    /// <summary>
    /// Uses the same two tests as Describe, so 16, an unfounded 19 and ids out of range get the
    /// refusal and no port.
    /// </summary>
    private UC_SOCIAL_SERVER_ACCESS_INFO NameAddress(int id) =>
        IsOpen(id) && IsExplored(id)
            ? new UC_SOCIAL_SERVER_ACCESS_INFO { socialPublicIp = "127.0.0.1", socialListenPort = (ushort)Realm.World(id).GamePort }
            : new UC_SOCIAL_SERVER_ACCESS_INFO { result = EResultCS.FailedGuestLoginServerConditionCheck };
}
