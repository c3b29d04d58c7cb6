using System.Numerics;
using DataCenter;

namespace Realm;

/// <summary>The city's wall: its damage, fires and repairs, the raids of hillfolk, and the two commanders who defend it.</summary>
internal sealed class WallFeature : Feature
{
    private static readonly TimeSpan Tick = TimeSpan.FromSeconds(5);

    // The time online between two raids of hillfolk.
    private static readonly TimeSpan TimeBetweenRaids = TimeSpan.FromMinutes(45);

    // The least time until a raid after a peace shield has ended or the player has logged in.
    private static readonly TimeSpan LeastTimeToRaid = TimeSpan.FromMinutes(10);

    // How long before a raid the hillfolk are shown on the map.
    private static readonly TimeSpan WarningTime = TimeSpan.FromMinutes(1);

    // The temple's level from which on hillfolk raid the city.
    private const int LeastRaidedTemple = 4;

    // How many soldiers at home a raid wounds.
    private const int RaidWounded = 60;

    private static readonly MailFeature.Wording Hillfolk = new("Hillfolk", "산골 패거리");

    private readonly Dictionary<Player, RaidingBand> _bands = [];

    private DataCenter.BuildingWall.DataNode Rules => Realm.Tables.BuildingWall.DataNode;
    private DateTime Now => Realm.Now.UtcDateTime;

    protected override void Begin()
    {
        On<CS_GET_WALL_STATUS_INFO>((player, _) => Tell(player));
        // Nothing damages the guard post, so it always has all its hit points.
        On<CS_GET_GUARD_POST_INFO>(
            (player, _) =>
                player.Send(
                    new SC_GET_GUARD_POST_INFO
                    {
                        info = new() { hp = Realm.Stats.OfBuilding(player, EBuildingType.GuardPost, "GuardPost_MaxHp") },
                    }
                )
        );
        On<CS_REPAIR_WALL>((player, _) => player.Send(new SC_REPAIR_WALL { result = Repair(player) }));
        On<CS_FIRE_FIGHT_WALL>((player, _) => player.Send(new SC_FIRE_FIGHT_WALL { result = PutOut(player) }));
        On<CS_WALL_STAY_COMMANDER_CHANGE>(
            (player, message) => player.Send(new SC_WALL_STAY_COMMANDER_CHANGE { result = Man(player, message) })
        );
        Realm.Feature<TranslateFeature>().Add(Hillfolk.English, Hillfolk.Korean);
        Command("CityRaid", (Player player) => Raid(player));
        Realm.Every(Tick, PassTime);
        Realm.Every(TimeSpan.FromSeconds(1), LeadRaiders);
    }

    public override void Grow(Player player) => player.Part<Wall>().Damage = 2 * Rules.RepairValue;

    public override void Login(Player player)
    {
        SendRaidersAway(player.Part<Wall>());
        Relieve(player);
        TellDefenders(player);
        Tell(player);
    }

    public override void Hear(Player player, Deed deed)
    {
        if (deed.Kind == DeedKind.CommanderChanged)
            Relieve(player);
    }

    /// <summary>
    /// Puts the strongest commander who is at home on the wall, unless the player has chosen one, and tells the client who defends the city.
    /// Call it when commanders have come, gone or changed.
    /// </summary>
    public void Relieve(Player player)
    {
        var wall = player.Part<Wall>();
        if (!wall.IsMainChosen)
        {
            if (BestAtHome(player) is not { } best || best.templateId == wall.MainCommander)
                return;
            wall.MainCommander = best.templateId;
        }
        TellDefenders(player);
    }

    /// <summary>
    /// Returns the template ids of the commanders who defend the city, 0 for none. While the main commander whom the player has chosen is
    /// away, the strongest at home stands in.
    /// </summary>
    public (int Main, int Sub) DefendersOf(Player player)
    {
        var wall = player.Part<Wall>();
        var chosen = player.Part<Army>().Commanders.GetValueOrDefault(wall.MainCommander);
        var main = chosen is { state: ECommanderStateType.InCity } ? chosen : BestAtHome(player) ?? chosen;
        return (main?.templateId ?? 0, wall.SubCommander);
    }

    private CommanderData? BestAtHome(Player player) =>
        player
            .Part<Army>()
            .Commanders.Values.Where(one => one.state == ECommanderStateType.InCity && one.templateId != player.Part<Wall>().SubCommander)
            .MaxBy(Realm.Feature<CommanderFeature>().PowerOf);

    /// <summary>Damages the wall and sets the city on fire, after a successful attack.</summary>
    public void Strike(Player player, long damage)
    {
        Burn(player);
        var wall = player.Part<Wall>();
        wall.Damage = Math.Min(MaxHp(player), wall.Damage + damage);
        wall.BurntUntil = Now;
        SetState(player, ESocialBuildingState.Burning, Now.AddSeconds(Rules.CityFireProgressTime));
        Tell(player);
    }

    /// <summary>Returns the hillfolk on their way to the player's city, for the warning; null when there are none.</summary>
    public TargetOnMeDetailData? FindRaiders(Player player)
    {
        if (!_bands.TryGetValue(player, out var raiders))
            return null;
        var (band, home, left) = (raiders.Band, player.Part<Character>().Position, UntilFire(player));
        return new TargetOnMeDetailData
        {
            objectId = band.objectId,
            characterName = Realm.Feature<TranslateFeature>().For(player, Hillfolk.English),
            objectType = band.type,
            troopData = new TroopData
            {
                commanderId = band.troop.commanderId,
                soldierData = band.troop.soldierData,
                moveData = new FieldObjectMoveData
                {
                    speed = Vector2.Distance(band.position, home) / (float)Math.Max(1, (left - RaidingBand.StormTime).TotalSeconds),
                },
            },
            path = [band.position, home],
            commanderLevel = band.npcLevel,
        };
    }

    /// <summary>Whether the wall has no hit points left.</summary>
    public bool HasFallen(Player player) => HpOf(player).Left <= 0;

    public (long Left, long Whole) HpOf(Player player)
    {
        Burn(player);
        var whole = MaxHp(player);
        return (whole - player.Part<Wall>().Damage, whole);
    }

    /// <summary>Repairs the wall and puts the fire out, after the city was moved because its player was away too long.</summary>
    public void BuildAnew(Player player)
    {
        player.Part<Wall>().Damage = 0;
        SetState(player, ESocialBuildingState.Normal, Now);
    }

    private void PassTime()
    {
        foreach (var player in Realm.Players)
        {
            var wall = player.Part<Wall>();
            if (wall.State != ESocialBuildingState.Normal && wall.StateEnd <= Now)
                Tell(player);
            // A city can burn while its player is offline, but isn't raided.
            if (!player.IsOnline)
                continue;
            if (Realm.Feature<BuildingFeature>().LevelOf(player, EBuildingType.Temple) >= LeastRaidedTemple)
                wall.SecondsOfPeace += Tick.TotalSeconds;
            if (Realm.Feature<BuffFeature>().Has(player, EBuffType.PeaceShield))
                SendRaidersAway(wall);
            if (wall.SecondsOfPeace >= TimeBetweenRaids.TotalSeconds)
                Raid(player);
        }
    }

    private static TimeSpan UntilFire(Player player) => TimeBetweenRaids - TimeSpan.FromSeconds(player.Part<Wall>().SecondsOfPeace);

    // Shows the hillfolk who are about to raid a player's city on the map, from `WarningTime` before the raid on. All players who look at
    // that part of the map see them.
    private void LeadRaiders()
    {
        foreach (var player in Realm.Players)
        {
            var band = _bands.GetValueOrDefault(player);
            if (band is { IsInVain: true })
                SendRaidersAway(player.Part<Wall>());
            var isComing = player.IsOnline && UntilFire(player) <= WarningTime;
            if (!isComing)
                SendHome(player, isBeaten: false);
            else if (band is not null)
                band.GoOn();
            else
                _bands[player] = new RaidingBand(Realm, Realm.Feature<MapFeature>().CityOf(player), CampBeside(player), UntilFire(player));
        }
    }

    private void SendHome(Player player, bool isBeaten)
    {
        if (_bands.Remove(player, out var band))
            band.Leave(isBeaten);
    }

    // Returns the nearest camp of hillfolk, from which the raid comes. Monsters that an event has called aren't used.
    private NPCData CampBeside(Player player) =>
        Realm
            .Feature<MapFeature>()
            .Objects.OfType<NPCData>()
            .Where(static camp => camp.npcType == ENPCType.Barbarian)
            .MinBy(camp => Vector2.DistanceSquared(camp.position, player.Part<Character>().Position))!;

    private static void SendRaidersAway(Wall wall) =>
        wall.SecondsOfPeace = Math.Min(wall.SecondsOfPeace, (TimeBetweenRaids - LeastTimeToRaid).TotalSeconds);

    private void Raid(Player player)
    {
        player.Part<Wall>().SecondsOfPeace = 0;
        var band = _bands.GetValueOrDefault(player)?.Band ?? CampBeside(player);
        SendHome(player, isBeaten: true);
        var before = HpOf(player).Left;
        // A raid breaks as much as one repair mends.
        Strike(player, Rules.RepairValue);
        var damage = before - HpOf(player).Left;
        var raiders = band.battleData.maxSoldierAmount;
        Realm.Feature<ProfileFeature>().NotePower(player);
        var wounded = Realm.Feature<HospitalFeature>().Wound(player, RaidWounded);
        Realm.Alliances.ShowMember(player.CharacterId);
        var city = Realm.Feature<MapFeature>().CityOf(player);
        var guards = string.Join(
            ", ",
            Realm.Feature<StationFeature>().At(city.objectId).Select(static stay => stay.March.Troop.characterName).Distinct()
        );
        Realm.Mail.SendNotice(
            player,
            new("Raiders at the wall", "약탈꾼의 성벽 습격"),
            new("The city is on fire", "도시에 불이 났습니다"),
            new(
                $"{raiders:N0} hillfolk came over the wall and set fire to some roofs before they were driven off."
                    + (guards.Length > 0 ? $" The guards of {guards} fought beside your own soldiers." : "")
                    + $"\n\nThe wall lost {damage:N0} durability. Nothing was taken, and "
                    + (wounded > 0 ? $"{wounded:N0} wounded soldiers wait in the hospital." : "nobody was hurt.")
                    + $"\n\nThe fire dies down by itself. At the wall you can put it out at once for {Rules.FireFightCostNode.StuffAmount} gems, and mend what broke.",
                $"산골 패거리 {raiders:N0}명이 성벽을 넘어와 지붕에 불을 지른 뒤 쫓겨났습니다."
                    + (guards.Length > 0 ? $" {guards} 님의 주둔 부대도 함께 싸웠습니다." : "")
                    + $"\n\n성벽 내구도가 {damage:N0} 줄었습니다. 빼앗긴 것은 없고, "
                    + (wounded > 0 ? $"다친 병사 {wounded:N0}명이 병원에서 기다립니다." : "다친 병사도 없습니다.")
                    + $"\n\n불은 저절로 꺼집니다. 성벽에서 보석 {Rules.FireFightCostNode.StuffAmount}개로 바로 끄고, 부서진 곳도 수리할 수 있습니다."
            ),
            usualCategory: EMailCategory.Report
        );
    }

    private EResultCS Repair(Player player)
    {
        Burn(player);
        var wall = player.Part<Wall>();
        if (wall.Damage == 0)
            return EResultCS.FailedWallRepairMaxHp;
        // A second less, since the client's clock may be slightly ahead.
        if ((Now - wall.LastRepair).TotalSeconds < Rules.RepairCoolTime - 1)
            return EResultCS.FailedWallRepairCoolTime;
        wall.Damage = Math.Max(0, wall.Damage - Rules.RepairValue);
        wall.LastRepair = Now;
        Tell(player);
        return EResultCS.Success;
    }

    private EResultCS PutOut(Player player)
    {
        Burn(player);
        if (player.Part<Wall>().State != ESocialBuildingState.Burning)
            return EResultCS.FailedWallFireFightNotBurning;
        var cost = Rules.FireFightCostNode;
        var result = Realm.Wallet.Pay(player, Realm.Wallet.Price([new Cost(cost.StuffType, cost.StuffId, cost.StuffAmount)]));
        if (result != EResultCS.Success)
            return result;
        SetState(player, ESocialBuildingState.Smoking, Now.AddSeconds(Rules.CitySmokingProgressTime));
        Tell(player);
        return result;
    }

    private EResultCS Man(Player player, CS_WALL_STAY_COMMANDER_CHANGE message)
    {
        var wall = player.Part<Wall>();
        if (message.roleType is not (ECommanderRoleType.Main or ECommanderRoleType.Sub))
            return EResultCS.FailedWallStayInvalidInput;
        if (!player.Part<Army>().Commanders.TryGetValue(message.commanderTemplateId, out var commander))
            return EResultCS.FailedWallStayInvalidCommander;
        if (commander.state != ECommanderStateType.InCity)
            return EResultCS.FailedWallStayCommanderNotInCity;
        var isMain = message.roleType == ECommanderRoleType.Main;
        if (commander.templateId == (isMain ? wall.SubCommander : wall.MainCommander))
            return EResultCS.FailedWallStayAlreadyStayDiffRole;
        if (isMain)
            (wall.MainCommander, wall.IsMainChosen) = (commander.templateId, true);
        else
            wall.SubCommander = commander.templateId;
        TellDefenders(player);
        return EResultCS.Success;
    }

    // Counts the fire's damage since the last call, and ends the fire, or the smoke that follows it, when its time is over.
    private void Burn(Player player)
    {
        var wall = player.Part<Wall>();
        if (wall.State == ESocialBuildingState.Burning)
        {
            var fire = Rules.CityFireDamageNode;
            var until = Now < wall.StateEnd ? Now : wall.StateEnd;
            var bites = (long)((until - wall.BurntUntil).TotalSeconds / fire.DamageTerm);
            wall.BurntUntil = wall.BurntUntil.AddSeconds(bites * fire.DamageTerm);
            wall.Damage = Math.Min(MaxHp(player), wall.Damage + bites * fire.DamageValue);
            if (wall.StateEnd <= Now)
                SetState(player, ESocialBuildingState.Smoking, wall.StateEnd.AddSeconds(Rules.CitySmokingProgressTime));
        }
        if (wall.State == ESocialBuildingState.Smoking && wall.StateEnd <= Now)
            SetState(player, ESocialBuildingState.Normal, Now);
    }

    private void SetState(Player player, ESocialBuildingState state, DateTime end)
    {
        var wall = player.Part<Wall>();
        (wall.State, wall.StateEnd) = (state, end);
        Realm.Feature<MapFeature>().ShowCity(player);
    }

    // `WallStatus.GetMaxHp` in the client adds up the same.
    private long MaxHp(Player player) =>
        Realm.Stats.OfBuilding(player, EBuildingType.Wall, "Wall_MaxHp") + (long)Realm.Stats.Of(player).GetTotal("Wall_MaxHp_Up");

    private void Tell(Player player)
    {
        Burn(player);
        var wall = player.Part<Wall>();
        var info = new WallStatusInfo
        {
            hp = MaxHp(player) - wall.Damage,
            state = wall.State,
            lastRepairTime = wall.LastRepair,
        };
        player.Send(new SC_GET_WALL_STATUS_INFO { info = info });
    }

    private void TellDefenders(Player player)
    {
        var (main, sub) = DefendersOf(player);
        player.Send(new SC_WALL_STAY_COMMANDER_INFO { mainCommanderTemplateId = main, subCommanderTemplateId = sub });
    }
}
