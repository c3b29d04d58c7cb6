using System.Numerics;
using System.Runtime.InteropServices;

namespace Verdanth;

/// <summary>A dashed line on the ground, whose dashes move towards its end. It is equally wide on the screen at every zoom.</summary>
public abstract class SpatialLine : Component, IPooled
{
    // The length of a dash with its gap, as a multiple of the line's width.
    private const float DashLength = 5;

    // How many dashes pass any point of the line in one second.
    private const float DashesPerSecond = 1.2f;

    // The dashes move in small steps, which saves time. After this many steps, a dash has moved by its own length.
    private const float StepsPerDash = 24;

    [Required]
    private protected WorldLine _line;

    private protected readonly TweenSlot _fade = new();

    /// <summary>The line's width, in pixels of a screen that is 720 high.</summary>
    private protected float Width { get; set; } = 6;

    /// <summary>The opacity of the line when it has faded in.</summary>
    private protected float Opacity { get; set; } = 1;

    public virtual void OnReused()
    {
        _line.Texture = SpatialUIManager.Instance.Dashes;
        _line.ChangeAlpha(0);
    }

    public virtual void OnReturn() => _line.SetPoints([]);

    protected override void OnFrame()
    {
        var width = Width * SpatialUIManager.UnitsToPixel;
        if (MathF.Abs(_line.Width - width) > width * 0.01f)
        {
            _line.Width = width;
            _line.TextureLength = width * DashLength;
        }
        _line.TextureShift = MathF.Floor((float)(GameClock.Time * DashesPerSecond % 1) * StepsPerDash) / StepsPerDash;
    }

    private protected void FadeIn() => _fade.Start(() => _line.Fade(0, Opacity, SpecialUIResource.Instance.FadeInTime));

    private protected Task FadeOut() => _fade.Start(() => _line.Fade(_line.StartColor.A, 0, SpecialUIResource.Instance.FadeOutTime)).Ended;
}

/// <summary>The line on the map that shows where a troop marches.</summary>
public sealed class SpatialPathUI : SpatialLine
{
    // A copy of the line along the troop's path. The copy is drawn on the ground, below woods and hills.
    [Required]
    private WorldLine _below;

    [Required]
    private WorldRing _startingPoint;

    [Required]
    private WorldRing _endPoint;

    // The lines of the player's troops, and of those of allies and enemies, are strong on the ground and faint over the woods and hills
    // that hide the ground. The lines of strangers' troops matter less and are many, so they are only drawn on the ground. Widths are in
    // pixels of a screen that is 720 high.
    private const float OwnWidth = 8;
    private const float StrangersWidth = 6.5f;
    private const float GroundOpacity = 0.95f;
    private const float CoveredOpacity = 0.35f;
    private const float StrangersOpacity = 0.6f;
    private const int OwnOrder = -20;
    private const int StrangersOrder = -28;

    private readonly List<Vector3> _way = [];

    // The radius of the destination, in map units: the line ends at its edge.
    private float _destinationsRadius;

    // Fords are drawn where the line crosses rivers. To find them, the line is divided into straight parts of about this many map units.
    private const float FordSearchStep = 14;

    // The pictures of the fords where the line crosses rivers.
    private readonly List<WorldSprite> _fords = [];

    // The parts of rivers where the line crosses at a ford. No boats are drawn there.
    private readonly List<Area> _cleared = [];
    private readonly List<Waters.Crossing> _crossings = [];
    private ERelationship _relationship;
    private bool _isStrangers;

    /// <summary>Draws a line through all points. It ends at the edge of the destination.</summary>
    public void DrawPath(IReadOnlyList<Vector2> paths, float destinationsRadius, bool withFade)
    {
        if (paths.Count < 2)
            return;
        _destinationsRadius = destinationsRadius;
        Lead(CollectionsMarshal.AsSpan(paths.ToList()), isFinal: true);
        _startingPoint.Owner.Active = _endPoint.Owner.Active = true;
        if (withFade)
            FadeIn();
        else
        {
            _fade.Kill();
            _line.ChangeAlpha(Opacity);
        }
    }

    /// <summary>
    /// Draws the line through other points, up to the edge of the destination. The fords, which are drawn where the line crosses rivers,
    /// are moved to the new crossings only when `isFinal` is true, not while the points still change.
    /// </summary>
    public void Lead(ReadOnlySpan<Vector2> way, bool isFinal)
    {
        _way.Clear();
        var end = way[^1];
        foreach (var point in way[..^1])
            if (_way.Count == 0 || Vector2.Distance(point, end) > _destinationsRadius)
                _way.Add(new Vector3(point, 0));
        var last = _way[^1] - new Vector3(end, 0);
        _way.Add(new Vector3(end, 0) + Geometry.Direction(last) * MathF.Min(_destinationsRadius, last.Length()));
        var points = CollectionsMarshal.AsSpan(_way);
        _line.SetPoints(points);
        _below.SetPoints(points);
        _startingPoint.Owner.Position = _way[0];
        _endPoint.Owner.Position = _way[^1];
        if (isFinal)
            LayFords(way);
    }

    private void LayFords(ReadOnlySpan<Vector2> way)
    {
        foreach (var area in _cleared)
            Courses.Current?.GiveBack(area);
        _cleared.Clear();
        var (count, last) = (0, 0);
        for (var i = 1; i < way.Length; i++)
        {
            if (i < way.Length - 1 && Vector2.Distance(way[last], way[i]) < FordSearchStep)
                continue;
            var (from, to) = (way[last], way[i]);
            last = i;
            _crossings.Clear();
            Waters.FindCrossings(from, to, _crossings);
            foreach (var crossing in _crossings)
            {
                if (TerrainManager.Instance.Bridges.Exists(bridge => bridge.Spans(crossing.Place)))
                    continue;
                if (count == _fords.Count)
                    _fords.Add(
                        new SceneObject("ford", Owner).Add(
                            new WorldSprite { SortingOrder = Waters.FordOrder, Sprite = FieldSprites.Get("map/ford") }
                        )
                    );
                var area = Waters.LayFord(_fords[count], crossing, to - from);
                _cleared.Add(area);
                Courses.Current?.ClearBoats(area);
                _fords[count].Owner.Active = true;
                count++;
            }
        }
        for (; count < _fords.Count; count++)
            _fords[count].Owner.Active = false;
    }

    public void SetRelationship(ERelationship relationship)
    {
        var isStranger = relationship is ERelationship.Opponent or ERelationship.SvSSameKingdomOpponent;
        (_relationship, _isStrangers) = (relationship, isStranger);
        // A line that is still fading in or out keeps its share of the full opacity, which may change here.
        var shown = MathF.Min(1, _line.StartColor.A / Opacity);
        (Width, Opacity) = (isStranger ? StrangersWidth : OwnWidth, isStranger ? StrangersOpacity : CoveredOpacity);
        _line.SortingOrder = isStranger ? StrangersOrder : OwnOrder;
        _line.Color = SpecialUIResource.Instance.GetRelationshipPathColor(relationship).WithAlpha(shown * Opacity);
    }

    /// <summary>Removes the line at the end of the march, and returns it to its pool.</summary>
    public async Task ClearAndKeep(bool withFade = true)
    {
        _startingPoint.Owner.Active = _endPoint.Owner.Active = false;
        var use = Use.Number;
        if (withFade)
            await FadeOut();
        if (!IsDead && Use.Number == use)
            ObjectPool.Keep(Owner);
    }

    public override void OnReturn()
    {
        base.OnReturn();
        _below.SetPoints([]);
        LayFords([]);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        var isHidden = !RelationshipHelper.IsMarkedNow(_relationship);
        _line.Owner.Active = !isHidden;
        _below.Owner.Active = !_isStrangers && !isHidden;
        (_below.Texture, _below.Width) = (_line.Texture, _line.Width);
        (_below.TextureLength, _below.TextureShift) = (_line.TextureLength, _line.TextureShift);
        var ground = _line.StartColor.WithAlpha(_line.StartColor.A / Opacity * GroundOpacity);
        _below.Color = ground;
        foreach (var ford in _fords)
            ford.Alpha = _line.StartColor.A / Opacity;
        _startingPoint.Radius = _endPoint.Radius = isHidden ? 0 : Width * 0.7f * SpatialUIManager.UnitsToPixel;
        _startingPoint.Color = _endPoint.Color = _isStrangers ? _line.StartColor : ground;
    }
}

/// <summary>A line from the edge of a held object to the edge of the object or position where it would be dropped.</summary>
public sealed class SpatialPathPreviewUI : SpatialLine
{
    private readonly Vector3[] _points = new Vector3[2];
    private IInputVisualizableProxy? _from,
        _to;
    private bool _isShown;

    public void Set(IInputVisualizableProxy from, IInputVisualizableProxy to)
    {
        (_from, _to) = (from, to);
        DrawLine();
    }

    public async Task Clear(bool isImmediate)
    {
        _from = _to = null;
        var use = Use.Number;
        if (!isImmediate)
            await FadeOut();
        if (!IsDead && Use.Number == use)
            ObjectPool.Keep(Owner);
    }

    public override void OnReused()
    {
        base.OnReused();
        _isShown = false;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        DrawLine();
    }

    private void DrawLine()
    {
        if (_from is null || _to is null)
            return;
        var (from, to) = (_from.GetVisualPosition(), _to.GetVisualPosition());
        var (fromRim, toRim) = (MathF.Max(0, _from.GetVisualRadius()), MathF.Max(0, _to.GetVisualRadius()));
        var show = Vector2.DistanceSquared(from, to) > (fromRim + toRim) * (fromRim + toRim);
        if (show)
        {
            var way = Geometry.Direction(to - from);
            _points[0] = new Vector3(from + way * fromRim, 0);
            _points[1] = new Vector3(to - way * toRim, 0);
            _line.SetPoints(_points);
        }
        if (show == _isShown)
            return;
        _isShown = show;
        if (show)
            FadeIn();
        else
        {
            _fade.Kill();
            _line.ChangeAlpha(0);
        }
    }
}
