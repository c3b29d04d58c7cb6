using DataCenter;

namespace Realm;

/// <summary>Players' profiles with their statistics, the change of a name, and the search for a name.</summary>
public sealed class ProfileFeature : Feature
{
    private const string NameTag = SpecialItems.ChangeName;

    // The deeds that each statistic counts. `Usual`, times the square of the temple's level, is about what a computer-played neighbour's
    // profile shows.
    private static readonly (DeedKind Deed, ECharacterStatisticType Statistic, int Usual)[] Counted =
    [
        (DeedKind.Beaten, ECharacterStatisticType.MonsterKillSuccess, 3),
        (DeedKind.Trained, ECharacterStatisticType.Soldier_Training_Tier, 160),
        (DeedKind.Healed, ECharacterStatisticType.Soldier_Cure, 45),
        (DeedKind.Gathered, ECharacterStatisticType.Resource_Gather_CurrencyType, 9000),
        (DeedKind.Helped, ECharacterStatisticType.Alliance_AllySupportCount, 4),
        (DeedKind.Marched, ECharacterStatisticType.Soldier_DispatchTroopsCount, 6),
        (DeedKind.ResearchBegun, ECharacterStatisticType.Research_UpgradeStart, 1),
    ];

    /// <summary>Called for each profile before it is sent, so that other features can add to it.</summary>
    public Action<ProfileData>? Describing { get; set; }

    public long Count(Person person, ECharacterStatisticType type)
    {
        if (Realm.People.PlayerOf(person.CharacterId) is { } player)
            return player.Part<Statistics>().Counts.GetValueOrDefault(type);
        var diligence = 50 + (person.CharacterId * 37 + (int)type * 11) % 100;
        return Array.Find(Counted, one => one.Statistic == type).Usual * person.TempleLevel * person.TempleLevel * diligence / 100;
    }

    public override void Hear(Player player, Deed deed)
    {
        var statistics = player.Part<Statistics>();
        foreach (var (_, type, _) in Counted.Where(one => one.Deed == deed.Kind))
            statistics.Counts[type] = statistics.Counts.GetValueOrDefault(type) + deed.Amount;
        // Notes the power before it can fall: players lose it in fights, and troops march to them. `BattleFeature` notes it again when a fight
        // begins.
        if (deed.Kind is DeedKind.Marched or DeedKind.LoggedIn)
            NotePower(player);
    }

    protected override void Begin()
    {
        On<CS_PROFILE_VIEW>(View);
        On<CS_CHANGE_NICKNAME>((player, message) => player.Send(new SC_CHANGE_NICKNAME { result = Rename(player, message) }));
        // After this request the client begins a new account. The old city stays on the map, but nobody can play it any more.
        On<CS_RESET_ACCOUNT>(
            (player, _) =>
            {
                Realm.Accounts.GiveUp(player.AccountId);
                player.Send(new SC_RESET_ACCOUNT());
            }
        );
        On<CS_LEAVE_ACCOUNT>(static (player, _) => player.Send(new SC_LEAVE_ACCOUNT()));
        // Only confirms the new language: the client then restarts, and names its language when it logs in.
        On<CS_LANGUAGE_CHANGE>(static (player, _) => player.Send(new SC_LANGUAGE_CHANGE()));
        Realm.Utility.On<CU_CHARACTER_NAME_CHECK>(message =>
            Realm.People.All.FirstOrDefault(one => one.Name.Equals(message.characterName, StringComparison.OrdinalIgnoreCase)) is { } found
                ? new UC_CHARACTER_NAME_CHECK
                {
                    socialId = Realm.WorldId,
                    characterId = found.CharacterId,
                    characterImage = found.Image,
                }
                : new UC_CHARACTER_NAME_CHECK { result = EResultCS.FailedNotFoundCharacter }
        );
    }

    /// <summary>
    /// Notes the player's power if it is the highest so far, and returns the highest. Call it before the player loses power.
    /// </summary>
    public long NotePower(Player player)
    {
        var statistics = player.Part<Statistics>();
        statistics.HighestPower = Math.Max(statistics.HighestPower, Realm.People.Describe(player).Power);
        return statistics.HighestPower;
    }

    // A character id of 0 means the player who asks.
    private void View(Player player, CS_PROFILE_VIEW message)
    {
        if (Realm.People.Find(message.characterId != 0 ? message.characterId : player.CharacterId) is not { } person)
        {
            player.Send(new SC_PROFILE_VIEW { result = EResultCS.FailedNotFoundCharacter });
            return;
        }
        var alliance = Realm.Alliances.Of(person.CharacterId);
        var profile = new ProfileData
        {
            socialId = Realm.WorldId,
            characterId = person.CharacterId,
            characterName = person.Name,
            characterImage = person.Image,
            civilType = person.Civilization,
            currenctGodPower = person.Power,
            maxGodPower = Realm.People.PlayerOf(person.CharacterId) is { } played ? NotePower(played) : person.Power,
            allianceId = alliance?.Id ?? 0,
            allianceName = alliance?.Name ?? "",
            allianceInitial = alliance?.Initial ?? "",
            statisticData =
            [
                new() { type = ECharacterStatisticType.EnemySoldier_Kill_Count, value = person.Kills },
                .. Counted.Select(one => new CharacterStatisticData { type = one.Statistic, value = Count(person, one.Statistic) }),
            ],
        };
        Describing?.Invoke(profile);
        player.Send(new SC_PROFILE_VIEW { data = profile });
    }

    private EResultCS Rename(Player player, CS_CHANGE_NICKNAME message)
    {
        var verdict = Realm.CheckName(message.name, player);
        if (verdict != EResultCS.Success)
            return verdict;
        var price = message.usedGem
            ? Realm.Wallet.Price([Realm.Tables.StoreNormal.GetDataNode(NameTag)!.CostNode])
            : [Realm.ToStuff(EStuffType.Item, NameTag, 1)!];
        var paid = Realm.Wallet.Pay(player, price);
        if (paid != EResultCS.Success)
            return paid;
        player.Name = message.name;
        Realm.Feature<CharacterFeature>().Introduce(player);
        return EResultCS.Success;
    }
}
