using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

// What everybody sees happen to a city: its wall burns, it is under protection, it is out for war. Neither from within the city nor on the map far out.
public sealed partial class City
{
    [Required]
    private CityFire _fire = null!;

    /// <summary>Fields, lanes and woods around the city's picture. Within the city it has its own.</summary>
    [Required]
    private DecoGroupContainer _demesne = null!;

    // By the address of each effect's template.
    private readonly Dictionary<string, SceneObject> _buffEffectDic = [];

    private ESocialBuildingState _currWallEffectType;

    // Until its picture is shown, the player's own city burns by itself.
    private bool _isPicture = true;

    private static bool IsOnMap => LODViewResource.IsFieldView(CameraManager.Instance.CurrentLod);

    private bool ShowsEffects => IsOnMap && _isPicture;

    // Its flag, its ground and its fields wait for the picture, unless the whole city is shown in its place.
    private bool _isDrawn;

    // Out of view the picture leaves, where its lanes and fields may still be seen.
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
        // The player hears more often of the own wall; before it has been asked for, it has no state.
        if (this.IsMine())
            GovernorManager.Instance.WallStatusData.CurrentState.Skip(1).Subscribe(Use, CheckFireEffectOnWall);
    }

    private void CheckFireEffectOnWall(ESocialBuildingState state)
    {
        _currWallEffectType = state;
        ScaleWallEffect(CameraManager.Instance.DistanceFromViewPoint);
        ShowWallEffect();
    }

    private void ShowWallEffect(bool dies = false)
    {
        if (CityObjectData is not { } city)
            return;
        var stage = _currWallEffectType switch
        {
            ESocialBuildingState.Normal => FireStage.Out,
            ESocialBuildingState.Burning => FireStage.All,
            _ => FireStage.Smoking,
        };
        if (stage < _stormed)
            stage = _stormed;
        ShowIconFire(!IsDeinitializing && stage >= FireStage.Roofs);
        // The player's own city draws itself, over the pictures of others.
        if (ShowsEffects)
            _fire.Show(stage, GetPictureAddress(city.CivilType, city.Age, "ruins"), this.IsMine() ? 1 : 0, dies);
        else
            _fire.PutOut();
    }

    private void ScaleWallEffect(float distance) => _fire.SetFlameSize(VillageResource.Instance.GetWallFireEffectScale(distance));

    /// <summary>On the ground, what the swords over a city cover that is out for war; null without them.</summary>
    public Area? WarSign => _buffEffectDic.GetValueOrDefault("CityWarFrenzy")?.Find<WorldSprite>()?.Bounds;

    private void ShowEffects()
    {
        _demesne.Owner.Active = ShowsEffects && _hasBeenDrawn && !IsDeinitializing && HasLand(GetWorldPosition());
        ScaleWallEffect(CameraManager.Instance.DistanceFromViewPoint);
        CheckFireEffectOnWall(_currWallEffectType);
        // Shields and titles would only distract a newcomer who is being led.
        if (!ShowsEffects || !ForcedTutorialManager.IsLeading)
            UpdateObjectBuffEffect();
        UpdateSiege();
    }

    // Takes away what is over, also when the city leaves.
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
