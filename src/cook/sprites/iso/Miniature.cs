using System.Numerics;

namespace Cook.Sprites.Iso;

/// <summary>
/// All that stands in another drawing, at another size, without what is flat on its ground. The map's picture of a city shows the city's
/// temple in this way.
/// </summary>
public sealed class Miniature : Solid
{
    private readonly Vector3 _at;
    private readonly float _scale;
    private readonly List<Solid> _solids;

    /// <summary>
    /// Creates a copy of those `solids` that are not flat. They are placed as in their own drawing, whose front corner comes to `at`.
    /// </summary>
    public Miniature(Vector3 at, float scale, IEnumerable<Solid> solids)
    {
        (_at, _scale) = (at, scale);
        _solids = IsoPicture.Sorted(solids.Where(static solid => !solid.IsFlat));
        Low = at + _solids.Select(static solid => solid.Low).Aggregate(Vector3.Min) * scale;
        High = at + _solids.Select(static solid => solid.High).Aggregate(Vector3.Max) * scale;
    }

    public override IEnumerable<Vector3[]> Shadow =>
        _solids.SelectMany(static solid => solid.Shadow).Select(shape => Array.ConvertAll(shape, corner => _at + corner * _scale));

    public override void Draw(Brush brush) =>
        brush.At(
            Grid.Project(_at),
            _scale,
            () =>
            {
                foreach (var solid in _solids)
                    solid.Draw(brush);
            }
        );
}
