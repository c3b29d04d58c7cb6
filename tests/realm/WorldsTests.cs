/*
 * Plays whole games of login, chat and purchase against a RealmHost that listens for real clients.
 * Each test opens one realm, disposes of it and opens another over the same KeepFile, so the two
 * runs are joined by that file and by what the test itself carries over. Ask gets a GC_AUTH answer
 * from the gateway, and Client.Enter takes that answer to go on into the realm. Faults reported
 * during a run gather in _faults and come out in Dispose.
 */
using NetworkMessage;
using Realm;
using Xunit;

namespace Tests.Realm;

/// <summary>Tests the chat between players, and accounts with characters in several worlds.</summary>
[Collection(nameof(RealmHost))]
public sealed class WorldsTests : IDisposable
{
    /// <summary>
    /// xUnit builds a new instance for each test, so no test sees the file that another one kept.
    /// </summary>
    private readonly string _folder = Directory.CreateTempSubdirectory("worlds").FullName;
    private readonly RealmFaults _faults = new();

    public void Dispose()
    {
        // The folder goes first, because ThrowIfAny may throw and would then leave it behind. By
        // now the using blocks have closed every realm that had its file in there.
        Directory.Delete(_folder, recursive: true);
        _faults.ThrowIfAny();
    }

    [Fact]
    public void Two_players_hear_each_other_and_a_shared_place_outlives_the_run()
    {
        // Disposal runs backwards, so both clients leave before the realm closes.
        using (var realm = Open())
        using (var ada = Client.Login(realm, 7))
        using (var ben = Client.Login(realm, 8))
        {
            ada.Send(
                new CS_SERVER_CHAT
                {
                    message = "Here",
                    metaData = new MonsterNestChatPositionData { level = 4, allianceInitial = "" },
                }
            );
            // Ben learns Ada's character id only from the line he hears, and his private answer
            // depends on it.
            var talker = (ChatUserInfo)ben.Await<SC_SERVER_CHAT>().messages.Single().talker;
            ben.Send(
                new CS_PRIVATE_CHAT
                {
                    listenerId = talker.characterId,
                    message = "Coming",
                    metaData = new(),
                }
            );
            // Waiting here makes sure that the private line has arrived before the realm closes.
            Assert.Equal("Coming", ada.Await<SC_PRIVATE_CHAT>().messages.Single().message);
        }

        // Nobody speaks in this run, so the lines that Ada receives stem from the first one.
        using (var realm = Open())
        using (
            var ada = Client.Enter(
                7,
                Ask(
                    realm,
                    new CG_AUTH
                    {
                        publishserId = 7,
                        bpToken = "mine",
                        bpaCode = "",
                    }
                )
            )
        )
        {
            // Single fails when the line is missing and also when it comes back twice, while other
            // lines may stand beside it.
            var line = ada.Await<SC_SERVER_CHAT>().messages.Single(one => one.message == "Here");
            Assert.Equal(4, Assert.IsType<MonsterNestChatPositionData>(line.metaData).level);
            Assert.Contains(ada.Await<SC_PRIVATE_CHAT>().messages, one => one.message == "Coming");
        }
    }

    [Fact]
    public void A_character_is_found_in_its_world_in_the_next_run_but_only_by_its_account()
    {
        static CG_AUTH_WITH_CREATE Create(int world) =>
            new()
            {
                publishserId = 7,
                bpToken = "mine",
                bpaCode = "",
                serverId = world,
            };
        long second = 0;
        using (var realm = Open())
        {
            // The index also picks the newest character: the first login reads entry 0 and the
            // second entry 1, so `second` ends as the id of the later one.
            for (var i = 0; i < 2; i++)
            {
                using var client = Client.Enter(7, Ask(realm, Create(9)));
                second = client.Await<SC_ACCOUNT_CHARACTER_LIST>().characterList[i].characterId;
            }
            // World 9 already holds two characters of this account, so a third is refused with a
            // result of its own, unlike the worlds refused below.
            Assert.Equal(EResultCS.FailedCreateCharacterExceedCountPerServer, Ask(realm, Create(9)).result);
            Assert.All([0, 16, 17, 21], world => Assert.Equal(EResultCS.FailedCreateCharacter, Ask(realm, Create(world)).result));
        }

        using (var realm = Open())
        {
            var address = Ask(
                realm,
                new CG_AUTH
                {
                    publishserId = 7,
                    bpToken = "mine",
                    bpaCode = "",
                    characterId = second,
                }
            );
            using var client = Client.Enter(7, address);
            // The request named only the character, so world 9 has to be found from its id.
            Assert.Equal((9, second), (address.socialServerId, client.Await<SC_CHANGE_CHARACTER_DATA>().characterId));
            // Account 8 asks for a character of account 7 and is led to world 1, not to world 9.
            Assert.Equal(
                1,
                Ask(
                    realm,
                    new CG_AUTH
                    {
                        publishserId = 8,
                        bpToken = "other",
                        bpaCode = "",
                        characterId = second,
                    }
                ).socialServerId
            );
        }
    }

    /// <summary>When the answer to a purchase was lost, the account sends the purchase again, perhaps from another city.</summary>
    [Fact]
    public void A_purchase_is_paid_out_once_in_all_worlds()
    {
        const long Account = 7;
        CS_PACKAGE_STORE_PURCHASE? purchase = null;
        using (var realm = Open())
        {
            var row = realm.Tables.Package.GetDataNode("Gems_1")!;
            // Built once and kept outside both runs, so the second run hands in the very same
            // proof.
            purchase = new()
            {
                templateId = row.TemplateId,
                productId = row.ProductId,
                stampToken = LocalProof.Make(Account, row.ProductId),
                eventId = "",
            };
            using var first = Client.Login(realm, Account);
            Assert.Equal(EResultCS.Success, HandIn(first));
        }
        using (var realm = Open())
        {
            var address = Ask(
                realm,
                new CG_AUTH_WITH_CREATE
                {
                    publishserId = Account,
                    bpToken = "mine",
                    bpaCode = "",
                    serverId = 9,
                }
            );
            using var second = Client.Enter(Account, address);
            // The login must be over before the purchase is sent.
            second.Await<SC_LOGIN_END>();
            Assert.Equal(EResultCS.FailedTransactionSystem, HandIn(second));
        }

        EResultCS HandIn(Client client)
        {
            client.Send(purchase);
            return client.Await<SC_PACKAGE_STORE_PURCHASE>().result;
        }
    }

    /// <summary>
    /// Every call starts a new host on the same file, so the earlier one must be disposed of first.
    /// </summary>
    private RealmHost Open() =>
        new(
            new RealmOptions
            {
                Meter = new TrafficMeter(),
                Clock = new HeldClock(),
                Log = _ => { },
                Failed = _faults.Add,
                Grown = true,
                KeepFile = Path.Combine(_folder, "realm.db"),
            }
        );

    /// <summary>
    /// Uses a connection of its own that closes after the answer. A refusal is returned like any
    /// other answer, so callers can check its result.
    /// </summary>
    private static GC_AUTH Ask(RealmHost realm, OBase.Network.INetworkSerializable login)
    {
        using var gateway = new Client(realm.GatewayPort, MessagePrefix.GC);
        gateway.Send(login);
        return gateway.Await<GC_AUTH>();
    }
}
