using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>A named area of a stage's map, made of the shapes at and below its object.</summary>
public sealed class FieldArea : Component
{
    [Required]
    public string areaId = "";
    public int templateId;
    public string stageId = "";

    [Below]
    private List<AreaShape> AreaColliders = [];

    public bool IsWithinArea(Vector2 place) => AreaColliders.Exists(shape => shape.Contains(place));
}
