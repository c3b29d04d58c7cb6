using System.Numerics;
using R3;

namespace Verdanth;

/// <summary>The balloon in which a building suggests something to do.</summary>
public sealed class UIBuildingPromoteBalloonFloating : UIBuildingBalloonFloating
{
    private readonly AssetSlot<Sprite> _icon = new();

    [Required]
    private UIORVEKButton _btnIcon;

    // The balloon hangs higher while a progress bar is below it.
    private Vector2 _offsetOverProgress,
        _offsetAlone;
    private Picture? _imgIcon;

    // The pictures for suggestions that have a `TextId`, by that id.
    private Map<string, Sprite> _wordIcons = [];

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

    // Updates the balloon's position at once. Otherwise it would change only when the camera moves.
    private void ShowChange()
    {
        UpdateProperty();
        UpdateActive();
    }

    protected override void UpdateProperty()
    {
        if (Floatable is not { } building || BuildingBalloonManager.Instance.GetPromotion(building) is not { } promotion)
            return;
        SetOffsetFromTarget(OverBuilding.HasBar(building) ? _offsetOverProgress : _offsetAlone);
        _btnIcon.Owner.Name = $"Promote_{building.BuildingType}";
        _imgIcon.SetSpriteSafe(promotion.TextId is { } word ? _wordIcons.Get(word) : _icon.Get(promotion.IconPath, Use));
    }
}
