using System.Numerics;

namespace Verdanth;

/// <summary>
/// Lets the scene's troops fight in pairs, the first of the list with the last and so on, and points the camera at them. With an odd
/// number, the middle one has no enemy.
/// </summary>
public sealed class TroopTestManager : Component
{
    private List<TroopLight> _troops = [];
    private float _cameraDistance = 420;

    protected override void OnFirstFrame() => StartTest();

    private void StartTest()
    {
        foreach (var troop in _troops)
            troop.Spawn();
        var sum = Vector2.Zero;
        for (var i = 0; i < _troops.Count / 2; i++)
        {
            var (one, other) = (_troops[i], _troops[^(i + 1)]);
            one.SetTarget(other);
            other.SetTarget(one);
            sum += one.Position + other.Position;
        }
        if (_troops.Count < 2)
            return;
        CameraManager.Instance.DistanceFromViewPoint = _cameraDistance;
        CameraManager.Instance.SetViewPointOnField(sum / (_troops.Count / 2 * 2), teleport: true);
    }
}
