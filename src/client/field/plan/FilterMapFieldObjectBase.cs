using System.Numerics;
using DataCenter;
using R3;

namespace Verdanth;

/// <summary>
/// A marker for a building or camp on the map at the farthest zoom. `Look.Size` decides how large it is on the screen, not the size at
/// which the ground is drawn.
/// </summary>
public sealed class FilterMapFieldObjectBase : Component, IFloatable
{
    // Other cities near the player's city are hidden, to leave free space around its larger icon. The radius in map units is this number
    // times the camera's distance.
    private const float OwnCityClearance = 0.0085f;

    // Buildings and camps other than cities are hidden if the icon of the player's city covers them. The radius in map units is this number
    // times the camera's distance.
    private const float OwnCityCover = 0.0072f;

    // The `Look.Size` of a city that is shown as a light by night.
    private const float LightSize = 0.36f;

    // Up to this distance of the camera, every city without an icon has a light by night. From farther away, only some of them have one.
    private const float AllLightsUpTo = 16_000;

    // Half the width of the dot that marks a city outside the player's alliance. In map units it is this number times the camera's
    // distance.
    private const float StrangerHalfWidth = 0.002f;

    // From far away, mountains are drawn larger and can cover the dot of a city. The dot shrinks before that happens. The larger this
    // number, the earlier the dot begins to shrink.
    private const float ShrinkingPart = 0.15f;

    // From far away, rivers are drawn broader and would cover the dot of a city on the bank. If a city is within this many map units of a
    // river, its dot is moved aside.
    private const float RiverDistance = 60;

    // The fraction of an icon's width and height, around its middle, that no name may cover. Names may overlap the icon's edge.
    private const float CoveredPart = 0.75f;

    // How far the name tag below an icon reaches down from the icon's lower edge, as a fraction of the icon's height.
    private const float TagHeight = 0.7f;

    [Required]
    private WorldSprite _icon;

    // The light of a city by night, shown from so far out that the city has no icon.
    [Required]
    private Sprite _light;

    // The point below the icon to which tags are attached.
    [Required]
    private SceneObject _tagPoint;

    // The drawings of the markers, by the sub-type of the building or camp or, if there is none for that, by its type. For a memorial, the
    // key is the id of its row. "Member" is a city of the player's alliance, "Stranger" a city outside it, and "HeldCrack" a crack that an
    // alliance holds.
    private Map<string, Look> _looks = [];
    private Map<ERelationship, Color> _sideColours = [];
    private Color _leaderColour = Color.White;

    // The scale of markers whose `Look.Size` is 1, by the camera's distance.
    private Curve _scaleByDistance = Curve.Lines((0, 1));
    private Look? _look;
    private float _scale,
        _room = 1;
    private bool _isStranger;

    // The camera's distance from which on a mountain covers the marker. Mountains are drawn larger from farther away.
    private float _coveredFrom;

    // The bank of the river beside the marker; null if none is near.
    private Waters.Bank? _bank;

    /// <summary>The building or camp that the marker shows; null while the marker is not in use.</summary>
    public FilterViewCommon? FilterViewData { get; private set; }

    /// <summary>The marker's importance: where markers overlap, the more important ones stay.</summary>
    public int Weight { get; private set; }

    /// <summary>Whether the marker shrinks where it would overlap a more important one. Only cities do.</summary>
    public bool GivesWay => FilterViewData?.GetObjectType() == EFieldObjectType.City;

    /// <summary>Whether the marker is just a dot or a light, one of thousands.</summary>
    public bool IsFaint => _isStranger || _icon.Glows;

    /// <summary>
    /// The fraction of its full size (0 to 1) that the marker can have without overlapping more important markers. At 0 it is hidden.
    /// </summary>
    public float Room
    {
        get => _room;
        set
        {
            if (_room == value)
                return;
            _room = value;
            Owner.LocalScale = new Vector3(new Vector2(_scale * _room), 1);
        }
    }

    /// <summary>The ground that the marker would cover at full size, with its tag; empty while the marker is not shown.</summary>
    public Area Ground
    {
        get
        {
            var icon = IconGround;
            var tag = GivesWay ? 0 : icon.Height * TagHeight;
            return new Area(icon.X, icon.Y - tag, icon.Width, icon.Height + tag);
        }
    }

    private Area IconGround =>
        _icon.Sprite is { } sprite && _scale > 0
            ? Area.Around(MathUtil.SwizzleXY(Owner.Position), sprite.Drawn.Size * (_scale / WorldSprite.PointsToUnit))
            : default;

    /// <summary>The name plate below the icon; null while there is none.</summary>
    public NamePlate? Tag { get; set; }

    /// <summary>Returns the part of the screen that no name may cover, since the icon is there; null if names may cover the icon.</summary>
    public Area? FindCover(Lens lens)
    {
        if (GivesWay || FilterViewData is null)
            return null;
        var icon = IconGround;
        return lens.ToScreen(Area.Around(icon.Centre, icon.Size * CoveredPart));
    }

    /// <summary>Whether a finger touches the marker. The finger's position is given on the screen and on the map.</summary>
    public bool IsAt(Vector2 screenPoint, Vector2 place) =>
        !IsFaint && Room > 0 && (Ground.Contains(place) || Tag.OrNull()?.IsAt(screenPoint) == true);

    public Engine.Signal OnFilterViewDataUpdated { get; } = new();
    public ReactiveProperty<bool> OnActiveChanged { get; } = new(false);
    ReadOnlyReactiveProperty<bool> IFloatable.OnActiveChanged => OnActiveChanged;

    public SceneObject? GetTargetTransform() => IsDead ? null : _tagPoint;

    public void Initialize(FilterViewCommon place)
    {
        UpdateData(place);
        OnActiveChanged.Value = true;
        Announce(TriggersOf(place)?.Spawn);
    }

    public void UpdateData(FilterViewCommon place)
    {
        FilterViewData = place;
        var kind = KindOf(place);
        _look = _looks.Get(place.GetSubTypeString() ?? kind) ?? _looks.Get(kind);
        Owner.Position = new Vector3(place.GetWorldPosition(), 0);
        _icon.SortingOrder = _look?.Order ?? 0;
        _icon.Banner = GetColour(place);
        Weight = _icon.SortingOrder * 2 + (place.FilterViewData is AllianceCityFilterViewData { IsLeader: true } ? 1 : 0);
        _isStranger = kind == "Stranger";
        _coveredFrom = _isStranger ? Ridges.FindCover(place.GetWorldPosition(), StrangerHalfWidth) : float.MaxValue;
        _bank = _isStranger ? Waters.FindBank(place.GetWorldPosition(), RiverDistance) : null;
        ApplyScale(CameraManager.Instance.DistanceFromViewPoint);
        OnFilterViewDataUpdated.Raise();
    }

    /// <summary>Must be called before the marker is kept for later use.</summary>
    public void Deinitialize()
    {
        if (FilterViewData is { } place)
            Announce(TriggersOf(place)?.Despawn);
        OnActiveChanged.Value = false;
        FilterViewData = null;
        _room = 1;
    }

    public void ApplyScale(float distance)
    {
        var size = _look?.Size.At(distance) ?? 0;
        var isLight = size == 0 && GivesWay && Noise.At(FilterViewData?.GetWorldPosition() ?? default, 5) < AllLightsUpTo / distance;
        (_icon.Sprite, _icon.Glows) = isLight ? (_light, true) : (_look?.Sprite, false);
        if (isLight)
            size = LightSize;
        if (IsCoveredByOwnCity(distance))
            size = 0;
        size *= Math.Clamp((_coveredFrom / distance - 1) / ShrinkingPart, 0, 1);
        _scale = _scaleByDistance.At(distance) * size;
        Owner.LocalScale = new Vector3(new Vector2(_scale * _room), 1);
        if (_bank is { } bank && FilterViewData is { } city)
            Owner.Position = new Vector3(bank.Clear(city.GetWorldPosition(), distance * StrangerHalfWidth, distance), 0);
    }

    // Whether the icon of the player's city covers the marker. The marker of that city itself is hidden as well, since the icon already
    // shows the city.
    private bool IsCoveredByOwnCity(float distance)
    {
        if (FilterViewData is not { } place || MyCharacterContextManager.Instance is not { MyCityData: not null } me)
            return false;
        var room = place.GetObjectType() == EFieldObjectType.City ? OwnCityClearance : OwnCityCover;
        return Vector2.Distance(place.GetWorldPosition(), me.CityPosition) < distance * room;
    }

    private static string KindOf(FilterViewCommon place) =>
        place.FilterViewData switch
        {
            AllianceCityFilterViewData => "Member",
            { type: EFieldObjectType.City } when place.GetRelationship() == ERelationship.Opponent => "Stranger",
            { type: EFieldObjectType.Crack } when place.AllianceId != 0 => "HeldCrack",
            MemorialFilterViewData memorial => DataContext.Tables.FieldObjectMemorial.GetDataNodeByIndex(memorial.templateId)?.Id ?? "",
            _ => place.GetObjectType().ToString(),
        };

    private Color GetColour(FilterViewCommon place)
    {
        // The colour of buildings and camps that no alliance holds.
        var nobody = _sideColours.Get(ERelationship.None);
        return place.FilterViewData switch
        {
            AllianceCityFilterViewData { IsLeader: true } when !place.IsMine() => _leaderColour,
            MemorialFilterViewData memorial => FieldObjectResource.Instance.MemorialColors.Get(memorial.state, nobody),
            { type: EFieldObjectType.RaidBoss } => _sideColours.Get(ERelationship.Enemy),
            { type: not EFieldObjectType.City } when place.AllianceId == 0 => nobody,
            _ => _sideColours.Get(place.GetRelationship()),
        };
    }

    private void Announce(EFloatingEventTriggerType? trigger)
    {
        if (trigger is { } known && UIFloatingManager.IsCreated)
            UIFloatingManager.Instance.FloatingEventControl.ExecuteTrigger(known, this);
    }

    private static (EFloatingEventTriggerType Spawn, EFloatingEventTriggerType Despawn)? TriggersOf(FilterViewCommon place) =>
        place.GetObjectType() switch
        {
            EFieldObjectType.AllianceBuilding => (
                EFloatingEventTriggerType.FilterMapAllianceBuildingSpawn,
                EFloatingEventTriggerType.FilterMapAllianceBuildingDespawn
            ),
            EFieldObjectType.Crack => (EFloatingEventTriggerType.FilterMapCrackSpawn, EFloatingEventTriggerType.FilterMapCrackDespawn),
            EFieldObjectType.Pass => (EFloatingEventTriggerType.FilterMapPassSpawn, EFloatingEventTriggerType.FilterMapPassDespawn),
            EFieldObjectType.LokiSanctuary => (
                EFloatingEventTriggerType.FilterMapLokiSanctuarySpawn,
                EFloatingEventTriggerType.FilterMapLokiSanctuaryDespawn
            ),
            EFieldObjectType.Memorial => (
                EFloatingEventTriggerType.FilterMapMemorialSpawn,
                EFloatingEventTriggerType.FilterMapMemorialDespawn
            ),
            _ => null,
        };

    /// <summary>How the markers of one kind of building or camp are drawn.</summary>
    [Inline]
    public sealed class Look
    {
        [Required]
        public Sprite Sprite;

        /// <summary>
        /// The marker's size by the camera's distance. Markers of less important buildings and camps become smaller when the camera is far
        /// away.
        /// </summary>
        public Curve Size = Curve.Lines((0, 1));

        /// <summary>Where icons overlap, the one with the higher order is on top.</summary>
        public int Order;
    }
}
