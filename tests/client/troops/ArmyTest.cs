/*
 * Holds the steps that the troop tests share, from finding a target to waiting for the troops'
 * return. The usual path is LookAtNearest or one of its two short forms, then Form with the object
 * it returned, then March, which needs the open window. The static properties ask the client's
 * managers anew at each use, so a test must store a value before the step that changes it.
 */
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>A test that sends out troops from the grown city.</summary>
public abstract class ArmyTest : CityTest
{
    protected override bool Grown => true;

    protected static long AtHome => MySoldierContextManager.Instance.GetCitySoldierAmountByState(ESoldierState.Alive);
    protected static long Wounded => MySoldierContextManager.Instance.GetCitySoldierAmountByState(ESoldierState.HeavyDamaged);
    protected static long ActionPoints => MyCharacterContextManager.Instance.GetResourceAmount(EPointType.ActionPoint);
    protected static int TroopsOut => MyTroopContextMananger.Instance.GetMyTroopObjectIds().Count;

    protected static CommanderData Commander(string id) => CommanderManager.Instance.GetCommander(id)!;

    /// <summary>Moves the camera to the nearest object of the map that is wanted, and returns it.</summary>
    protected FieldObjectCommon LookAtNearest(Func<FieldObjectData, bool> wanted)
    {
        var home = MyCharacterContextManager.Instance.CityPosition;
        FieldObjectData found = null!;
        Cheat("FogAllClear");
        // Searches the realm's own objects, which include those the client has not loaded. The
        // camera must therefore go there before the client can return its object. If nothing
        // matches, found stays null and the next use of it throws.
        InRealm(_ =>
            found = Realm!.Feature<global::Realm.MapFeature>().Objects.Where(wanted).MinBy(one => (one.position - home).Length())!
        );
        CameraManager.Instance.DistanceFromViewPoint = 900;
        CameraManager.Instance.SetViewPointOnField(found.position, teleport: true);
        Until(() => FieldObjectContextManager.Instance.GetFieldObject<FieldObjectCommon>(found.objectId) is not null);
        return FieldObjectContextManager.Instance.GetFieldObject<FieldObjectCommon>(found.objectId)!;
    }

    protected FieldObjectCommon LookAtMonster() => LookAtNearest(static one => one is NPCData { npcLevel: 1 });

    protected FieldObjectGatherable LookAtWood() =>
        (FieldObjectGatherable)LookAtNearest(one =>
            one is GatherObjectData point
            && Realm!.Tables.FieldObjectGatherLevel.GetDataNodeByIndex(point.gatherObjectLevelTemplateId)!.Id == "Woodland_1"
        );

    /// <summary>Opens the formation window for a march to the target.</summary>
    protected Formation Form(FieldObjectCommon target)
    {
        MyCharacterContextManager.Instance.MyCityData!.MarchToTarget(target.Position, target, ETargetType.Action);
        Until(() => Seen("March") is not null);
        Runtime.Run(0.5, 1 / 60.0);
        return Seen("UIOrganizeTroopPopup")!.Find<UIOrganizeTroopPopup>()!.Formation;
    }

    protected void March()
    {
        // Counting from the present number lets a test send several troops in turn. The wait also
        // covers the closing of the window, so that a following Form does not find the old one.
        var before = TroopsOut;
        Press("March");
        Until(() => TroopsOut == before + 1 && Seen("UIOrganizeTroopPopup") is null);
    }

    protected void WaitForAllToBeHome()
    {
        // Gives up after 3600 seconds of game time, at most 720 rounds of 5, and the assertion
        // then reports how many troops are still out.
        for (var seconds = 0; seconds < 3600 && TroopsOut > 0; seconds += 5)
            Runtime.Run(5, 0.25);
        Assert.Equal(0, TroopsOut);
    }
}
