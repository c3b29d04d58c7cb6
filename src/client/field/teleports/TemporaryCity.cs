using System.Numerics;

namespace Verdanth;

/// <summary>
/// The preview of the player's city, which the player drags to the position for a teleport. Its ring is green where the city may go, and
/// red elsewhere.
/// </summary>
public sealed class TemporaryCity : Component, IInputProcessable, IInputReceiver
{
    /// <summary>The sorting order of previews, which are drawn above everything that stands on the map.</summary>
    public const int FloatingOrder = 40;

    // The position is also checked while the preview rests, since other objects and territories may appear there.
    private const int FramesBetweenChecks = 15;

    [Required]
    private WorldSprite _picture;

    [Required]
    private WorldRing _ring,
        _filling;

    [Required]
    private AreaRectangle _collider;

    private ETeleportType _teleportType;

    // The vector from the finger to the preview's middle; null while the preview isn't held.
    private Vector2? _gripOffset;

    public ETeleportFailReason FailReason { get; private set; }
    public Signal OnBeginMoveEvent { get; } = new();
    public Signal OnEndMoveEvent { get; } = new();

    /// <summary>Raised each time the preview's position has been checked.</summary>
    public Signal OnChecked { get; } = new();

    public void Initialize(ETeleportType type, Vector2 position)
    {
        var radius = TeleportRules.CityRadius;
        if (MyCharacterContextManager.Instance.MyCityData is { } city)
            _picture.Sprite = City.GetPicture(city);
        _picture.Banner = BuildingResource.Instance.GetBuildingRelationshipColor(ERelationship.Me);
        _picture.SortingOrder = FloatingOrder;
        _ring.Radius = _filling.Radius = radius;
        FitPicture();
        _collider.ContactLayers = 0;
        _gripOffset = null;
        Owner.Position = new Vector3(position, 0);
        SetTeleportCondition(type);
    }

    public void SetTeleportCondition(ETeleportType type)
    {
        _teleportType = type;
        CheckTeleportAvailable();
    }

    public bool CanExecuteTeleport() => TeleportRules.CanStartTeleport(_teleportType);

    public void CheckTeleportAvailable()
    {
        var place = GetWorldPosition();
        var ground = TeleportRules.CheckGround(_teleportType, place);
        var me = MyCharacterContextManager.Instance;
        var collides = FieldObjectCollision.MarkTouched(place, TeleportRules.CityRadius, me.MyCityData);
        FailReason =
            collides || !DataCenter.CityMoves.IsElsewhere(me.CityPosition, place) ? ETeleportFailReason.FailedFieldObjectCollision : ground;
        var look = TerritoryResource.Instance;
        var color = FailReason == ETeleportFailReason.None ? look.AvailableAreaColor : look.UnavailableAreaColor;
        _ring.Color = color.WithAlpha(1);
        _filling.Color = color.WithAlpha(_filling.Color.A);
        OnChecked.Raise();
    }

    // Draws the city as large as it will be at this position, and lets the finger grip all of it. Like all cities, it is drawn larger when
    // the camera is far away, and is about half as high as it is wide.
    private void FitPicture()
    {
        var width = MyCharacterContextManager.Instance.MyCityData is { } city ? City.WidthOf(city) : 0;
        width *= FieldObjectResource.Instance.SizeByDistance.At(CameraManager.Instance.DistanceFromViewPoint);
        _picture.Owner.LocalScale = new Vector3(new Vector2(width / City.PictureWidth), 1);
        _collider.Size = Vector2.Max(new Vector2(width, width / 2), new Vector2(_ring.Radius * 2));
    }

    protected override void OnFrame()
    {
        if (GameStarter.GameWillExit)
            return;
        FitPicture();
        if (GameClock.Frame % FramesBetweenChecks == 0)
            CheckTeleportAvailable();
    }

    public long GetIdentification() => long.MaxValue;

    public Vector2 GetWorldPosition() => MathUtil.SwizzleXY(Owner.Position);

    public float GetVisualRadius() => _collider.Size.X / 2;

    public float GetPickPriority(Vector2 fieldPoint) => -1;

    public IInputProcessable CreateProxy() => this;

    public bool IsGrabbableAtBeginTouch() => true;

    public bool IsMovableAtGrabbed() => true;

    public bool IsIgnoreSelectRotation() => true;

    public void OnGrab()
    {
        var finger = CameraManager.Instance.ScreenToFieldPoint(NewInputManager.Instance.CurrPrimaryTouch.CurrentPosition);
        _gripOffset = GetWorldPosition() - MathUtil.SwizzleXY(finger);
        OnBeginMoveEvent.Raise();
    }

    public void OnMove(Vector2 worldPosition, Vector2 deltaScreen)
    {
        CameraManager.Instance.TryMoveByReachEdgeOfScreen(NewInputManager.Instance.CurrPrimaryTouch.CurrentPosition);
        var place = worldPosition + (_gripOffset ?? default);
        if (!WorldUtil.IsInWorld(place) || place == GetWorldPosition())
            return;
        Owner.Position = new Vector3(place, 0);
        CheckTeleportAvailable();
    }

    public void OnCalledTo(Vector2 worldPosition)
    {
        if (!WorldUtil.IsInWorld(worldPosition))
            return;
        Owner.Position = new Vector3(worldPosition, 0);
        CheckTeleportAvailable();
        OnEndMoveEvent.Raise();
    }

    public void OnReleaseGrab()
    {
        _gripOffset = null;
        OnEndMoveEvent.Raise();
    }
}
