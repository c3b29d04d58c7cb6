using System.Numerics;
using DataCenter;
using R3;

namespace Verdanth;

// The effects that everybody sees on a city's picture: its wall burns, it is under protection, or it is in a war frenzy. They are hidden
// while the camera is so near that it shows a city's streets, or so far away that the map shows icons.
public sealed partial class City
{
    [Required]
    private CityFire _fire;

    // The farm fields and lanes around the city, with hedges, orchards and the like, as they are drawn on the map. When the camera is in
    // the city, others are drawn.
    [Required]
    private DecoGroupContainer _demesne;

    // The effects that are shown for the city's buffs. The key is the address of the effect's template.
    private readonly Dictionary<string, SceneObject> _buffEffectDic = [];

    private ESocialBuildingState _currWallEffectType;

    // True while the city's picture is more than half opaque. When the camera is near, the picture of the player's own city fades out, and
    // the city is drawn building by building, with a fire of its own.
    private bool _isPicture = true;

    private static bool IsOnMap => LODViewResource.IsFieldView(CameraManager.Instance.CurrentLod);

    private bool ShowsEffects => IsOnMap && _isPicture;

    // Whether the city's picture is loaded, or not needed. Its flag, ground and farm fields are hidden until then.
    private bool _isDrawn;

    // Whether the city's picture has been loaded at least once. From then on its lanes and farm fields stay visible, even while the picture
    // is unloaded: they reach farther than the picture, and so the camera may still see them.
    private bool _hasBeenDrawn;

    protected override void OnFrame()
    {
        var isDrawn = !_representTemple.Owner.Active || _representTemple.Sprite is null or { IsThere: true };
        if (isDrawn != _isDrawn || isDrawn && !_hasBeenDrawn)
        {
            _isDrawn = isDrawn;
            _hasBeenDrawn |= isDrawn;
            _flag.Owner.Active = isDrawn;
            ShowGround();
            ShowEffects();
        }
        var isPicture = PictureAlpha > 0.5f;
        if (isPicture == _isPicture)
            return;
        _isPicture = isPicture;
        ShowEffects();
    }

    private void WatchWall(FieldObjectCity city)
    {
        _currWallEffectType = city.CitySocialBuildingState;
        _fire.PutOut();
        city.OnSocialBuildingStateChanged.Listen(Use, _ => CheckFireEffectOnWall(city.CitySocialBuildingState));
        // The server sends `WallStatusData` for the player's own city more often than the city itself. The first value is skipped, since
        // the server may not have sent any status yet.
        if (this.IsMine())
            GovernorManager.Instance.WallStatusData.CurrentState.Skip(1).Subscribe(Use, CheckFireEffectOnWall);
    }

    private void CheckFireEffectOnWall(ESocialBuildingState state)
    {
        _currWallEffectType = state;
        ScaleWallEffect(CameraManager.Instance.DistanceFromViewPoint);
        ShowWallEffect();
    }

    private void ShowWallEffect(bool burnsDown = false)
    {
        if (CityObjectData is not { } city)
            return;
        var stage = _currWallEffectType switch
        {
            ESocialBuildingState.Normal => FireStage.Out,
            ESocialBuildingState.Burning => FireStage.All,
            _ => FireStage.Smoking,
        };
        if (stage < _siegeFire)
            stage = _siegeFire;
        ShowIconFire(!IsDeinitializing && stage >= FireStage.Roofs);
        if (ShowsEffects)
            _fire.Show(stage, GetPictureAddress(city.CivilType, city.Age, "ruins"), burnsDown);
        else
            _fire.PutOut();
    }

    private void ScaleWallEffect(float distance) => _fire.SetFlameSize(VillageResource.Instance.GetWallFireEffectScale(distance));

    /// <summary>The area that is covered by the crossed swords over a city in a war frenzy; null while no swords are shown.</summary>
    public Area? WarSign => _buffEffectDic.GetValueOrDefault("CityWarFrenzy")?.Find<WorldSprite>()?.Bounds;

    private void ShowEffects()
    {
        _demesne.Owner.Active = ShowsEffects && _hasBeenDrawn && !IsDeinitializing && HasLand(GetWorldPosition());
        ScaleWallEffect(CameraManager.Instance.DistanceFromViewPoint);
        CheckFireEffectOnWall(_currWallEffectType);
        // During the tutorial, no effects of buffs are added here, such as the shield over a protected city: they would only distract the
        // player.
        if (!ShowsEffects || !ForcedTutorialManager.IsLeading)
            UpdateObjectBuffEffect();
        UpdateSiege();
    }

    // Shows the effects of the city's present buffs, and removes all others. A city that leaves the map has none.
    private void UpdateObjectBuffEffect()
    {
        List<string> wanted =
            ShowsEffects && !IsDeinitializing && CityObjectData is { } city ? [.. BuffManager.GetObjectEffectList(city.BuffEffects)] : [];
        foreach (var (address, shown) in _buffEffectDic)
        {
            if (wanted.Contains(address))
                continue;
            ObjectPool.Keep(shown);
            _buffEffectDic.Remove(address);
        }
        foreach (var address in wanted)
            if (!_buffEffectDic.ContainsKey(address) && ObjectPool.Take(address, Model) is { } shown)
                _buffEffectDic[address] = shown;
    }
}
