using System.Numerics;
using NetworkMessage;

namespace Realm;

/// <summary>The states of the season, the way onto its battlefield and back, and the kingdoms' colours.</summary>
internal sealed class SeasonFeature : Feature
{
    private const int Number = 1;
    private const int Battlefield = 10001;
    private const int Kingdoms = 8;
    private const int ColorsTaken = 4;
    private const int Besiegers = 14;
    private const int Companions = 5;

    // Cities from all kingdoms stand so near the citadel.
    private const float SiegeReach = 420;

    // Minutes after the announcement at which each state begins, and at which the next season is announced.
    private static readonly (ESeasonState State, int Minute)[] Plan =
    [
        (ESeasonState.Standby, 0),
        (ESeasonState.Prepare, 2),
        (ESeasonState.Open, 4),
        (ESeasonState.Close, 114),
        (ESeasonState.Finish, 124),
        (ESeasonState.None, 125),
    ];
    private const int NextSeasonMinute = 125 + 24 * 60;

    private Season Season => Realm.Part<Season>();
    private MapFeature Map => Realm.Feature<MapFeature>();
    private DataCenter.SvSSeason.DataNode Row => Realm.Tables.SvSSeason.GetDataNode(Number)!;
    private IEnumerable<Player> PlayersAtWar => Season.Entered.Select(Realm.People.PlayerOf).OfType<Player>();

    // This kingdom and those that follow it in the list.
    private IEnumerable<int> Rivals =>
        Enumerable.Range(0, Kingdoms).Select(place => (Realm.WorldId - 1 + place) % WorldsFeature.Kingdoms + 1);

    public bool IsWar => Season.State == ESeasonState.Open;

    /// <summary>When the war ends that is on.</summary>
    public DateTime WarEnd => TimeOf(ESeasonState.Close);

    // After the war its rulers have some minutes to go home by themselves.
    private bool IsFieldOpen => Season.State is ESeasonState.Open or ESeasonState.Close;

    /// <summary>The highest temple of the players on the battlefield; 1 while nobody is there.</summary>
    public int HighestTemple =>
        PlayersAtWar.Max(player => (int?)Realm.Feature<BuildingFeature>().LevelOf(player, EBuildingType.Temple)) ?? 1;

    /// <summary>
    /// Both cities are at home, or both on the battlefield: their rulers can help and hurt each other. A troop counts as its city, also where it
    /// gathers, and so does a rally.
    /// </summary>
    public bool ShareGround(CityData one, FieldObjectData other)
    {
        var rulerId = Map.Marches.HolderOf(other)?.CharacterId ?? 0;
        return rulerId == 0 || IsOnBattlefield(rulerId) == IsOnBattlefield(one);
    }

    /// <summary>In the war a kingdom that has chosen its colour holds its land in common.</summary>
    public bool SharesLand(CityData city) =>
        Season.Homes.ContainsKey(city.characterId) && Season.Colors.Exists(one => one.serverId == Realm.WorldId);

    /// <summary>The citadel is fought for by those alone who have gone to the war.</summary>
    public bool CanReach(CityData home, FieldObjectData target) => target is not LokiSanctuaryObjectData || IsOnBattlefield(home);

    public bool IsOnBattlefield(CityData city) => IsOnBattlefield(city.characterId);

    private bool IsOnBattlefield(long characterId) => Season.Homes.ContainsKey(characterId) || Realm.People.IsForeign(characterId);

    /// <summary>Makes the greeting of a login name the battlefield, for a player who is there.</summary>
    public void Place(Player player, SC_SERVER_INFO greeting)
    {
        var isAtWar = Season.Entered.Contains(player.CharacterId);
        if (isAtWar != Season.Homes.ContainsKey(player.CharacterId))
            Move(player, isAtWar);
        if (!isAtWar)
            return;
        greeting.id = Battlefield;
        greeting.worldType = EWorldType.SvS;
    }

    public override void Grow(Player player) => Realm.Wallet.Refund(player, Realm.Wallet.Price([Row.EnterCostNode]));

    public override void Login(Player player)
    {
        if (Season.Announced is null)
            return;
        player.Send(Describe());
        player.Send(new SC_SERVER_COLOR_LIST { colorList = [.. Season.Colors] });
    }

    protected override void Begin()
    {
        On<CS_MOVE_SERVER>((player, _) => player.Send(new SC_MOVE_SERVER { result = Enter(player), worldType = EWorldType.SvS }));
        On<CS_RETURN_SERVER>((player, _) => player.Send(new SC_RETURN_SERVER { result = Leave(player) }));
        On<CS_SERVER_COLOR_REGISTER>(
            (player, message) => player.Send(new SC_SERVER_COLOR_REGISTER { result = ChooseColor(player, message.colorTId) })
        );
        Command(
            "SeasonState",
            (Player _, ESeasonState state) => Announce(Realm.Now.UtcDateTime.AddMinutes(-Plan.First(step => step.State == state).Minute))
        );
        if (!IsWar)
            Realm.Feature<ConquestFeature>().SealSanctuary();
        if (!IsFieldOpen)
            ClearBattlefield();
        AwaitStates();
        Realm.Every(TimeSpan.FromSeconds(1), Advance);
        Realm.Feature<ConquestFeature>().PassOpened += templateId =>
        {
            foreach (var player in PlayersAtWar)
                TellOfPass(player, EMailContentsType.SvSPassOpenedNotice, templateId);
        };
    }

    private void Advance()
    {
        var minutes = (Realm.Now.UtcDateTime - Season.Announced)?.TotalMinutes ?? NextSeasonMinute;
        if (minutes >= NextSeasonMinute && Realm.Players.Any(player => player.IsOnline && IsGrownEnough(player)))
        {
            Season.Colors.Clear();
            Announce(Realm.Now.UtcDateTime);
        }
        else if (StateAt(minutes) != Season.State)
            ChangeTo(StateAt(minutes));
    }

    private void Announce(DateTime time)
    {
        Season.Announced = time;
        if (Season.Colors.Count == 0)
            Season.Colors.AddRange(
                Rivals
                    .Skip(1)
                    .Take(ColorsTaken)
                    .Zip(Palette(), static (world, color) => new ServerColorData { serverId = world, colorTId = color })
            );
        Realm.Broadcast(new SC_SERVER_COLOR_LIST { colorList = [.. Season.Colors] });
        ChangeTo(StateAt((Realm.Now.UtcDateTime - time).TotalMinutes));
        AwaitStates();
    }

    // The states turn on time, also while the realm rests.
    private void AwaitStates()
    {
        foreach (var (state, _) in Season.Announced is null ? [] : Plan)
            if (TimeOf(state) - Realm.Now.UtcDateTime is var left && left > TimeSpan.Zero)
                Realm.After(left, Advance);
    }

    private void ChangeTo(ESeasonState state)
    {
        var wasWar = IsWar;
        Season.State = state;
        if (IsWar && !wasWar)
            Realm.Feature<ConquestFeature>().OpenSanctuary();
        else if (wasWar && !IsWar)
            Realm.Feature<ConquestFeature>().SealSanctuary();
        Realm.Broadcast(Describe());
        if (IsFieldOpen)
            return;
        // Whoever is still there has to log in anew, and is at home then.
        foreach (var player in PlayersAtWar)
            Realm.SendAway(player);
        Season.Entered.Clear();
        ClearBattlefield();
    }

    // All rallies and marches from there end, war flags come down, and the rulers of other kingdoms leave.
    private void ClearBattlefield()
    {
        var holdings = Realm.Feature<HoldingFeature>();
        Realm.Feature<RallyFeature>().EndAll(rally => IsOnBattlefield(rally.Leader.Home));
        foreach (var march in Map.Marches.All.Where(march => IsOnBattlefield(march.Home)).ToArray())
            Map.Marches.Dissolve(march);
        foreach (var alliance in Realm.Alliances.All)
        foreach (var flag in alliance.Buildings.FindAll(one => holdings.RowOf(one).ConditionNode.BuildableWorldType == EWorldType.SvS))
            holdings.Remove(alliance, flag);
        foreach (var foreigner in Realm.People.Neighbours.Where(static one => one.Kingdom > 0).ToArray())
        {
            // An alliance that one of them leads keeps its leader.
            if (Realm.Alliances.Of(foreigner.CharacterId) is { } alliance && alliance.LeaderId != foreigner.CharacterId)
                Realm.Alliances.Leave(alliance, foreigner.CharacterId);
            Map.Remove(foreigner.CityId);
            Realm.People.SendAbroad(foreigner);
        }
        GoHome();
    }

    private EResultCS Enter(Player player)
    {
        if (
            Season.State != ESeasonState.Open
            || Season.Entered.Contains(player.CharacterId)
            || !IsGrownEnough(player)
            || HasTroopsOut(player)
        )
            return EResultCS.FailedMoveServer;
        var result = Realm.Wallet.Pay(player, Realm.Wallet.Price([Row.EnterCostNode]));
        if (result != EResultCS.Success)
            return result;
        Season.Entered.Add(player.CharacterId);
        foreach (var templateId in Realm.Feature<ConquestFeature>().WaitingPasses)
            TellOfPass(player, EMailContentsType.SvSPassOpenedReadyNotice, templateId);
        return result;
    }

    // Before the login tells the player where the city stands.
    private void Move(Player player, bool toWar)
    {
        var city = Map.CityOf(player);
        if (toWar)
        {
            var citadel = Ground.PlaceOf(Realm.Ground.Spots(EFieldObjectType.LokiSanctuary)[0]);
            foreach (var one in CompanionsOf(city).Prepend(city))
            {
                Season.Homes[one.characterId] = one.position;
                Map.MoveCity(one, Map.FreePlace(SiegeReach, Realm.Random, citadel), ETeleportType.Random);
            }
            Besiege(citadel, city.templeLevel);
            Realm.Feature<FogFeature>().UncoverAround(player, citadel, 2 * SiegeReach);
        }
        else
            GoHome();
    }

    // The nearest allies come along, unless another player has brought them already.
    private List<CityData> CompanionsOf(CityData city)
    {
        var allies = Map
            .Objects.OfType<CityData>()
            .Where(one => city.allianceId != 0 && one.allianceId == city.allianceId && Realm.People.PlayerOf(one.characterId) is null)
            .ToList();
        var missing = Companions - allies.Count(IsOnBattlefield);
        return
        [
            .. allies
                .Where(one => !IsOnBattlefield(one) && !Map.MustStay(one))
                .Where(one => Realm.Feature<RallyFeature>().All.All(rally => rally.Leader.Home != one))
                .OrderBy(one => Vector2.Distance(one.position, city.position))
                .Take(Math.Max(0, missing)),
        ];
    }

    // Players who have left the war, and their allies with the last of them.
    private void GoHome()
    {
        foreach (var city in Map.Objects.OfType<CityData>().Where(city => !IsStillThere(city)).ToArray())
            // Worlds from before such places stayed free may have given one away.
            if (Season.Homes.Remove(city.characterId, out var home))
                Map.MoveCity(
                    city,
                    Map.IsSettled(home, city.radius) ? Map.FreePlace(0, Realm.Random, home, widening: 0.2f) : home,
                    ETeleportType.Random
                );

        bool IsStillThere(CityData city) =>
            Realm.People.PlayerOf(city.characterId) is null
                ? Season.Entered.Exists(id => Realm.Alliances.AreAllies(id, city.characterId))
                : Season.Entered.Contains(city.characterId);
    }

    // Cities of the other kingdoms, about as strong as the one that comes. Under an alliance's banner they can hold the citadel.
    private void Besiege(Vector2 citadel, int templeLevel)
    {
        var rivals = Rivals.Skip(1).ToArray();
        var present = Realm.People.Neighbours.Where(static one => one.Kingdom > 0).ToArray();
        foreach (var (number, foreigner) in present.Index())
            Map.Raise(foreigner, TempleOf(number));
        for (var number = present.Length; number < Besiegers; number++)
            Map.Settle(
                Realm.People.AddForeigner(
                    Map.FreePlace(SiegeReach, Realm.Random, citadel),
                    rivals[number % rivals.Length],
                    TempleOf(number)
                )
            );
        var banners = Realm.Alliances.All.Where(one => Realm.Alliances.PlayersOf(one).Count == 0).ToArray();
        foreach (var foreigner in Realm.People.Neighbours.Where(static one => one.Kingdom > 0))
            if (banners.Length > 0 && Realm.Alliances.Of(foreigner.CharacterId) is null)
                Realm.Alliances.Join(banners[foreigner.Kingdom % banners.Length], foreigner.CharacterId);

        int TempleOf(int number) => templeLevel - number % 5;
    }

    private void TellOfPass(Player player, EMailContentsType news, int templateId)
    {
        var notice = new SvSPsssOpenedSchema
        {
            svsServerId = Battlefield,
            mapIndex = Realm.MapIndex,
            templateId = templateId,
        };
        Realm.Mail.Send(player, EMailCategory.System, news, notice);
    }

    private EResultCS Leave(Player player)
    {
        if (!Season.Entered.Contains(player.CharacterId) || HasTroopsOut(player))
            return EResultCS.FailedReturnServer;
        Season.Entered.Remove(player.CharacterId);
        return EResultCS.Success;
    }

    private EResultCS ChooseColor(Player player, int color)
    {
        if (!Realm.Feature<TitleFeature>().IsKing(player))
            return EResultCS.FailedKingdomTitleNotUserAuthority;
        if (!Palette().Contains(color) || Season.Colors.Exists(one => one.serverId == Realm.WorldId || one.colorTId == color))
            return EResultCS.FailedServerColorAlreadyRegisterServer;
        var chosen = new ServerColorData { serverId = Realm.WorldId, colorTId = color };
        Season.Colors.Add(chosen);
        Realm.Broadcast(new SC_SERVER_COLOR_ADD { addServerColor = chosen });
        var notice = new SvSKingdomColorSettingNoticeSchema { colorTemplateId = color };
        foreach (var subject in Realm.Players)
            Realm.Mail.Send(subject, EMailCategory.System, EMailContentsType.SvSKingdomColorSettingNotice, notice);
        return EResultCS.Success;
    }

    private IEnumerable<int> Palette() =>
        Realm.Tables.ColorSetting.SvSKingdomColorList.Join(
            Realm.Tables.ColorSetting.ColorList,
            static entry => entry.ColorId,
            static color => color.Id,
            static (_, color) => color.TemplateId
        );

    private bool IsGrownEnough(Player player) =>
        Realm.Feature<BuildingFeature>().LevelOf(player, EBuildingType.Temple) >= Row.MinTempleLevel;

    private bool HasTroopsOut(Player player) => Map.Marches.Of(player).Any();

    private static ESeasonState StateAt(double minutes) => Plan.LastOrDefault(step => step.Minute <= minutes).State;

    private DateTime TimeOf(ESeasonState state) => Season.Announced!.Value.AddMinutes(Plan.First(step => step.State == state).Minute);

    private SC_SVS_SEASON_INFO Describe() =>
        new()
        {
            season = new SvSSeasonData
            {
                seasonNum = Number,
                svsServerId = Battlefield,
                state = Season.State,
                prepareTime = TimeOf(ESeasonState.Prepare),
                openTime = TimeOf(ESeasonState.Open),
                // It is shown as the war's end; those who are still out there then may go home until the season's.
                finishTime = TimeOf(Season.State == ESeasonState.Close ? ESeasonState.Finish : ESeasonState.Close),
                mapIndex = Realm.MapIndex,
            },
            entries = [.. Rivals.Select(static (world, place) => new SvSSeasonEntryData { serverId = world, idx = place })],
        };
}
