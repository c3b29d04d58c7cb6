/*
 * Checks that rewards, gems, plunder and loaded goods are counted exactly once, and that sessions,
 * letters and troops obey only their owners. Each test opens realms on a file in its own temporary
 * folder. Closing a realm and opening it again there plays a restart, while the shared clock keeps
 * its time across both. Requests go through real client connections, and the results are read from
 * the players' wallets, mailboxes and marches. Variables declared before the first realm carry the
 * expected amounts over the restart.
 */
using NetworkMessage;
using Realm;
using Xunit;

namespace Tests.Realm;

/// <summary>Tests that everything is paid once, and that nobody can use or command what belongs to somebody else.</summary>
[Collection(nameof(RealmHost))]
public sealed class TrustTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("trust").FullName;
    private readonly SteppedClock _clock = new();
    private readonly RealmFaults _faults = new();

    /// <summary>
    /// The folder is deleted before the faults are thrown, because an exception there would leave
    /// it behind. The realms must be closed by then, which the using declarations in the tests see
    /// to.
    /// </summary>
    public void Dispose()
    {
        Directory.Delete(_folder, recursive: true);
        _faults.ThrowIfAny();
    }

    /// <summary>
    /// Each call within one test uses the same realm.db, so a later realm goes on with what the
    /// earlier one kept. An earlier realm must be disposed before the next is opened.
    /// </summary>
    private RealmHost Open(string? accountFile = null) =>
        new(
            new RealmOptions
            {
                Meter = new TrafficMeter(),
                Clock = _clock,
                Log = _ => { },
                Failed = _faults.Add,
                KeepFile = Path.Combine(_folder, "realm.db"),
                AccountFile = accountFile,
                Grown = true,
            }
        );

    private static long Has(Player player, ECurrencyType type) => player.Part<Wallet>().Currencies[type];

    [Fact]
    public void A_mails_reward_is_paid_once_also_when_it_is_asked_for_twice_or_after_a_restart()
    {
        // Both are needed after the restart: the claim to send the same request again, and the
        // gems to compare with.
        long gems;
        CS_MAIL_GET_REWARD claim;
        using (var realm = Open())
        using (var client = Client.Login(realm, 7))
        {
            var player = realm.Players.Single();
            client.Command("FogAllClear");
            gems = Has(player, ECurrencyType.Gem_Free);
            var gift = StuffData.Of(ECurrencyType.Gem_Free, 50);
            realm.Post(() => realm.Mail.SendNotice(player, new("A", "가"), new("A", "가"), new("A", "가"), [gift]));
            MailData mail;
            // Reads mail lists until the last mail in one is the unclaimed gift of 50. Other lists
            // may arrive first, because the notice is posted to the realm without waiting for it.
            do mail = client.Await<SC_MAIL_LIST>().loadedMails[^1];
            while (mail.rewards.Count == 0 || mail.isRewarded || mail.rewards[0].amount != 50);
            claim = new CS_MAIL_GET_REWARD { mailId = mail.mailId };
            // Both claims are sent before any answer is read, as an impatient player would do. The
            // first must succeed and the second must fail.
            client.Send(claim);
            client.Send(claim);
            Assert.Equal(EResultCS.Success, client.Await<SC_MAIL_GET_REWARD>().result);
            Assert.NotEqual(EResultCS.Success, client.Await<SC_MAIL_GET_REWARD>().result);
        }
        using (var realm = Open())
        using (var client = Client.Login(realm, 7))
        {
            // The kept file must remember that the mail was paid. With 200 gems at the start the
            // player has 250 in the end, not 300.
            client.Send(claim);
            Assert.NotEqual(EResultCS.Success, client.Await<SC_MAIL_GET_REWARD>().result);
            Assert.Equal(gems + 50, Has(realm.Players.Single(), ECurrencyType.Gem_Free));
        }
    }

    /// <summary>A player who has not received the first answer sends the request again.</summary>
    [Fact]
    public void Gems_that_end_a_work_are_taken_once()
    {
        using var realm = Open();
        using var client = Client.Login(realm, 7);
        var player = realm.Players.Single();
        // The orchard is raised by command first, and the upgrade ordered below is the work that
        // the gems will end.
        client.Command("BuildingUpgradeByType", "Orchard");
        var building = client.Buildings.First(one =>
            one.templateId == realm.Tables.BuildingBasic.GetDataNode(EBuildingType.Orchard)!.TemplateId
        );
        client.Send(new CS_BUILDING_UPGRADE { objectId = building.objectId });
        var job = client.Await<SC_CHANGE_TIME_JOB_DATA>().added[0];
        // Far more than one payment, so a second one would not fail merely for lack of gems.
        player.Part<Wallet>().Currencies[ECurrencyType.Gem] = 1_000_000;
        var finish = new CS_TIME_JOB_REDUCE_INSTANT { jobObjectId = job.jobObjectId };
        client.Send(finish);
        Assert.Equal(EResultCS.Success, client.Await<SC_TIME_JOB_REDUCE>().result);
        // The price may come from bought or from free gems, so the two kinds are added up.
        var left = Has(player, ECurrencyType.Gem) + Has(player, ECurrencyType.Gem_Free);
        client.Send(finish);
        // What the second answer says does not matter here. Waiting for it makes sure that the
        // request was handled before the gems are counted again.
        client.Await<SC_TIME_JOB_REDUCE>();
        Assert.Equal(left, Has(player, ECurrencyType.Gem) + Has(player, ECurrencyType.Gem_Free));
    }

    /// <summary>Only the realm's own files were copied to another computer, so the account's file is missing.</summary>
    [Fact]
    public void A_city_whose_account_is_lost_is_found_again_unless_its_player_gave_it_up()
    {
        var file = Path.Combine(_folder, LocalAccount.FileName);
        var first = Play();
        LocalAccount.Delete(file);
        var second = Play();
        // The same serial means the same city, and the new token shows that the account itself was
        // made anew.
        Assert.Equal(first.Serial, second.Serial);
        Assert.NotEqual(first.Token, second.Token);
        // The game has been started on this computer before, so there is another account already.
        LocalAccount.Make(file, Assert.Fail);
        Assert.Equal(first.Serial, Play().Serial);
        // Once the player has given the city up, a missing account file must no longer lead back
        // to it. The last call therefore expects two cities, the abandoned one and a new one.
        Play(givesUp: true);
        LocalAccount.Delete(file);
        Assert.NotEqual(first.Serial, Play(cities: 2).Serial);

        // Runs one session: it opens a realm, enters with the account and checks the number of
        // cities. The realm is opened before the file is read, so the account is the one that
        // stands there after the opening. The realm closes on return, which lets the caller change
        // the file between sessions.
        LocalAccount Play(int cities = 1, bool givesUp = false)
        {
            using var realm = Open(file);
            var account = LocalAccount.Read(file, Assert.Fail)!;
            using var client = Client.Enter(account.Serial, Client.Ask(realm.GatewayPort, account.Serial, account.Token));
            client.Await<SC_LOGIN_END>();
            Assert.Equal(cities, realm.Players.Count());
            if (!givesUp)
                return account;
            client.Send(new CS_RESET_ACCOUNT());
            client.Await<SC_RESET_ACCOUNT>();
            return account;
        }
    }

    [Theory]
    [InlineData(1)]
    [InlineData(0)]
    public void A_wrong_key_resumes_no_session_and_opens_no_letters(long guess)
    {
        using var realm = Open();
        using var owner = Client.Login(realm, 7);
        // The number of the player is right in both attempts, and just the key is wrong, so the
        // refusal can come from nothing else.
        using var thief = new Client(realm.GamePort, MessagePrefix.SC);
        thief.Send(new CS_RECONNECT_CONTROL_START { publisherId = 7, oneTimeKey = guess });
        Assert.NotEqual(EResultCS.Success, thief.Await<SC_RECONNECT_CONTROL_START>().result);
        // The owner's command must still be answered, so the failed attempt has not cost the owner
        // the session.
        owner.Command("FogAllClear");

        using var letters = new Client(realm.UtilityPort, MessagePrefix.UC);
        letters.Send(new CU_AUTH { publisherId = 7, oneTimeKey = guess });
        Assert.Equal(EResultCS.FailedAuthenticate, letters.Await<UC_AUTH>().result);
        // The letter is sent although the key was refused. Waiting must end in an exception, not
        // in an answer.
        letters.Send(Letter(realm));
        Assert.ThrowsAny<Exception>(() => letters.Await<UC_PERSONAL_MAIL_SEND>());

        // This connection sends no key at all, which is a different case from a refused one.
        using var nobody = new Client(realm.UtilityPort, MessagePrefix.UC);
        nobody.Send(Letter(realm));
        Assert.ThrowsAny<Exception>(() => nobody.Await<UC_PERSONAL_MAIL_SEND>());
        // A missing answer alone would not prove that the letter was dropped, so the mailbox is
        // searched for its text.
        Assert.DoesNotContain(realm.Players.Single().Part<Mailbox>().Mails, static mail => mail.contents.Contains("Trust me"));
    }

    /// <summary>
    /// Addressed to the realm's only player, so it would land in the mailbox that the test searches
    /// afterwards.
    /// </summary>
    private static CU_PERSONAL_MAIL_SEND Letter(RealmHost realm) =>
        new()
        {
            receiveCharacterIdList = [realm.Players.Single().CharacterId],
            title = "Trust me",
            contents = "Trust me",
        };

    [Fact]
    public void A_guests_orders_change_nothing_and_get_no_answer()
    {
        using var realm = Open();
        using var owner = Client.Login(realm, 7);
        using var guest = new Client(realm.GamePort, MessagePrefix.SC);
        guest.Send(new CS_GUEST_AUTH());
        guest.Await<SC_LOGIN_END>();
        // Counted before the guest's orders, since works may be running already.
        var jobs = realm.Players.Single().Part<TimeJobs>().Running.Count;
        foreach (var building in owner.Buildings)
            guest.Send(new CS_BUILDING_UPGRADE { objectId = building.objectId });
        guest.Send(new CS_CMD { cmd = "FogAllClear", arg = "" });
        // The ping is sent last on the same connection, so its answer shows that the orders before
        // it have been dealt with. Without it the count could be read too early.
        guest.Send(new CS_PING());
        guest.Await<SC_PONG>();
        Assert.Equal(jobs, realm.Players.Single().Part<TimeJobs>().Running.Count);
    }

    [Fact]
    public void Another_players_troop_takes_no_orders_and_comes_home_with_its_plunder_also_after_a_restart()
    {
        long brought;
        long before;
        using (var realm = Open())
        using (var victim = Client.Login(realm, 8))
        using (var raider = Client.Login(realm, 7))
        {
            var (loser, winner) = (realm.PlayerOf(8)!, realm.PlayerOf(7)!);
            var map = realm.Feature<MapFeature>();
            // The raider leaves the alliance, and the victim loses all soldiers and buffs, so
            // nothing of that kind stands between the troop and the plunder. The food gets a round
            // number, from which the loss can be told exactly.
            raider.Command("AllianceLeave");
            loser.Part<Army>().Soldiers.Clear();
            loser.Part<Wallet>().Currencies[ECurrencyType.Food] = 1_000_000_000;
            var city = map.Find(loser.Part<Character>().CityId.objectId)!;
            // Goes through a copy, because the loop takes entries out of the collection itself.
            foreach (var buff in loser.Part<Buffs>().Active.ToList())
                loser.Part<Buffs>().Active.Remove(buff);
            // Sets the raider's food and notes it in one step, so before is 1000.
            before = winner.Part<Wallet>().Currencies[ECurrencyType.Food] = 1000;
            raider.Send(
                new CS_TROOP_MAKE
                {
                    commanderId = 1,
                    soldierList =
                    [
                        new() { templateId = winner.Part<Army>().Soldiers.MaxBy(static one => one.Value).Key.TemplateId, amount = 1000 },
                    ],
                    targetData = new() { targetObjectId = city.objectId, targetPosition = city.position },
                }
            );
            Assert.Equal(EResultCS.Success, raider.Await<SC_TROOP_MAKE>().result);
            var march = map.Marches.OwnedBy(winner).Single();

            // The victim tries to stop the troop and then to send it away. The command after that
            // is answered once both orders were handled, so the unchanged target proves that they
            // had no effect.
            victim.Send(new CS_TROOP_STOP { objectId = march.Troop.objectId });
            victim.Send(
                new CS_TROOP_MOVE
                {
                    objectId = march.Troop.objectId,
                    targetData = new() { targetPosition = winner.Part<Character>().Position },
                }
            );
            victim.Command("FogAllClear");
            Assert.Equal(city.objectId, march.Move.targetObjectId);

            // Ends when the troop carries something, or after 500 steps of 5 seconds. The command
            // in each step waits until the realm has caught up with the clock.
            for (var step = 0; step < 500 && march.Troop.troopCurrency.Count == 0; step++)
            {
                _clock.Advance(TimeSpan.FromSeconds(5));
                raider.Command("FogAllClear");
            }
            brought = march.Troop.troopCurrency.Where(static one => one.currencyType == ECurrencyType.Food).Sum(static one => one.amount);
            // Something must have been taken, or the sums below would hold for a raid that never
            // happened. The victim must then lack exactly what the troop carries.
            Assert.InRange(brought, 1, 1_000_000_000);
            Assert.Equal(1_000_000_000 - brought, Has(loser, ECurrencyType.Food));
        }
        using (var realm = Open())
        using (var raider = Client.Login(realm, 7))
        {
            var winner = realm.PlayerOf(7)!;
            // The march must have been kept with its load, since it had not come home when the
            // first realm closed.
            var march = realm.Feature<MapFeature>().Marches.OwnedBy(winner).Single();
            var home = new MoveTargetData
            {
                targetObjectId = winner.Part<Character>().CityId.objectId,
                targetPosition = winner.Part<Character>().Position,
            };
            // The same kind of order that was ignored from the victim must work for the troop's
            // owner.
            raider.Send(new CS_TROOP_MOVE { objectId = march.Troop.objectId, targetData = home });
            for (var step = 0; step < 500 && realm.Feature<MapFeature>().Marches.OwnedBy(winner).Count > 0; step++)
            {
                _clock.Advance(TimeSpan.FromSeconds(5));
                raider.Command("FogAllClear");
            }
            Assert.Empty(realm.Feature<MapFeature>().Marches.OwnedBy(winner));
            // If the troop brought 250,000, the raider now has 251,000. Less would mean that the
            // restart lost the load, and more that it was paid twice.
            Assert.Equal(before + brought, Has(winner, ECurrencyType.Food));
        }
    }

    [Fact]
    public void What_a_recalled_carriage_had_loaded_comes_home_once_also_after_a_restart()
    {
        long gold;
        using (var realm = Open())
        using (var client = Client.Login(realm, 7))
        {
            client.Command("AllianceJoin");
            var player = realm.Players.Single();
            gold = player.Part<Wallet>().Currencies[ECurrencyType.Gold] = 1_000_000_000;
            // An ally other than the player, since the player is in the same alliance.
            var friend = realm.People.All.First(one =>
                one.CharacterId != player.CharacterId && realm.Alliances.AreAllies(player.CharacterId, one.CharacterId)
            );
            client.Send(
                new CS_ASSIST_REQUEST
                {
                    index = realm.Tables.FieldObjectAssistCarriage.DataList[0].Index,
                    targetId = friend.CharacterId,
                    data = [new CurrencyData { type = ECurrencyType.Gold, amount = 100 }],
                }
            );
            Assert.Equal(EResultCS.Success, client.Await<SC_ASSIST_RESPONSE>().result);
            // The gold leaves the wallet when the carriage sets out, not when it arrives.
            Assert.Equal(gold - 100, Has(player, ECurrencyType.Gold));
        }
        using (var realm = Open())
        using (var client = Client.Login(realm, 7))
        {
            var carriage = realm.Tables.FieldObjectAssistCarriage.DataList[0].Index;
            // The clock has not moved since the carriage left, so it is still on its way when it
            // is recalled. The index is what names it after the restart.
            client.Send(new CS_ASSIST_CANCEL { index = carriage });
            Assert.Equal(EResultCS.Success, client.Await<SC_ASSIST_CANCEL>().result);
        }
        // The first hour brings the 100 gold home. The second run opens the same file once more
        // and would show a second payment as 1,000,000,100. Each realm is disposed at the end of
        // its run, before the next one opens the file.
        for (var run = 0; run < 2; run++)
        {
            _clock.Advance(TimeSpan.FromHours(1));
            using var realm = Open();
            Assert.Equal(gold, Has(realm.Players.Single(), ECurrencyType.Gold));
        }
    }
}
