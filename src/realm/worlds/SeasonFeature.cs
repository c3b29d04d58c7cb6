using System.Numerics;

namespace Realm;

/// <summary>The war of kingdoms: its states, the cities' way to the battlefield and back, and the kingdoms' colours.</summary>
internal sealed class SeasonFeature : Feature
{
    // The season's number, by which its row is found.
    private const int Number = 1;

    // The world id that clients know the battlefield by.
    private const int BattlefieldId = 10001;

    // The number of kingdoms that take part in the war.
    private const int KingdomsAtWar = 8;

    // How many other kingdoms have chosen a colour when a season is announced.
    private const int ColorsChosenBefore = 4;

    // The number of computer-played neighbours from other kingdoms on the battlefield.
    private const int Besiegers = 14;

    // How many allied computer-played neighbours come to the battlefield with the player.
    private const int Companions = 5;

    // Map units from the citadel within which the cities on the battlefield stand.
    private const float SiegeReach = 420;

    // The minutes after a season's announcement at which each of its states begins.
    private static readonly (ESeasonState State, int Minute)[] Plan =
    [
        (ESeasonState.Standby, 0),
        (ESeasonState.Prepare, 2),
        (ESeasonState.Open, 4),
        (ESeasonState.Close, 114),
        (ESeasonState.Finish, 124),
        (ESeasonState.None, 125),
    ];

    // The minutes after a season's announcement at which the next one is announced.
    private const int NextSeasonMinute = 125 + 24 * 60;

    private Season Season => Realm.Part<Season>();
    private MapFeature Map => Realm.Feature<MapFeature>();
    private DataCenter.SvSSeason.DataNode Row => Realm.Tables.SvSSeason.GetDataNode(Number)!;
    private IEnumerable<Player> PlayersAtWar => Season.Entered.Select(Realm.People.PlayerOf).OfType<Player>();

    // The ids of the kingdoms in the war: this one and those that follow it in the list.
    private IEnumerable<int> Rivals =>
        Enumerable.Range(0, KingdomsAtWar).Select(place => (Realm.WorldId - 1 + place) % WorldsFeature.Kingdoms + 1);

    public bool IsWar => Season.State == ESeasonState.Open;

    /// <summary>When the present war ends.</summary>
    public DateTime WarEnd => TimeOf(ESeasonState.Close);

    // Whether cities may be on the battlefield. After the war, players have some minutes to go home by themselves.
    private bool IsFieldOpen => Season.State is ESeasonState.Open or ESeasonState.Close;

    /// <summary>The highest temple level of the players on the battlefield; 1 when there are none.</summary>
    public int HighestTemple =>
        PlayersAtWar.Max(player => (int?)Realm.Feature<BuildingFeature>().LevelOf(player, EBuildingType.Temple)) ?? 1;

    /// <summary>
    /// Whether the city and the target's ruler are both at home or both on the battlefield, so that they can help and attack each other. A
    /// troop or rally counts as being where its city is.
    /// </summary>
    public bool ShareGround(CityData one, FieldObjectData other)
    {
        var rulerId = Map.Marches.HolderOf(other)?.CharacterId ?? 0;
        return rulerId == 0 || IsOnBattlefield(rulerId) == IsOnBattlefield(one);
    }

    /// <summary>
    /// Whether the city may use the land of all alliances of its kingdom. That is so on the battlefield, once the kingdom has chosen its
    /// colour.
    /// </summary>
    public bool SharesLand(CityData city) =>
        Season.Homes.ContainsKey(city.characterId) && Season.Colors.Exists(one => one.serverId == Realm.WorldId);

    /// <summary>Whether the city may attack the target. The citadel can only be attacked from the battlefield.</summary>
    public bool CanReach(CityData home, FieldObjectData target) => target is not LokiSanctuaryObjectData || IsOnBattlefield(home);

    public bool IsOnBattlefield(CityData city) => IsOnBattlefield(city.characterId);

    /// <summary>
    /// Whether the city is on the battlefield and the place is not. Its player can neither move the city nor build anything there.
    /// </summary>
    public bool IsBeyondBattlefield(CityData city, Vector2 place) =>
        IsOnBattlefield(city) && Realm.Ground.AreaAt(place) != Realm.Ground.AreaAt(city.position);

    private bool IsOnBattlefield(long characterId) => Season.Homes.ContainsKey(characterId) || Realm.People.IsForeign(characterId);

    /// <summary>
    /// Moves the player's city to the battlefield or home if need be, and names the battlefield in the login's first message for a player
    /// who is there.
    /// </summary>
    public void Place(Player player, SC_SERVER_INFO greeting)
    {
        var isAtWar = Season.Entered.Contains(player.CharacterId);
        if (isAtWar != Season.Homes.ContainsKey(player.CharacterId))
            Move(player, isAtWar);
        if (!isAtWar)
            return;
        greeting.id = BattlefieldId;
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
                    .Take(ColorsChosenBefore)
                    .Zip(Palette(), static (world, color) => new ServerColorData { serverId = world, colorTId = color })
            );
        Realm.Broadcast(new SC_SERVER_COLOR_LIST { colorList = [.. Season.Colors] });
        ChangeTo(StateAt((Realm.Now.UtcDateTime - time).TotalMinutes));
        AwaitStates();
    }

    // Timers for the season's states, so that they also begin on time while the realm catches up with missed time.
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
        {
            Realm.Feature<ConquestFeature>().SealSanctuary();
            TellOutcome();
        }
        Realm.Broadcast(Describe());
        if (IsFieldOpen)
            return;
        // Players who are still on the battlefield have to log in again, and are at home then.
        foreach (var player in PlayersAtWar)
            Realm.SendAway(player);
        Season.Entered.Clear();
        ClearBattlefield();
    }

    // Tells the players on the battlefield and those of the citadel's holder, who may be at home again, who held the citadel to the end.
    private void TellOutcome()
    {
        var holder = Realm.Alliances.Find(Map.Objects.OfType<LokiSanctuaryObjectData>().First().allianceId);
        var winners = holder is null ? [] : Realm.Alliances.PlayersOf(holder);
        MailFeature.Wording king = holder is null
            ? new("The king keeps the crown.", "왕은 그대로 왕좌를 지킵니다.")
            : new("The leader of this alliance is king.", "이 동맹의 맹주가 왕입니다.");
        var minutes = (TimeOf(ESeasonState.Finish) - TimeOf(ESeasonState.Close)).TotalMinutes;
        foreach (var player in PlayersAtWar.Union(winners))
            Realm.Mail.SendNotice(
                player,
                new("The war of kingdoms is over", "왕국 전쟁이 끝났습니다"),
                holder is null
                    ? new("Nobody held the citadel", "성소를 지킨 동맹이 없습니다")
                    : new(
                        $"[{holder.Initial}] {holder.Name} held the citadel",
                        $"[{holder.Initial}] {holder.Name} 동맹이 성소를 지켰습니다"
                    ),
                new(
                    $"{king.English} Cities still on the battlefield go home {minutes} minutes after the war.",
                    $"{king.Korean} 전장에 남은 도시는 전쟁이 끝나고 {minutes}분 뒤에 돌아갑니다."
                )
            );
    }

    // Ends all rallies and marches on the battlefield, removes the flags of the war and the rulers of other kingdoms, and sends the cities
    // home.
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
            // A ruler who leads an alliance stays in it, so that it has a leader.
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

    // Moves the player's city to the battlefield or home. This happens before the login tells the client where the city is.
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

    // Returns the nearest allied computer-played neighbours, who come to the battlefield with the player: fewer if another player of the
    // alliance has brought some already.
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

    // Moves cities home from the battlefield: those of players who have left the war, and those of computer-played neighbours whose
    // alliance has no player there.
    private void GoHome()
    {
        foreach (var city in Map.Objects.OfType<CityData>().Where(city => !IsStillThere(city)).ToArray())
            // An older version didn't keep the city's place free, so something else may stand on it.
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

    // Puts computer-played neighbours from other kingdoms on the battlefield, about as strong as the player who comes. They are in
    // alliances, so that they can hold the citadel.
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
            svsServerId = BattlefieldId,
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
                svsServerId = BattlefieldId,
                state = Season.State,
                prepareTime = TimeOf(ESeasonState.Prepare),
                openTime = TimeOf(ESeasonState.Open),
                // Clients show this time as the war's end. Once the war is over, it is the time until which players can go home.
                finishTime = TimeOf(Season.State == ESeasonState.Close ? ESeasonState.Finish : ESeasonState.Close),
                mapIndex = Realm.MapIndex,
            },
            entries = [.. Rivals.Select(static (world, place) => new SvSSeasonEntryData { serverId = world, idx = place })],
        };
}
