using System.Numerics;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>A test that begins in the player's city.</summary>
public abstract class CityTest : BootTest
{
    protected CityTest()
    {
        StartGame();
        StartRealm();
        Enter();
        Until(() => VillageManager.IsCreated && VillageManager.Instance.MyVillageInitialized);
    }

    protected static long Power => GovernorManager.Instance.CharacterInfo.GodPower;

    protected static Building Find(EBuildingType type) => VillageManager.Instance.GetMyBuilding(type)!;

    protected static long Owned(ECurrencyType type) => MyCharacterContextManager.Instance.GetResourceAmount(type);

    protected void Tap(Building building)
    {
        // Waits until windows and menus over the city have closed.
        Runtime.Run(0.5, 1 / 60.0);
        Fingers.Tap(
            CameraManager.Instance.FieldToScreenPoint(
                building.Owner.Position + new Vector3(0, GridPosition.HeightCriterion * building.Size, 0)
            )
        );
        Runtime.Step(3);
    }

    /// <summary>Goes to a building and presses one of its buttons.</summary>
    protected void Open(EBuildingType type, string button)
    {
        Visit(type);
        Runtime.Run(0.7, 1 / 30.0);
        Until(() => Seen("Infomation") is not null, seconds: 5, what: $"the buttons around {type} to be seen");
        // Looks only among the buttons around the building, since the building itself may have the same name.
        var buttons = Seen("Infomation")!.Parent!.Children.Where(static one => one.Active);
        var pressed = buttons.SingleOrDefault(one => one.Name == button);
        var names = string.Join(", ", buttons.Select(static one => one.Name));
        Assert.True(pressed is not null, $"{type} has no button '{button}', only {names}. Is its feature listed in GameFeatures?");
        Fingers.Tap(pressed);
        Runtime.Step(3);
    }

    /// <summary>Looks at a building and taps it.</summary>
    protected void Visit(EBuildingType type)
    {
        Look(type);
        Tap(Find(type));
    }

    protected void Look(EBuildingType type)
    {
        CameraManager.Instance.FocusTo(Find(type)).Forget();
        Runtime.Run(1, 1 / 30.0);
    }

    /// <summary>Lets the time of a job pass.</summary>
    protected void WaitFor(TimerJob job)
    {
        InRealm(player =>
        {
            var running = player.Part<global::Realm.TimeJobs>().Running[job.JobId];
            running.reduceTime = running.needTime - 2;
            player.Send(new SC_CHANGE_TIME_JOB_DATA { updated = [running] });
        });
        Until(job.IsDone);
    }
}
