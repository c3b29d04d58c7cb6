using System.Numerics;
using DataCenter;
using Engine;
using R3;

namespace Verdanth;

/// <summary>What a building invites to: a word on a plate, or a picture in a balloon.</summary>
public sealed class UIBuildingPromoteBalloonFloating : UIBuildingBalloonFloating
{
    private readonly AssetSlot<Sprite> _icon = new();

    [Required]
    private UIORVEKButton _btnIcon = null!;

    // Over the time that is left of work on the building.
    private Vector2 _offsetOverProgress,
        _offsetAlone;
    private Label? _txtzText;
    private Picture? _imgIcon;

    /// <summary>What stands behind the word, and behind the picture.</summary>
    private SceneObject? _plate,
        _balloon;

    protected override void BindProperty(Lifetime until)
    {
        _btnIcon.OnClick.Listen(
            until,
            () =>
            {
                if (Floatable is { } building)
                    BuildingBalloonManager.Instance.GetPromotion(building)?.Touched(building);
            }
        );
        BuildingBalloonManager.Instance.OnPromotionChanged.Where(building => building == Floatable).Subscribe(until, _ => ShowChange());
    }

    // It takes its new height at once, and not only when the camera moves.
    private void ShowChange()
    {
        UpdateProperty();
        UpdateActive();
    }

    protected override void UpdateProperty()
    {
        if (Floatable is not { } building || BuildingBalloonManager.Instance.GetPromotion(building) is not { } promotion)
            return;
        var isWord = promotion.TextId is not null;
        var showsProgress = building.IsUnderConstruction || building.Work == EBuildingWork.Busy;
        SetOffsetFromTarget(showsProgress ? _offsetOverProgress : _offsetAlone);
        _btnIcon.Owner.Name = $"Promote_{building.BuildingType}";
        _plate.SetActiveSafe(isWord);
        _txtzText.SetTextSafe(promotion.TextId is null ? "" : StringTable.GetUIString(promotion.TextId));
        _balloon.SetActiveSafe(!isWord);
        if (promotion.IconPath is not null)
            _imgIcon.SetSpriteSafe(_icon.Get(promotion.IconPath, Use));
    }
}
