/*
 * Feeds the client's troop and stat managers repeated, empty or mismatched server data and checks
 * what they keep. One test compares the power totals of client and realm. Messages are either sent
 * through the realm's player or handed straight to the manager, and the managers are then read
 * directly.
 */
using DataCenter;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests what the client keeps of troops and bonuses when the server sends something twice, or late.</summary>
public sealed class TroopRecordTests : ArmyTest
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_new_list_of_own_objects_spares_only_the_troops_of_the_tutorials_battle(bool isBattleAhead)
    {
        const long troopId = -1;
        const int militia = 11;
        var battles = ForcedTutorialBattleManager.Instance;
        battles.OnChangedTutorialData(isBattleAhead);
        battles.SpawnUserTroop(militia, 100, MyCharacterContextManager.Instance.CityPosition, troopId);
        Assert.Equal(100, MyTroopContextMananger.Instance.GetSoldierAmountInWholeTroopsByState(ESoldierState.Alive));

        // The empty list names no own object, so a troop that is still there afterwards was spared
        // on purpose. That must happen only while the tutorial's battle is ahead.
        InRealm(player => player.Send(new SC_INIT_CHARACTER_OBJECT_DATA { objects = [] }));
        // The command's answer comes after the list, so the list has been handled by then.
        Cheat("FogAllClear");

        Assert.Equal(isBattleAhead, TroopManager.Instance.IsMyTroop(troopId));
        Assert.Equal(isBattleAhead, MyTroopContextMananger.Instance.GetTroopInfo(troopId) is not null);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_bonus_counts_once_and_goes_only_for_the_source_that_gave_it()
    {
        const string statId = "SpeedUp_Gathering";
        var stats = StatManager.Instance;
        var before = stats.GetStatFloatValue(statId);
        // Builds a new object on each call, so a repeated bonus can't be recognised by reference.
        StatData Ten(EStatReason reason) =>
            new()
            {
                templateId = DataContext.Tables.Stat.GetDataNode(statId)!.TemplateId,
                value = "10",
                reason = reason,
            };

        stats.ReplaceAllianceStats([Ten(EStatReason.AllianceResearch)]);
        stats.ReplaceAllianceStats([Ten(EStatReason.AllianceResearch)]);
        // Stat and value match the alliance bonus and only the reason differs, so this deletion
        // must leave it alone.
        stats.OnSC_CHANGE_STAT_DATA(new SC_CHANGE_STAT_DATA { deleted = [Ten(EStatReason.MemorialBuff)] });
        // One bonus of 10 remains: 20 would mean that the repeat was added, 0 that the foreign
        // deletion took it.
        Assert.Equal(before + 10, stats.GetStatFloatValue(statId));

        stats.ClearAllianceStat();
        Assert.Equal(before, stats.GetStatFloatValue(statId));
    }

    [Fact]
    public void The_game_and_the_realm_count_the_same_power()
    {
        global::Realm.Feature[] counters =
        [
            Realm!.Feature<global::Realm.BuildingFeature>(),
            Realm.Feature<global::Realm.ResearchFeature>(),
            Realm.Feature<global::Realm.ArmyFeature>(),
            Realm.Feature<global::Realm.CommanderFeature>(),
        ];
        // Must stay in the same order as the counters above, since the two results are compared
        // position by position.
        EGodPowerType[] shares =
        [
            EGodPowerType.BuildingGodPower,
            EGodPowerType.ResearchGodPower,
            EGodPowerType.SoldierGodPower,
            EGodPowerType.CommanderGodPower,
        ];
        long[] counted = [];
        // The realm's own figures are read inside InRealm, and the client's afterwards from its
        // character info.
        InRealm(player => counted = Array.ConvertAll(counters, feature => feature.PowerOf(player)));
        Assert.Equal(counted, shares.Select(static share => GovernorManager.Instance.CharacterInfo.GodPowers[share]));
    }
}
