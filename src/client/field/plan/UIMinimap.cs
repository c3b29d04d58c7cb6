using System.Numerics;

namespace Verdanth;

/// <summary>
/// The minimap: the whole world with the player's city, those of the alliance, and an outline of the camera's view. A click or a drag moves
/// the camera there.
/// </summary>
public sealed class UIMinimap : Component, ITakesPress, ITakesDrag
{
    [Required]
    private Picture _map;

    // The minimap is a trapezoid that is narrower at the top. This is the angle between its lower edge and its slanted sides, in degrees.
    private float _trapeZoidAngle = 84;

    // Map units beyond the map's edges that are shown, so that the whole coast is in the picture.
    private Vector2 _margin = new(2750, 1900);

    // The four lines that outline the camera's view. Each is a picture that is stretched to the line's length and turned about its left
    // end.
    [Required]
    private List<SceneObject> _cameraViewLine = [];

    [Required]
    private SceneObject _myCity;

    // Holds the icons of the alliance's cities.
    [Required]
    private SceneObject _members;

    [Required]
    private AssetRef<Template> _memberIcon;

    [Required]
    private AssetRef<Template> _leaderIcon;

    private MinimapShape _shape;
    private MinimapPicture? _picture;
    private bool _isPictureStale;
    private Area _outlined;

    void ITakesPress.OnDown(Finger finger) => Move(finger.Point);

    void ITakesPress.OnUp(Finger finger) { }

    void ITakesDrag.OnBeginDrag(Finger finger) { }

    void ITakesDrag.OnDrag(Finger finger) => Move(finger.Point);

    void ITakesDrag.OnEndDrag(Finger finger) { }

    /// <summary>Returns the point of the screen at which the minimap shows a position.</summary>
    public Vector2 ToScreen(Vector2 place) => _map.Rect.ToScreen(_map.Rect.Local.Min + ToMap(place));

    /// <summary>Prepares the minimap before it is shown: another thread begins to paint its land, which takes a moment.</summary>
    public void Expect()
    {
        if (_picture is not null)
            return;
        _shape = new MinimapShape(MathF.Tan(float.DegreesToRadians(_trapeZoidAngle)), _margin);
        _picture = new MinimapPicture(_shape).EndWith(Life);
        _picture.Expect();
    }

    protected override void OnCreated()
    {
        Expect();
        _map.Sprite = _picture!.Sprite;
    }

    protected override void OnActivated()
    {
        if (!FogManager.IsCreated || GameStarter.GameWillExit)
            return;
        _isPictureStale = true;
        _outlined = default;
        FogManager.Instance.OnCleared.Listen(Shown, _ => _isPictureStale = true);
        FogManager.Instance.OnReplaced.Listen(Shown, () => _isPictureStale = true);
        FilterViewTerrainManager.Instance.OnChanged.Listen(Shown, () => _isPictureStale = true);
        AllianceManager.Instance.OnVisionDataChanged.Listen(Shown, UpdateAllianceMemberCity);
        MyCharacterContextManager.Instance.OnMyCityPositionChanged.Listen(Shown, _ => UpdateMyCity());
        UpdateAllianceMemberCity();
        UpdateMyCity();
    }

    protected override void OnFrame()
    {
        if (!FogManager.IsCreated || GameStarter.GameWillExit)
            return;
        if (_isPictureStale)
            _picture!.Paint();
        _isPictureStale = false;
        if (CameraManager.Instance.ViewBox2D != _outlined)
            UpdateCameraView();
    }

    private void Move(Vector2 screenPoint)
    {
        var area = _map.Rect.Local;
        var point = MinimapShape.GetCheckedLimitPos((_map.Rect.FromScreen(screenPoint) - area.Min) / area.Size * WorldUtil.WorldSize);
        CameraManager.Instance.SetViewPointOnField(MinimapShape.GetCheckedLimitPos(_shape.MinimapToWorldPos(point)), teleport: true);
    }

    private void UpdateMyCity()
    {
        var me = MyCharacterContextManager.Instance;
        _myCity.Active = me.MyCityData is not null;
        _myCity.MakeRect().Offset = ToMap(me.CityPosition);
    }

    private void UpdateAllianceMemberCity()
    {
        foreach (var icon in _members.Children.ToArray())
            ObjectPool.Keep(icon);
        foreach (var city in AllianceManager.Instance.MemberCities)
            if (ObjectPool.Take(city.IsLeader ? _leaderIcon : _memberIcon, _members) is { } icon)
                icon.MakeRect().Offset = ToMap(city.position);
    }

    private void UpdateCameraView()
    {
        var camera = CameraManager.Instance;
        _outlined = camera.ViewBox2D;
        ReadOnlySpan<Vector2> corners = [new(0, 0), new(1, 0), new(1, 1), new(0, 1)];
        for (var i = 0; i < corners.Length; i++)
        {
            var from = ToMap(MathUtil.SwizzleXY(camera.ScreenToFieldPoint(corners[i] * Screen.Size)));
            var to = ToMap(MathUtil.SwizzleXY(camera.ScreenToFieldPoint(corners[(i + 1) % corners.Length] * Screen.Size)));
            var line = _cameraViewLine[i].MakeRect();
            line.Offset = from;
            line.Extra = line.Extra with { X = Vector2.Distance(from, to) };
            line.Owner.LocalAngles = new Vector3(0, 0, float.RadiansToDegrees(MathF.Atan2(to.Y - from.Y, to.X - from.X)));
        }
    }

    // Returns where a position in the world lies on the minimap, in canvas units from the minimap's lower left corner.
    private Vector2 ToMap(Vector2 place) => _shape.WorldToMinimapPos(place) / WorldUtil.WorldSize * _map.Rect.Size;
}
