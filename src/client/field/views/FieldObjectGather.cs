using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>A place where troops gather resources.</summary>
public sealed class FieldObjectGather : FieldObjectStayable
{
    // Levels that look alike.
    private const int LevelsToLook = 2;

    private const int FacingTheView = 3;
    private const double StrikeSeconds = 0.18;

    [Required]
    private WorldSprite _view = null!;

    /// <summary>Those who work there, behind their banner.</summary>
    [Required]
    private SceneObject _gatherers = null!;

    public override void Initialize(FieldObjectCommon data, FieldObjectCommon.EObjectSpawnReason reason)
    {
        base.Initialize(data, reason);
        if (data is not FieldObjectGatherable place || place.DataNode?.RefNodeBy_AssetId() is not { } asset)
            return;
        var theme = TerrainManager.Instance.GetThemeTypeToPosition(place.Position);
        var look = asset.GetObjectResourceNode(theme)?.ObjectResourcePath ?? asset.UiAsset ?? "";
        // The last number of the drawing's name tells how much lies there.
        var family = look[..(look.LastIndexOf('-') + 1)];
        _view.Sprite = FieldSprites.Get($"{family}{Math.Clamp(1 + (place.Level - 1) / LevelsToLook, 1, 3)}") ?? FieldSprites.Get(look);
        place.OnGathererChanged.Listen(Use, _ => ShowGatherers(place));
        ShowGatherers(place);
    }

    private void ShowGatherers(FieldObjectGatherable place)
    {
        _gatherers.Active = place.GatheringTroopObjectId != 0;
        if (!_gatherers.Active)
            return;
        foreach (var figure in _gatherers.FindAllBelow<Figure>())
            figure.Show(figure.Who == "banner" ? "idle" : "strike", FacingTheView, StrikeSeconds);
    }
}
