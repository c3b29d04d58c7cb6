using System.Numerics;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>A marker on the plan of the world, for any kind of place. It keeps its size on the screen.</summary>
public sealed class FilterMapFieldObjectBase : Component, IFloatable
{
    // Of the camera's distance: the player's own city, whose icon is larger, has this much room to itself among cities, and covers so much of
    // all else.
    private const float OwnCitysRoom = 0.0085f;
    private const float OwnCitysSize = 0.0072f;

    // The size of a city's light, as that of a look, and the camera's distance from which on there are fewer of them: a few tell that there are many.
    private const float LightSize = 0.36f;
    private const float AllLights = 16_000;

    // Of the camera's distance: half the width of a stranger's city, and on how much of the way to where a mountain covers it, it shrinks.
    private const float StrangersBreadth = 0.002f;
    private const float Yielding = 0.15f;

    // Units from a river within which a stranger's city would stand in it from afar, where rivers are drawn broader.
    private const float NearRiver = 60;

    // Of its icon's size, what no name is to lie on: the corners are empty, and a rim may be touched.
    private const float Core = 0.75f;

    // Of its icon's height, the room that a tag takes below it.
    private const float TagHeight = 0.7f;

    [Required]
    private WorldSprite _icon = null!;

    /// <summary>What is seen of a city by night, from so far out that it has no icon.</summary>
    [Required]
    private Sprite _light = null!;

    /// <summary>Tags hang here, below the icon.</summary>
    [Required]
    private SceneObject _tagPoint = null!;

    /// <summary>
    /// By the name of a sub-type, or else of a kind; "Member" is a city of the player's alliance, "Stranger" one outside it, "HeldCrack" a crack
    /// that has land.
    /// </summary>
    private Map<string, Look> _looks = [];
    private Map<ERelationship, Color> _sideColours = [];
    private Map<EMemorialState, Color> _memorialColours = [];
    private Color _leaderColour = Color.White;

    /// <summary>The scale of a look of size 1, by the camera's distance.</summary>
    private Curve _scaleByDistance = Curve.Lines((0, 1));
    private Look? _look;
    private float _scale,
        _room = 1;
    private bool _isStranger;

    // The camera's distance from which on a mountain stands in its place.
    private float _coveredFrom;

    // Of the river beside it.
    private Waters.Bank? _bank;

    /// <summary>Null while the marker waits for its next use.</summary>
    public FilterViewCommon? FilterViewData { get; private set; }

    /// <summary>Where several would lie on one another, those of the greater weight stay.</summary>
    public int Weight { get; private set; }

    /// <summary>Lesser places do, those that everybody looks for do not.</summary>
    public bool GivesWay => FilterViewData?.GetObjectType() == EFieldObjectType.City;

    /// <summary>A mere dot or light, one of thousands.</summary>
    public bool IsFaint => _isStranger || _icon.Glows;

    /// <summary>How much of its size is left among its neighbours, from 0 to 1.</summary>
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

    /// <summary>What it would cover of the map with all the room it wants, with its tag; empty while it is not shown.</summary>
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

    /// <summary>The plate below the icon, while there is one.</summary>
    public NamePlate? Tag { get; set; }

    /// <summary>Where its icon is on the screen, if no name is to lie on that.</summary>
    public Area? FindCover(Lens lens)
    {
        if (GivesWay || FilterViewData is null)
            return null;
        var icon = IconGround;
        return lens.ToScreen(Area.Around(icon.Centre, icon.Size * Core));
    }

    /// <summary>A finger at this point of the screen and of the map means it.</summary>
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
        _coveredFrom = _isStranger ? Ridges.FindCover(place.GetWorldPosition(), StrangersBreadth) : float.MaxValue;
        _bank = _isStranger ? Waters.FindBank(place.GetWorldPosition(), NearRiver) : null;
        ApplyScale(CameraManager.Instance.DistanceFromViewPoint);
        OnFilterViewDataUpdated.Raise();
    }

    /// <summary>Before it goes back to its pool.</summary>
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
        var isLight = size == 0 && GivesWay && Noise.At(FilterViewData?.GetWorldPosition() ?? default, 5) < AllLights / distance;
        (_icon.Sprite, _icon.Glows) = isLight ? (_light, true) : (_look?.Sprite, false);
        if (isLight)
            size = LightSize;
        if (IsCoveredByOwnCity(distance))
            size = 0;
        size *= Math.Clamp((_coveredFrom / distance - 1) / Yielding, 0, 1);
        _scale = _scaleByDistance.At(distance) * size;
        Owner.LocalScale = new Vector3(new Vector2(_scale * _room), 1);
        if (_bank is { } bank && FilterViewData is { } city)
            Owner.Position = new Vector3(bank.Clear(city.GetWorldPosition(), distance * StrangersBreadth, distance), 0);
    }

    // The own city's marker is one of them: the map's icon stands for it.
    private bool IsCoveredByOwnCity(float distance)
    {
        if (FilterViewData is not { } place || MyCharacterContextManager.Instance is not { MyCityData: not null } me)
            return false;
        var room = place.GetObjectType() == EFieldObjectType.City ? OwnCitysRoom : OwnCitysSize;
        return Vector2.Distance(place.GetWorldPosition(), me.CityPosition) < distance * room;
    }

    private static string KindOf(FilterViewCommon place) =>
        place.FilterViewData switch
        {
            AllianceCityFilterViewData => "Member",
            { type: EFieldObjectType.City } when place.GetRelationship() == ERelationship.Opponent => "Stranger",
            { type: EFieldObjectType.Crack } when place.AllianceId != 0 => "HeldCrack",
            _ => place.GetObjectType().ToString(),
        };

    private Color GetColour(FilterViewCommon place)
    {
        // Nobody's, like what holds no alliance.
        var nobody = _sideColours.Get(ERelationship.None);
        return place.FilterViewData switch
        {
            AllianceCityFilterViewData { IsLeader: true } when !place.IsMine() => _leaderColour,
            AllianceBuildingFilterViewData { symbol: { } symbol } => AllianceUtil.GetSymbolMainColor(symbol.mainColorTId),
            MemorialFilterViewData memorial => _memorialColours.Get(memorial.state, nobody),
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

    /// <summary>How one kind of place is marked.</summary>
    [Inline]
    public sealed class Look
    {
        [Required]
        public Sprite Sprite = null!;

        /// <summary>By the camera's distance: lesser places grow smaller from afar.</summary>
        public Curve Size = Curve.Lines((0, 1));

        /// <summary>The higher one covers the lower one.</summary>
        public int Order;
    }
}
