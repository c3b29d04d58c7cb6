/*
 * Draws one picture twice in the same place, as a WorldSprite and as a WorldMesh with
 * IsOfDrawings, and demands the same vertices within a small tolerance. The sprite is the measure:
 * its vertices are taken first, then it is destroyed and the mesh built from the sprite's own
 * measurements. Both go through Draw, which steps the runtime and collects the list.
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Tests.Engine;

public sealed class MeshOfDrawingsTests : IDisposable
{
    private static readonly Vector3 Place = new(4000, 4000, 0);

    private readonly Runtime _runtime = Runtime.Start(new RuntimeOptions { HeldClock = true });
    /// <summary>
    /// Field initialisers run in the order they are written, so the runtime has started before this
    /// object is made.
    /// </summary>
    private readonly Lens _lens = new SceneObject("Lens").Add<Lens>();

    /// <summary>At the edge of the view, where perspective slants whatever is upright. What lies beyond it is left out.</summary>
    [Fact]
    public void It_is_laid_as_sprites_are()
    {
        _lens.Owner.Angles = new Vector3(-30, 0, 0);
        // Steps back 100 along the tilted view and 11 to the side, which leaves the picture across
        // the edge.
        _lens.Owner.Position = Place + new Vector3(11, 0, 0) - _lens.Forward * 100;
        var texture = new Texture(100, 100);
        var sprite = new SceneObject("sprite").Add<WorldSprite>();
        sprite.Owner.Position = Place;
        sprite.Sprite = new Sprite
        {
            Name = "sprite",
            Texture = texture,
            Pixels = new Area(0, 0, 100, 100),
            Size = new Vector2(100, 100),
            Drawn = new Area(0, 0, 100, 100),
        };
        var expected = Draw();
        // A plain quad would have 4 vertices; more show that the slanted case is really under
        // test.
        Assert.True(expected.Length > 4);
        var low = (sprite.Sprite.Drawn.Min - sprite.Sprite.Pivot * sprite.Sprite.Size) / WorldSprite.PointsToUnit;
        var high = low + sprite.Sprite.Drawn.Size / WorldSprite.PointsToUnit;
        // It must be gone before the second Draw, or its vertices would be counted with those of
        // the mesh.
        sprite.Owner.Destroy();

        var mesh = new SceneObject("mesh").Add(new WorldMesh { Texture = texture, IsOfDrawings = true });
        mesh.Owner.Position = Place;
        // The corners run from lower left by way of upper left, as a quad's do, and V grows
        // downwards, so the lower ones have V 1.
        mesh.Set(
            [new(low, 0), new(low.X, high.Y, 0), new(high, 0), new(high.X, low.Y, 0)],
            [0, 1, 2, 0, 2, 3],
            [new(0, 1), new(0, 0), new(1, 0), new(1, 1)]
        );
        var drawn = Draw();
        Assert.All(drawn, static corner => Assert.InRange(MathF.Abs(corner.Position.X), 0, 1));
        Assert.Equal(expected.Length, drawn.Length);
        foreach (var (one, other) in expected.Zip(drawn))
        {
            Assert.True(Vector4.Distance(one.Position, other.Position) < 1e-3f);
            Assert.True(Vector2.Distance(one.Uv, other.Uv) < 1e-3f);
        }
    }

    private DrawVertex[] Draw()
    {
        _runtime.Step(2);
        Drawing.Current.Collect();
        // Copied, because the next picture is written to the same list.
        return Drawing.Current.List.Vertices[..Drawing.Current.List.VertexCount].ToArray();
    }

    public void Dispose() => _runtime.Dispose();
}
