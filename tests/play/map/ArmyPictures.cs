/*
 * Photographs armies by day and night from two distances. The constructor clears the fog and sets
 * the hour and camera before each test case, as xUnit creates a new instance for each. One test
 * sends out the player's own army, and the other has a neighbour's troop called up by a cheat;
 * both find the army through Find and hand it to Show.
 */
using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// <summary>
/// Armies on the march and at rest, from near and from the usual height, to judge their look by. They go to `pictures/armies`.
/// </summary>
public sealed class ArmyPictures : MapPictures
{
    /// <summary>
    /// Offset of the march's goal from home, about 479 units long.
    /// </summary>
    private static readonly Vector2 Way = new(420, -230);

    public ArmyPictures()
    {
        Cheat("FogAllClear");
        SetHour(Noon);
        Look(Home, 600, seconds: 3);
    }

    [Fact]
    public void The_players_own()
    {
        var commander = CommanderManager.Instance.CommanderList.First().TemplateId;
        List<SoldierData> men = [];
        // Takes the first trainable soldier of tier 1 in each category, 3000 of each. A category
        // without one is passed over, so the army's size follows the table.
        foreach (var category in Enum.GetValues<EUnitCategory>())
            if (
                Array.Find(
                    DataContext.Tables.Soldier.DataList,
                    kind => kind is { UnitTier: 1, IsTrainable: true } && kind.UnitCategory == category
                ) is
                { } kind
            )
                men.Add(new SoldierData { templateId = kind.TemplateId, amount = 3000 });
        // The goal is a bare place, so the target id is 0. The request is not awaited; the wait
        // below ends when the troop appears on the map.
        FieldObjectPathUtil.RequestTroopMake(commander, 0, men, Home + Way, 0, returnOnNPCBattleEnd: true, null).Forget();
        Until(() => Find(static one => one.IsMine()) is not null, 20);
        Runtime.Run(9, 0.1);
        var army = Find(static one => one.IsMine())!;
        Show("march", army);
        // Gives the march at most 900 rounds of 0.2, or 180 in all, and leaves early once the army
        // stops.
        for (var left = 900; left > 0 && army.IsMovingState; left--)
            Runtime.Run(0.2, 0.1);
        Runtime.Run(1.5, 0.1);
        Show("camp", army);
    }

    [Theory]
    [InlineData("Support", "ally")]
    [InlineData("Attack", "foe")]
    public void Those_who_come_to_the_city(string move, string name)
    {
        Cheat("NeighbourWar", move);
        Until(() => Comes() is not null, 120);
        Runtime.Run(1, 0.1);
        Show(name, Comes()!);

        // Only a moving troop counts, an ally for Support and a shown enemy otherwise. It is
        // looked up anew at each call, so the picture follows the troop found at that moment.
        FieldObjectUserTroop? Comes() =>
            Find(one =>
                one.IsMovingState
                && (move == "Support" ? one.IsAlly() : RelationshipHelper.GetShownRelationship(one) == ERelationship.Enemy)
            );
    }

    /// <summary>
    /// Returns the nearest match to home, or null if nothing suits, which lets the waits above use
    /// it as a test.
    /// </summary>
    private static FieldObjectUserTroop? Find(Predicate<FieldObjectUserTroop> suits) =>
        FieldObjectContextManager.Instance.FieldObjects.OfType<FieldObjectUserTroop>().ToList().FindAll(suits).MinBy(DistanceFromHome);

    private void Show(string name, FieldObjectCommon army)
    {
        // Gives four pictures per army. The position is read again for each, since a marching army
        // moves on between them.
        foreach (var (hour, by) in new[] { (Noon, "day"), (Midnight, "night") })
        foreach (var (distance, from) in new[] { (290, "near"), (480, "usual") })
        {
            SetHour(hour);
            Look(army.GetVisualPosition(), distance, 0.8f);
            Picture($"armies/{name}-{by}-{from}");
        }
        SetHour(Noon);
    }
}
