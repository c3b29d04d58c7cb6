/*
 * Builds the town once, in OnCreated, from Cells, Age and Road, which must be set before. Centre
 * turns cells into places on a slanted grid, and Put adds each sprite as a child. Sorting orders
 * stack the ground below the roads, then the walls, then the towers.
 */
using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// A town to look at: ground, streets and walls by itself, and its children, whose places are given as the cell of their front corner and
/// the cells that a side takes.
/// </summary>
public sealed class GalleryTown : Component
{
    // Gates stand where streets leave.
    private static readonly int[] Streets = [5, 10];

    public int Cells = 16;
    public int Age = 3;
    public string Road = "stone";

    protected override void OnCreated()
    {
        // Comes before any Put, whose new children have converted places already and must not be
        // converted again.
        foreach (var child in Owner.Children.ToArray())
            child.LocalPosition = Centre(child.LocalPosition.X, child.LocalPosition.Y, child.LocalPosition.Z);
        for (var x = 0; x < Cells; x++)
        for (var y = 0; y < Cells; y++)
        {
            if (x % 4 == 0 && y % 4 == 0)
                Put("ground", Centre(x, y, 4), -100);
            var (alongY, alongX) = (Streets.Contains(x), Streets.Contains(y));
            if (!alongX && !alongY)
                continue;
            // Part of the sprite's name: 3 for a street along x, 12 for one along y, so the
            // crossing at (5, 10) gets 15.
            var ways = (alongX ? 3 : 0) | (alongY ? 12 : 0);
            Put($"road-{Road}-{ways}", Centre(x, y, 1), -50);
        }
        for (var i = 0; i < Cells; i += 2)
        {
            // A piece spans two cells, so streets 5 and 10 turn the pieces at 4 and 10 into gates.
            var part = Streets.Any(street => street == i || street == i + 1) ? "gate" : "wall";
            foreach (var side in (int[])[0, Cells])
            {
                Put($"Town{part}-x", Centre(i + 1, side, 0), 0, Buildings);
                Put($"Town{part}-y", Centre(side, i + 1, 0), 0, Buildings);
            }
        }
        foreach (var (x, y) in (ReadOnlySpan<(int, int)>)[(0, 0), (Cells, 0), (0, Cells), (Cells, Cells)])
            Put("Towntower", Centre(x, y, 0), 1, Buildings);
    }

    /// <summary>
    /// Adding `size` moves from the front corner to the middle, and subtracting Cells centres the
    /// town on its object. With 16 cells, (5, 10, 1) gives (-5, 0) times half a CellSize.
    /// </summary>
    private Vector3 Centre(float x, float y, float size) => new Vector3(x - y, (x + y + size - Cells) / 2, 0) * WorldUtil.CellSize / 2;

    private string Buildings => $"buildings-Common-{Age}";

    private void Put(string sprite, Vector3 place, int order, string atlas = "city") =>
        new SceneObject(sprite, Owner) { LocalPosition = place }.Add(
            new WorldSprite { Sprite = Assets.Get<Sprite>($"{atlas}/{sprite}").EndWith(Life).Value, SortingOrder = order }
        );
}
