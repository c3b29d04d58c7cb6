using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// The square of cells that a troop, city or fort sees for the player. The code that creates the square calls `UpdatePosition` when the
/// object moves, and `Dispose` when the object is removed.
/// </summary>
public sealed class FieldObjectVisionGroupData : IDisposable
{
    private readonly FogData _fog;
    private readonly EFieldObjectType _kind;
    private readonly string? _subType;
    private SeenSquare _seen = SeenSquare.Empty;

    public FieldObjectVisionGroupData(FogData fog, EFieldObjectType kind, Vector2 position, string? subType = null)
    {
        (_fog, _kind, _subType) = (fog, kind, subType);
        UpdatePosition(position);
    }

    public void UpdatePosition(Vector2 position) => MoveTo(VisionRules.GetSeen(DataContext.Tables, _kind, position, _subType));

    public void Dispose() => MoveTo(SeenSquare.Empty);

    // Marks the new square as seen before it releases the old one, so that cells in both squares are seen all the time.
    private void MoveTo(SeenSquare square)
    {
        if (square == _seen)
            return;
        See(square, isSeen: true);
        See(_seen, isSeen: false);
        _seen = square;
    }

    private void See(SeenSquare square, bool isSeen)
    {
        for (var x = Math.Max(square.Low.X, 0); x <= Math.Min(square.High.X, FogData.FogLength - 1); x++)
        for (var y = Math.Max(square.Low.Y, 0); y <= Math.Min(square.High.Y, FogData.FogLength - 1); y++)
            _fog.See(new(x, y), isSeen);
    }
}
