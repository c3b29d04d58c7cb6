/*
 * Photographs fights as numbered series, so that movement can be judged from picture to picture.
 * Most map tests choose an enemy with Nearest and pass it to Fight, which sends an army, follows
 * it into battle and takes series of the meeting, the end and the leaving. The army battle and the
 * adventure bring about their fights in other ways and call Take themselves. The constructor's
 * clear fog, noon and view of home are the starting point for each case.
 */
using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// <summary>Fights as runs of pictures, to judge by how they move. They go to `pictures/fights`.</summary>
public sealed class FightPictures : MapPictures
{
    private const double Between = 0.15;

    public FightPictures()
    {
        Cheat("FogAllClear");
        SetHour(Noon);
        Look(Home, 380);
    }

    /// <summary>
    /// Gives null when nothing on the map suits, so it serves both as a condition to wait for and
    /// as a lookup.
    /// </summary>
    private static T? Nearest<T>(Predicate<T> suits)
        where T : FieldObjectCommon =>
        FieldObjectContextManager.Instance.FieldObjects.OfType<T>().ToList().FindAll(suits).MinBy(DistanceFromHome);

    [Theory]
    [InlineData(Noon, "day")]
    [InlineData(Midnight, "night")]
    public void Against_monsters(float hour, string name)
    {
        SetHour(hour);
        var camp = Nearest<FieldObjectNpcTroop>(static one => one.NpcLevel == 3)!;
        // Sends 1.3 times the camp's soldiers. Multiplying first keeps the whole-number division
        // accurate: 1000 gives 1300, which Fight then splits into three groups of 433.
        Fight($"monsters-{name}", camp, camp.CurSoldierAmount * 13 / 10);
    }

    [Fact]
    public void Army_against_army()
    {
        Cheat("BattleStage", "1");
        // Waits for a battle within 90 of home. The lookup that follows needs no limit, as the
        // nearest fighter is then the one within it.
        Until(() => Nearest<FieldObjectUserTroop>(static one => one.IsInBattle && DistanceFromHome(one) < 90) is not null, 30);
        var one = Nearest<FieldObjectUserTroop>(static one => one.IsInBattle)!;
        Look(one.GetWorldPosition(), 330);
        Look(one.GetViewPoint(), 330, seconds: 0.1f);
        Take("armies", 24);
    }

    [Fact]
    public void Against_a_city()
    {
        // Leaves out the player's own city, shielded cities and those above level 5.
        var city = Nearest<FieldObjectCity>(static one => one is { IsMyCity: false, ShieldState: false, OwnerCityLevel: <= 5 })!;
        Fight("city", city, 9000);
    }

    [Fact]
    public void Against_a_boss()
    {
        // It stands to the east of the city.
        Look(Home + new Vector2(200, 0), 380);
        Fight("boss", Nearest<FieldObjectRaidBoss>(static _ => true)!, 18000, wait: 0.4, count: 34);
    }

    [Theory]
    [InlineData(Noon, "day", "4")]
    [InlineData(Midnight, "night", "1")]
    public void In_the_adventure(float hour, string name, string cleared)
    {
        UIManager.Instance.ClosePopupAll();
        Cheat("AdventureClear", cleared);
        Wait(0.5);
        Press("adventure");
        Until(() => Seen("Challenge") is not null);
        Wait(0.8);
        Press("Challenge");
        Until(() => Seen("StartStage") is not null);
        SetHour(hour);
        Wait(1);
        // Fills two slots, and waits for Confirm each time because the choice opens anew for each
        // slot.
        for (var slot = 0; slot < 2; slot++)
        {
            Tap(PlaceOf(Find("slots").Children[slot]));
            Until(() => Seen("Confirm") is not null);
            Wait(0.6);
            Press("Confirm");
            Wait(0.6);
        }
        Picture($"fights/stage-{name}");
        Press("StartStage");
        Take($"charge-{name}", 16);
        Until(() => Seen("TroopIcon") is not null);
        var stage = AdventureFieldStateMachine.Current!;
        Until(() => stage.Stage.Enemies.Slots.Exists(static slot => slot.FieldObjectTroop is { IsInBattle: true }), 60);
        Take($"stage-fight-{name}", 16);
        // The comparison is negated on purpose: an empty slot gives null, which is not greater
        // than 0.2, and so counts as beaten. The wait ends when no enemy troop is above a fifth of
        // its health.
        Until(() => stage.Stage.Enemies.Slots.TrueForAll(static slot => !(slot.FieldObjectTroop?.GetHpRatio() > 0.2)), 60);
        Take($"stage-ends-{name}", 36);
    }

    private void Fight(string name, FieldObjectCommon enemy, long soldiers, double wait = 1, int count = 18)
    {
        var kinds = DataContext.Tables.Soldier.DataList;
        var commander = CommanderManager.Instance.CommanderList.First().TemplateId;
        List<SoldierData> men = [];
        foreach (var category in (EUnitCategory[])[EUnitCategory.Infantry, EUnitCategory.Archery, EUnitCategory.Cavalry])
        {
            var kind = Array.Find(kinds, kind => kind is { UnitTier: 1, IsTrainable: true } && kind.UnitCategory == category)!;
            // The division drops the remainder: 9000 gives 3000 of each kind, while 1300 gives 433
            // of each and 1299 in all.
            men.Add(new SoldierData { templateId = kind.TemplateId, amount = soldiers / 3 });
        }
        var (id, place) = (enemy.ObjectId, enemy.GetWorldPosition());
        FieldObjectPathUtil.RequestTroopMake(commander, 0, men, place, id, returnOnNPCBattleEnd: true, null).Forget();
        // Looks slightly to the home side of the enemy, the side from which the army arrives.
        Look(place + 8 * Geometry.Direction(Home - place), 330);
        // Allows up to 3000 rounds of 0.1, or 300 in all, for the march. Running out does not fail
        // here but at the assertion below.
        for (var left = 3000; left > 0 && !enemy.IsInBattle; left--)
            Runtime.Run(0.1, 0.1);
        Wait(wait);
        Look(Nearest<FieldObjectUserTroop>(static one => one.IsMine())!.GetViewPoint(), 330, seconds: 0.1f);
        Assert.True(enemy.IsInBattle, "Nobody fights");
        Take($"{name}-meets", count);
        // Skips the middle of the fight until the enemy is down to a quarter of its full number,
        // 1000 of 4000 for instance, or the battle ends. After 900 rounds of 0.05, or 45 in all,
        // the closing series is taken regardless.
        for (var left = 900; left > 0 && enemy.IsInBattle && enemy.CurSoldierAmount > enemy.MaxSoldierAmount * 0.25; left--)
            Runtime.Run(0.05, 1 / 60d);
        Take($"{name}-ends", 44);
        Take($"{name}-leaves", 16, 0.3);
    }

    /// <summary>
    /// Waits before each picture, the first included, so 16 pictures at the usual gap span 2.4
    /// seconds. Two-digit numbers from 00 keep the files in order by name.
    /// </summary>
    private void Take(string name, int count, double between = Between)
    {
        for (var i = 0; i < count; i++)
        {
            Wait(between);
            Picture($"fights/{name}-{i:00}");
        }
    }
}
