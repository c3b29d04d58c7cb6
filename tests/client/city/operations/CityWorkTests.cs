using System.Numerics;
using Engine;
using NetworkMessage;
using R3;
using Xunit;

namespace Verdanth.Tests;

/// What a player does in the city on the first day, with taps alone, against the realm.
public sealed class CityWorkTests : BootTest
{
    public CityWorkTests()
    {
        StartRealm();
        StartGame();
        Enter();
        Until(() => VillageManager.IsCreated && VillageManager.Instance.MyVillageInitialized);
    }

    private static Building Find(EBuildingType type) => VillageManager.Instance.GetMyBuilding(type)!;
    private static long Owned(ECurrencyType type) => MyCharacterContextManager.Instance.GetResourceAmount(type);

    [Fact]
    public void A_building_gets_its_next_level_by_taps()
    {
        var barracks = Find(EBuildingType.InfantryTraining);
        var wood = Owned(ECurrencyType.Wood);
        Tap(barracks);
        Press("Upgrade");
        Press("UpgradeNow");
        Until(() => barracks.IsUnderConstruction);
        Assert.True(Owned(ECurrencyType.Wood) < wood);
        Assert.False(BuildManager.Instance.CanConstruct());
        Assert.Equal(1, barracks.Level);
        Until(() => barracks.Level == 2, 60);
        Assert.True(BuildManager.Instance.CanConstruct());
        Assert.False(barracks.IsUnderConstruction);
        Assert.Equal("", Errors());
    }

    private void Tap(Building building)
    {
        Fingers.Tap(CameraManager.Instance.FieldToScreenPoint(building.Owner.Position + new Vector3(0, GridPosition.HeightCriterion * building.Size, 0)));
        Runtime.Step(3);
    }
}
