using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// A city on the map. The player's own is drawn by its village; the others are pictures.
public sealed class City : FieldObjectStayable
{
    /// The pictures of cities take 3 cells, and leave a little free on each side.
    internal const float PictureWidth = 2.9f;

    [Required] private WorldSprite _representTemple = null!;

    /// Fire on the wall, or the smoke that is left of it.
    [Required] private FlipBook _wallEffect = null!;

    public FieldObjectCity? CityObjectData => FieldObjectData as FieldObjectCity;

    /// What the server told of another player's city when the camera first came near.
    public LatestVillageData? VillageData { get; set; }

    /// Where a troop that leaves for a target is first seen.
    public Vector2 GetEstimatedTroopSpawnPoint(Vector2 target) => GetWorldPosition() + Geometry.Direction(target - GetWorldPosition()) * GetRadius();

    private float Width => CityObjectData is { } city ? LogicalGridPositionData.Instance?.GetLogicalGridPositionValue(city.Age)?.SizeX ?? 0 : 0;

    // A city's ground is half as deep as it is wide.
    public override float TagOffset => Width / 4;
    public override float CollisionRadius => MathF.Max(base.CollisionRadius, Width / 2);
    public override float GetRadius() => MathF.Max(base.GetRadius(), Width / 2);

    public override void Initialize(FieldObjectCommon data, FieldObjectCommon.EObjectSpawnReason reason)
    {
        base.Initialize(data, reason);
        VillageData = null;
        ShowRepresentBuilding(!this.IsMine());
        CheckFireEffectOnWall();
        CityObjectData?.OnSocialBuildingStateChanged.Listen(Use, _ => CheckFireEffectOnWall());
        if (CityObjectData is not { } city || this.IsMine()) return;
        city.OnCivilizationChanged.Listen(Use, _ => Refresh());
        city.OnAgeChanged.Listen(Use, _ => Refresh());
        Refresh();
    }

    /// Hides the picture while the whole city is shown.
    public void ShowRepresentBuilding(bool isShown) => _representTemple.Owner.Active = isShown;

    protected override void OnVisualStateChanged(EVisualState state)
    {
        base.OnVisualStateChanged(state);
        if (this.IsMine()) VillageManager.Instance.SetActiveVillages(myCity: true, state == EVisualState.ZoomInOut);
    }

    private void CheckFireEffectOnWall()
    {
        var state = CityObjectData?.CitySocialBuildingState ?? ESocialBuildingState.Normal;
        _wallEffect.Owner.Active = state != ESocialBuildingState.Normal;
        if (state != ESocialBuildingState.Normal) _wallEffect.Show(FieldSprites.GetBook(state == ESocialBuildingState.Burning ? "city/fire" : "city/smoke"));
    }

    private void Refresh()
    {
        if (CityObjectData is not { } city) return;
        var civilization = city.CivilType == ECivilizationType.Common ? ECivilizationType.Common + 1 : city.CivilType;
        _representTemple.Sprite = FieldSprites.Get($"cities/{civilization}-{(int)city.Age + 1}") ?? FieldSprites.Get($"cities/{civilization}-1");
        Model.LocalScale = new Vector3(Width / PictureWidth, Width / PictureWidth, 1);
    }
}
