/*
 * Draws the face, frame, soldier count, health and rage of one map object at a time. `SetData`
 * ties the portrait to that object's relationship and rage signals, and either signal redraws
 * everything through `UpdateProperty`. Both subscriptions live in `_bound`, so clearing it cuts
 * the tie.
 */
using DataCenter;

namespace Verdanth;

/// <summary>Shows who defends a place, how many soldiers are left, and the commander's rage.</summary>
public sealed class UIFieldObjectBattlePortrait : UIBase
{
    private readonly Lifetime _bound = new();
    private readonly AssetSlot<Sprite> _ownerFace = new();

    [Required]
    private Picture _imgPortrait,
        _imgFrame,
        _imgHpGauge,
        _imgRageGauge;

    [Required]
    private Label _txtmHpGauge;

    [Required]
    private SceneObject _goRageGauge,
        _goOverSoliderAmount;

    /// <summary>Shows an object and follows its changes. Null stops that.</summary>
    public void SetData(FieldObjectBase? view)
    {
        // Comes before the null check, so that null also unbinds, and the previous object can't
        // redraw this portrait.
        _bound.Clear();
        if (view?.FieldObjectData is not { } data)
            return;
        data.OnRelationShipChanged.Listen(_bound, _ => UpdateProperty(data));
        data.OnRagePointChanged.Subscribe(_bound, _ => UpdateProperty(data));
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        // Clears but does not dispose, so `_bound` can take new subscriptions until the portrait
        // is destroyed.
        _bound.Clear();
    }

    protected override void OnDestroyed()
    {
        _bound.Dispose();
        base.OnDestroyed();
    }

    private void UpdateProperty(FieldObjectCommon data)
    {
        _imgPortrait.Sprite = data.HasCommander ? TroopFaces.OfCommander(data.PrimaryCommanderId) : FindOwnerFace(data);
        _imgFrame.Sprite = UIFloatingResource.Instance.GetTroopPortraitFrameSprite(RelationshipHelper.GetShownRelationship(data));
        // With neither a commander nor a picture of a city's owner, the sprite is null and the
        // frame is hidden too.
        _imgFrame.Owner.Active = _imgPortrait.Sprite is not null;
        _imgHpGauge.ShowHealth(data.GetHpRatio());
        _txtmHpGauge.Text = $"{data.CurSoldierAmount.ToThousandSeperated()} / {data.MaxSoldierAmount.ToThousandSeperated()}";
        // Shows only above the maximum: at 1,200 of 1,000 soldiers, but not at 1,000 of 1,000.
        _goOverSoliderAmount.Active = data.CurSoldierAmount > data.MaxSoldierAmount;
        _goRageGauge.Active = data is { HasCommander: true, IsInBattle: true };
        _imgRageGauge.Amount = Math.Clamp(data.GetRagePointRatio(), 0, 1);
    }

    // Returns the face of a city's owner, or null for any other place.
    private Sprite? FindOwnerFace(FieldObjectCommon data) =>
        data is FieldObjectCity city && DataContext.Tables.ProfileImage.GetDataNode(city.CharacterImage)?.ImagePath is { } path
            ? _ownerFace.Get(path, Life)
            : null;
}
