using DataCenter;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests currencies and points, as the server sends them and as points grow by themselves.</summary>
public class ResourceTests : ClientTest
{
    // One action point grows in this time, up to 100 points.
    private const double SecondsPerPoint = 180;

    private static readonly DateTime Noon = new(2030, 5, 1, 12, 0, 0, DateTimeKind.Utc);

    public ResourceTests()
    {
        DataTables.Load(Path.Combine(Game.ContentFolder, "data"));
        TimeUtil.UpdateServerTime(Noon);
    }

    private static MyCharacterContextManager Me => MyCharacterContextManager.Instance;

    private static long ActionPoints => Me.GetResourceAmount(EPointType.ActionPoint);

    private static void Tell(params (ECurrencyType Type, long Amount)[] currencies) =>
        Me.UpdateRecourceInfo(
            new SC_CHANGE_CURRENCY_DATA
            {
                updated = [.. currencies.Select(one => new CurrencyData { type = one.Type, amount = one.Amount })],
            }
        );

    private static void Tell(EPointType type, long amount, DateTime? lastChargeTime = null) =>
        Me.UpdateRecourceInfo(
            new SC_CHANGE_POINT_DATA
            {
                updated =
                [
                    new PointData
                    {
                        type = type,
                        amount = amount,
                        lastChargeTime = lastChargeTime ?? TimeUtil.Now,
                    },
                ],
            }
        );

    [Fact]
    public void Free_and_bought_gems_are_one_balance()
    {
        Assert.Equal(0, Me.GetResourceAmount(ECurrencyType.Gem));
        Tell((ECurrencyType.Food, 10), (ECurrencyType.Gem, 5), (ECurrencyType.Gem_Free, 20));
        using var listening = Me.BindResourceChanged((id, resource) => Events.Add($"{id}={resource.Amount}"));
        Tell((ECurrencyType.Gem_Free, 30));
        // Wood was not in the login's message, so the player does not have any, and later news of wood is ignored.
        Tell((ECurrencyType.Wood, 7));
        Assert.Equal("Gem=35", Happened());
        Assert.Equal(
            (35, 35, 5, 0),
            (
                Me.GetResourceAmount(ECurrencyType.Gem),
                Me.GetResourceAmount(ECurrencyType.Gem_Free),
                Me.GetResourceData(ECurrencyType.Gem)!.OwnAmount,
                Me.GetResourceAmount(ECurrencyType.Wood)
            )
        );
    }

    [Fact]
    public void A_point_that_is_named_twice_ends_with_the_others()
    {
        var points = new ResourceInfo();
        var point = new PointData
        {
            type = EPointType.ActionPoint,
            amount = 40,
            lastChargeTime = TimeUtil.Now,
        };
        points.Update(new SC_CHANGE_POINT_DATA { updated = [point, point] });
        points.Dispose();
        using var listening = Me.BindResourceChanged((id, _) => Events.Add(id));
        Runtime.Run(SecondsPerPoint * 1.5, 0.25);
        Assert.Equal("", Happened());
    }

    /// <summary>
    /// Points at or above their maximum don't grow. When they fall below it, the time to the next point begins anew; points that grow
    /// already keep their time.
    /// </summary>
    [Theory]
    [InlineData(100, 0), InlineData(140, 0), InlineData(50, SecondsPerPoint / 2)]
    public void A_point_that_is_spent_grows_again(long before, double grownAlready)
    {
        Tell(EPointType.ActionPoint, before);
        Runtime.Run(SecondsPerPoint * 1.5, 0.25);
        Tell(EPointType.ActionPoint, 40);
        Runtime.Run(SecondsPerPoint - grownAlready - 5, 0.25);
        Assert.Equal(40, ActionPoints);
        Runtime.Run(10, 0.25);
        Assert.Equal(41, ActionPoints);
        // The time to the next point begins when this one was due.
        Runtime.Run(SecondsPerPoint - 10, 0.25);
        Assert.Equal(41, ActionPoints);
        Runtime.Run(10, 0.25);
        Assert.Equal(42, ActionPoints);
    }

    [Fact]
    public void What_grew_while_the_game_was_closed_is_there_soon()
    {
        Tell(EPointType.ActionPoint, 97, Noon.AddHours(-5));
        Runtime.Run(5, 0.25);
        Assert.Equal(100, ActionPoints);
    }

    [Theory]
    [InlineData(EPointType.DailyQuestPoint, 60, 0)]
    [InlineData(EPointType.CureSupportPoint, 3, 10)]
    [InlineData(EPointType.ActionPointBuy, 4, 1)]
    public void Each_day_has_its_own_points(EPointType type, long today, long tomorrow)
    {
        Tell(type, today, Noon);
        Runtime.Run(11 * 3600, 1);
        Assert.Equal(today, Me.GetResourceAmount(type));
        using var listening = Me.BindResourceChanged((id, resource) => Events.Add($"{id}={resource.Amount}"));
        Runtime.Run(1.1 * 3600, 1);
        Assert.Equal($"{type}={tomorrow}", Happened());
    }
}
