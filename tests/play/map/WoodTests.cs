/*
 * Sends an army from the player's city straight over the farthest grove and checks that the trees
 * give way without being removed. The groves are listed once, before the march, so the closing
 * check covers the same objects that stood there at the start.
 */
using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// <summary>What an army does to the trees that it passes.</summary>
public sealed class WoodTests : GameTest
{
    private static Vector2 Home => MyCharacterContextManager.Instance.CityPosition;

    /// <summary>They part around it, tree by tree.</summary>
    [Fact]
    public void An_army_takes_no_grove_away_from_its_city()
    {
        Until(static () => VillageManager.IsCreated && VillageManager.Instance.MyVillageInitialized, 60);
        CameraManager.Instance.DistanceFromViewPoint = 300;
        CameraManager.Instance.SetViewPointOnField(Home, teleport: true);
        Wait(3);
        // The persistent scene is added to the ordinary ones. What remains are active sprites
        // below an Outskirts owner for which WoodPicture knows a picture.
        var groves = Runtime
            .Scenes.All.Append(Runtime.Scenes.Persistent)
            .SelectMany(static scene => scene.Roots)
            .SelectMany(static root => root.FindAllBelow<Outskirts>())
            .SelectMany(static land => land.Owner.FindAllBelow<WorldSprite>())
            .ToList()
            .FindAll(static one => one.Owner.ActiveInTree && WoodPicture.Of(one.Sprite) is not null);
        // The offset from the city to the grove with the greatest Y. Five times this offset lies
        // on the same line beyond the grove: (10, 40) gives Home + (50, 200).
        var behind = MathUtil.SwizzleXY(groves.MaxBy(static one => one.Owner.Position.Y)!.Owner.Position) - Home;
        Cheat("AllSoldierCreate", "300");
        var kind = Array.Find(DataContext.Tables.Soldier.DataList, static one => one is { UnitTier: 1, IsTrainable: true })!;
        FieldObjectPathUtil
            .RequestTroopMake(
                CommanderManager.Instance.CommanderList.First().TemplateId,
                0,
                [new SoldierData { templateId = kind.TemplateId, amount = 300 }],
                Home + behind * 5,
                0,
                returnOnNPCBattleEnd: true,
                null
            )
            .Forget();
        Until(() => groves.Exists(static one => !one.Enabled), 10, "a grove parts");
        Wait(1);
        // A parted grove has its sprite disabled while its owner stays active, so the owner is
        // what is checked.
        Assert.All(groves, static one => Assert.True(one.Owner.ActiveInTree, $"{one.Owner.Name} has gone"));
    }
}
