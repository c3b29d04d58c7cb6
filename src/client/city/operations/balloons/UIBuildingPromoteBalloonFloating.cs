using System.Numerics;
using DataCenter;
using Engine;
using R3;

namespace Verdanth;

/// <summary>What a building invites to: a word, or a picture.</summary>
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
        BuildingBalloonManager.Instance.OnPromotionChanged.Where(building => building == Floatable).Subscribe(until, _ => UpdateProperty());
    }

    protected override void UpdateProperty()
    {
        if (Floatable is not { } building || BuildingBalloonManager.Instance.GetPromotion(building) is not { } promotion)
            return;
        SetOffsetFromTarget(building.IsUnderConstruction || building.Work == EBuildingWork.Busy ? _offsetOverProgress : _offsetAlone);
        _btnIcon.Owner.Name = $"Promote_{building.BuildingType}";
        _txtzText.SetActiveSafe(promotion.TextId is not null);
        _txtzText.SetTextSafe(promotion.TextId is null ? "" : StringTable.GetUIString(promotion.TextId));
        _imgIcon.SetActiveSafe(promotion.IconPath is not null);
        if (promotion.IconPath is not null)
            _imgIcon.SetSpriteSafe(_icon.Get(promotion.IconPath, Use));
    }
}
