using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// Draws one of the map's buildings that alliances fight for: a crack in the ground, a pass or the sanctuary. The building has the colour
/// of the alliance that holds it, and the particle effect of its state.
/// </summary>
public sealed class OccupiedBuilding : PlaceView
{
    // The victory banner is only shown if the conquered building is at most this many map units from the point at which the camera looks.
    private float OccupationEffectRadius = 60;

    // Seconds for which the victory banner is shown.
    private float OccupationEffectUIDuration = 4;

    // The rocks beside a pass. `_across` is for a ridge that runs from left to right on the screen, `_upwards` for one that runs from
    // bottom to top.
    [Required]
    private SceneObject _across,
        _upwards;

    // Distance from the middle of a pass to the outer end of its rocks, in map units.
    private const float RockLength = 100;

    // No trees grow in a circle behind the rocks, since they would be drawn over the rocks' summits. The circle's radius and its distance
    // from the pass are in map units, for rocks at scale 1.
    private const float TreelessRadius = 8;
    private const float TreelessOffset = 2;

    // Where the steps on the right of the sanctuary's front end at the top, and the open ground before them. Both are measured from the
    // sanctuary's middle, in half its width and half its depth. The steps on the left are opposite.
    private static readonly Vector2 SanctuarySteps = new(0.32f, -0.15f);
    private static readonly Vector2 BeforeSanctuary = new(0.6f, -0.55f);

    // Troops behind the sanctuary don't use its steps, since they would walk across the sanctuary. A troop is behind it if it is farther up
    // the map than this for each unit to the side.
    private const float BehindSlope = 0.5f;

    private readonly List<Rock> _rocks = [];
    private EffectManager.EffectItem? _effector;
    private string? _effectPath;

    public override float DecoRadius => _across.Active ? TreelessRadius * _across.LocalScale.X : base.DecoRadius;

    public override Vector2 DecoPlace =>
        _across.Active ? base.DecoPlace + new Vector2(0, TreelessOffset * _across.LocalScale.X) : base.DecoPlace;

    public override Gateway FindGate(Vector2 ahead)
    {
        if (GetObjectType() != EFieldObjectType.LokiSanctuary || ahead.Y > BehindSlope * MathF.Abs(ahead.X))
            return base.FindGate(ahead);
        var side = Reach * new Vector2(ahead.X < 0 ? -1 : 1, 1);
        return new Gateway(GetWorldPosition() + SanctuarySteps * side, GetWorldPosition() + BeforeSanctuary * side);
    }

    public FieldObjectOccupiedBuilding? OccupiedBuildingObjectData => FieldObjectData as FieldObjectOccupiedBuilding;

    /// <summary>Shows the victory banner when the player's alliance has just taken a building that the player looks at.</summary>
    public static void OccupationAllianceChange(EFieldObjectType type, int templateId, string allianceName)
    {
        if (!AllianceManager.Instance.IsJoined || AllianceManager.Instance.Info.Name != allianceName)
            return;
        foreach (var view in FieldObjectManager.Instance.GetFieldObjects<OccupiedBuilding>())
        {
            if (
                view.OccupiedBuildingObjectData is not { } building
                || building.FieldObjectType != type
                || building.TemplateId != templateId
            )
                continue;
            if (!view.CheckOccupationEffectArea())
                continue;
            UISceneManager.Instance.StartSuccessOccupiedBuildingEffect(view.OccupationEffectUIDuration, building.Row?.Name ?? "");
            return;
        }
    }

    public bool CheckOccupationEffectArea() =>
        LODViewResource.IsFieldView(CameraManager.Instance.CurrentLod)
        && Vector2.Distance(CameraManager.Instance.ViewPointOnField, GetWorldPosition()) <= OccupationEffectRadius;

    public override void Initialize(FieldObjectCommon data, FieldObjectCommon.EObjectSpawnReason reason)
    {
        base.Initialize(data, reason);
        _effectPath = null;
        ShowRocks(data);
        OccupiedBuildingObjectData?.OnUpdatedOccupiedBuilding.Listen(
            Use,
            _ =>
            {
                ShowLook();
                UpdateEffect();
            }
        );
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (_rocks.Count == 0 || !CameraManager.Instance.ViewBox2D.Grown(RockLength).Contains(GetWorldPosition()))
            return;
        var isNear = LODViewResource.IsFieldView(CameraManager.Instance.CurrentLod);
        foreach (var (view, fromAfar, fromNear) in _rocks)
        {
            if (isNear)
                Assets.Expect(fromNear);
            view.Sprite = fromNear is { IsThere: true } ? fromNear : fromAfar;
        }
    }

    private void ShowRocks(FieldObjectCommon data)
    {
        _rocks.Clear();
        var ridge = data.FieldObjectType == EFieldObjectType.Pass ? Ridge.FindAt(data.GetWorldPosition()) : null;
        _upwards.Active = FieldObjectPictures.IsSidePass(data);
        _across.Active = ridge is not null && !_upwards.Active;
        if (ridge is null || View.Sprite is not { } gate)
            return;
        var size = View.Size.X * WorldSprite.PointsToUnit / gate.Size.X;
        var rocks = _upwards.Active ? _upwards : _across;
        rocks.LocalScale = new Vector3(size, size, 1);
        // The name of a rock's drawing consists of the name of the ridge's mountains and the name of the rock's object without its first
        // four characters.
        foreach (var rock in rocks.FindAllBelow<WorldSprite>())
        {
            rock.Sprite = FieldSprites.Get($"{ridge.Mountains}-{rock.Owner.Name[4..]}");
            _rocks.Add(new(rock, rock.Sprite, FieldSprites.Get($"peaks/{rock.Sprite?.Name}")));
        }
    }

    /// <summary>One sprite of the rocks beside a pass, with its drawing for a far camera and its finer drawing for a near camera.</summary>
    private readonly record struct Rock(WorldSprite View, Sprite? FromAfar, Sprite? FromNear);

    protected override void OnVisualStateChanged(EVisualState state)
    {
        base.OnVisualStateChanged(state);
        UpdateEffect();
    }

    private void UpdateEffect()
    {
        string? path = null;
        if (GetVisualState() == EVisualState.ZoomInOut && OccupiedBuildingObjectData is { } building)
            path = DataContext
                .Tables.FieldObjectOccupiedBuildingEffect.GetDataNode(
                    (building.FieldObjectType, building.TemplateId, building.BuildingState)
                )
                ?.TemplatePath;
        if (path == _effectPath)
            return;
        _effectPath = path;
        _effector?.Stop();
        _effector = path is null ? null : PlayLasting(path);
    }
}
