/*
 * Checks where trees and the soft foot of a mountain may lie, using one drawn peak whose foot
 * stands at (1000, 1000). Each case builds its own RockFaces, adds the peak and asks about a place
 * given relative to that foot. No game has to run.
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Verdanth.Tests;

public class RockFaceTests
{
    /// <summary>
    /// The pivot is the middle of the lower edge, so the mark's position is the mountain's foot and
    /// the rock rises from there.
    /// </summary>
    private static readonly Sprite Peak = new()
    {
        Name = "peak",
        Texture = new Texture(64, 64),
        Pixels = new Area(0, 0, 64, 64),
        Size = new Vector2(64, 64),
        Drawn = new Area(0, 0, 64, 64),
        Pivot = new Vector2(0.5f, 0),
    };

    [Theory]
    [InlineData(0, 30, true)]
    [InlineData(0, 5, false)] // At its foot.
    [InlineData(0, 70, true)] // Behind it, but the nearest trees would be drawn over the summit.
    [InlineData(0, 80, false)]
    [InlineData(28, 70, false)]
    public void No_wood_stands_on_a_mountain(float x, float y, bool isOnRock)
    {
        var faces = new RockFaces();
        faces.Add(new StrewnDrawings.Mark(new Vector2(1000, 1000), Peak, WorldSprite.PointsToUnit, 0).Grown(1, 1));
        Assert.Equal(isOnRock, faces.AreAt(new Vector2(1000 + x, 1000 + y), 10));
    }

    [Theory]
    [InlineData(-5, true)]
    [InlineData(30, false)] // Behind it, where its rock hides the trunks.
    [InlineData(-60, false)]
    public void The_soft_foot_of_a_mountain_lies_on_no_wood_before_it(float y, bool liesThere)
    {
        var faces = new RockFaces();
        faces.Add(new StrewnDrawings.Mark(new Vector2(1000, 1000), Peak, WorldSprite.PointsToUnit, 0).Grown(1, 1));
        var place = new Vector2(1000, 1000 + y);
        // The asked area reaches 30 units up from the place. From -5 it crosses the foot's line at
        // 1000, while from -60 it ends at 970.
        Assert.Equal(liesThere, faces.StandBehind(place, Area.Between(place, place + new Vector2(20, 30))));
    }
}
