using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>A test that sends troops out of a grown city, beside a realm.</summary>
public abstract class WarTest : CityTest
{
    private const int Militia = 11;

    protected override bool Grown => true;

    protected static FieldObjectContextManager Objects => FieldObjectContextManager.Instance;
    protected static Vector2 Home => MyCharacterContextManager.Instance.CityPosition;
    protected static List<FieldObjectUserTroop> Troops => [.. TroopManager.Instance.GetPlayerTroops(false).OfType<FieldObjectUserTroop>()];

    protected static long AtHome(ESoldierState state) => MySoldierContextManager.Instance.GetCitySoldierAmountByState(state);

    protected void Look(Vector2 place, float distance = 600)
    {
        CameraManager.Instance.DistanceFromViewPoint = distance;
        CameraManager.Instance.SetViewPointOnField(place, teleport: true);
        Runtime.Run(1, 1 / 30.0);
    }

    /// <summary>Returns the object nearest to the city that suits, and moves the camera there.</summary>
    protected T Nearest<T>(Func<T, bool> suits)
        where T : FieldObjectCommon
    {
        Look(Home);
        var id = Objects.FieldObjects.OfType<T>().Where(suits).MinBy(one => Vector2.Distance(one.Position, Home))!.ObjectId;
        Look(Objects.GetFieldObject(id)!.Position);
        return (T)Objects.GetFieldObject(id)!;
    }

    private static int Archer =>
        Array
            .Find(
                DataContext.Tables.Soldier.DataList,
                static one => one is { UnitTier: 1, IsTrainable: true, UnitCategory: EUnitCategory.Archery }
            )!
            .TemplateId;

    /// <summary>Sends out a new troop under the first free commander. Without a target, the troop waits beside the city.</summary>
    protected FieldObjectUserTroop Send(FieldObjectCommon? target, long soldiers, long archers = 0)
    {
        var before = Troops;
        var commanders = CommanderManager.Instance.CommanderList.Select(static one => one.TemplateId);
        var commander = commanders.First(id => !before.Exists(troop => troop.PrimaryCommanderId == id));
        var place = target?.GetWorldPosition() ?? Home + new Vector2(0, -20);
        List<SoldierData> kinds = [new() { templateId = Militia, amount = soldiers }];
        if (archers > 0)
            kinds.Add(new SoldierData { templateId = Archer, amount = archers });
        FieldObjectPathUtil.RequestTroopMake(commander, 0, kinds, place, target?.ObjectId ?? 0, returnOnNPCBattleEnd: true, null).Forget();
        Until(() => Troops.Count > before.Count);
        return Troops.Except(before).Single();
    }

    /// <summary>Runs the game in long frames until the condition holds, for at most ten minutes of the game's time.</summary>
    protected void Await(Func<bool> condition)
    {
        for (var left = 6000; left > 0 && !condition(); left--)
            Runtime.Run(0.1, 0.1);
        Assert.True(condition(), Errors());
    }
}
