using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>A named area of a map, which a row of `FieldStage` lists.</summary>
public sealed class FieldArea : Component
{
    // A position that is at most this many map units outside the border still counts as inside, so that no position falls between two
    // areas.
    private const float Tolerance = 1;

    [Required]
    public string areaId = "";

    [Listed]
    public int templateId;

    [Listed]
    public string stageId = "";

    // The corners of the area's outline, in map units. The local game server reads them from the same file.
    [Required]
    private List<Vector2> Corners = [];
    private Outline? _outline;

    /// <summary>The position of the area's name on the map at the farthest zoom.</summary>
    public Vector2 NamePlace { get; private set; }

    public bool IsWithinArea(Vector2 place)
    {
        _outline ??= new Outline(Corners);
        return _outline.Touches(place, Tolerance);
    }
}
