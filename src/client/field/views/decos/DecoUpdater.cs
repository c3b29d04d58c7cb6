using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// Looks which decorations are to be seen, a few in each frame, and only after something has changed: the camera's distance, or what stands
/// among them.
/// </summary>
public sealed class DecoUpdater : ComponentSingleton<DecoUpdater>
{
    // Smaller changes of the camera's distance make no difference to be seen, in parts of the distance.
    private const float SeenZoom = 0.03f;

    private readonly List<DecoGroupController> _groups = [];
    private readonly HashSet<FieldObjectBase> _fieldsToCullDeco = [];
    private readonly List<(Vector2 Place, float Radius)> _taken = [];
    private float _distance;
    private int _next,
        _left;
    private long _takenAt = -1;

    /// <summary>How many groups are looked at in one frame.</summary>
    public int GroupsInFrame { get; set; } = 60;

    /// <summary>Decorations around it are hidden.</summary>
    public void AddFieldObjectToCullDeco(FieldObjectBase view)
    {
        if (!_fieldsToCullDeco.Add(view))
            return;
        _left = _groups.Count;
        view.OnPositionChanged.Listen(view.Use, _ => _left = _groups.Count);
    }

    public void RemoveFieldObjectToCullDeco(FieldObjectBase view)
    {
        if (_fieldsToCullDeco.Remove(view))
            _left = _groups.Count;
    }

    /// <summary>It is looked at at once, so that no tree flashes up in a city.</summary>
    public void AddDecoGroup(DecoGroupController group)
    {
        _groups.Add(group);
        group.HandleAsyncUpdate(Taken);
    }

    public void DelDecoGroup(DecoGroupController group) => _groups.Remove(group);

    protected override void OnCreated()
    {
        base.OnCreated();
        CameraManager.Instance.OnZoomChanged.Listen(
            Life,
            change =>
            {
                if (MathF.Abs(change.Distance - _distance) < _distance * SeenZoom)
                    return;
                _distance = change.Distance;
                _left = _groups.Count;
            }
        );
    }

    protected override void OnFrame()
    {
        // It goes on where it was, or a zoom that lasts would always begin with the same ones.
        for (var i = 0; i < GroupsInFrame && _left > 0 && _groups.Count > 0; i++, _left--)
        {
            if (++_next >= _groups.Count)
                _next = 0;
            _groups[_next].HandleAsyncUpdate(Taken);
        }
    }

    // The ground that those in the way take, measured once in a frame.
    private List<(Vector2 Place, float Radius)> Taken
    {
        get
        {
            if (_takenAt == GameClock.Frame && _taken.Count == _fieldsToCullDeco.Count)
                return _taken;
            _takenAt = GameClock.Frame;
            _taken.Clear();
            foreach (var view in _fieldsToCullDeco)
                _taken.Add((view.GetWorldPosition(), view.CollisionRadius));
            return _taken;
        }
    }
}
