using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The square of cells that one of the player's own sees around itself. Its owner moves it, and disposes it when it goes.</summary>
public sealed class FieldObjectVisionGroupData : IDisposable
{
    private readonly FogData _fog;
    private readonly int? _range;
    private Square _seen = Square.Empty;

    /// <summary>Both corners are inside.</summary>
    private readonly record struct Square(Vector2Int Low, Vector2Int High)
    {
        public static readonly Square Empty = new(new(0, 0), new(-1, -1));
    }

    /// <summary>A kind or sub-type that has no row of `FieldObjectVision` sees nothing. Without a sub-type the first row holds.</summary>
    public FieldObjectVisionGroupData(FogData fog, EFieldObjectType kind, Vector2 position, string? subType = null)
    {
        _fog = fog;
        var rows = DataContext.Tables.FieldObjectVision.GetDataNode(kind)?.SubTypeInfoList ?? [];
        _range = rows.FirstOrDefault(row => string.IsNullOrEmpty(subType) || row.SubType == subType)?.VisionRange;
        UpdatePosition(position);
    }

    public void UpdatePosition(Vector2 position)
    {
        if (_range is { } range)
            MoveTo(new Square(FogData.IndexAt(position - new Vector2(range)), FogData.IndexAt(position + new Vector2(range))));
    }

    public void Dispose() => MoveTo(Square.Empty);

    // The new cells first, so that those in both squares never lose their vision.
    private void MoveTo(Square square)
    {
        if (square == _seen)
            return;
        See(square, isSeen: true);
        See(_seen, isSeen: false);
        _seen = square;
    }

    private void See(Square square, bool isSeen)
    {
        for (var x = Math.Max(square.Low.X, 0); x <= Math.Min(square.High.X, FogData.FogLength - 1); x++)
        for (var y = Math.Max(square.Low.Y, 0); y <= Math.Min(square.High.Y, FogData.FogLength - 1); y++)
            _fog.See(new(x, y), isSeen);
    }
}
