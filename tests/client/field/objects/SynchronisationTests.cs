using System.Numerics;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

public class SynchronisationTests : MapTest
{
    [Fact]
    public void What_stands_around_the_view_point_comes_and_goes_with_it()
    {
        Enter();
        Assert.NotNull(Me.MyCityData);
        var home = Me.CityPosition;
        Runtime.Step(20);
        var first = Ids();
        Assert.True(first.Count > 3, $"{first.Count}");
        Assert.Contains(Me.MyCityData, Field.Shown);
        Assert.All(Field.Shown, one => Assert.True(one.IsMine() || Vector2.Distance(one.GetWorldPosition(), home) < 100));

        Look(home + new Vector2(600, 0));
        Assert.Equal([Me.CityObjectId], Ids().Intersect(first));
        Look(home);
        Assert.Equal(first, Ids());

        static List<long> Ids() => [.. Objects.FieldObjects.Select(one => one.ObjectId).Order()];
    }
}
