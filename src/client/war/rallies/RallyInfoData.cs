using System.Numerics;

namespace Verdanth;

/// <summary>What a troop that joins a rally must know of it.</summary>
public sealed record RallyInfoData(long ObjectId, long CurSoldierAmount, long MaxSoldierAmount, IFieldObject? LeaderCity)
{
    public Vector2 GetWorldPosition() => LeaderCity?.GetWorldPosition() ?? default;
}
