using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>A place where troops gather resources.</summary>
public sealed class FieldObjectGather : FieldObjectStayable
{
    private const int FacingTheView = 3;
    private const double StrikeSeconds = 0.18;

    [Required]
    private WorldSprite _view = null!;

    /// <summary>Those who work there, behind their banner.</summary>
    [Required]
    private SceneObject _gatherers = null!;

    protected override WorldSprite MainSprite => _view;

    public override void Initialize(FieldObjectCommon data, FieldObjectCommon.EObjectSpawnReason reason)
    {
        base.Initialize(data, reason);
        if (data is not FieldObjectGatherable place)
            return;
        _view.Sprite = FieldSprites.Get(FieldObjectPictures.GetPath(place));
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
