using System.Numerics;
using Engine;
using R3;

namespace Verdanth;

/// <summary>What a building invites to: a picture in a balloon.</summary>
public sealed class UIBuildingPromoteBalloonFloating : UIBuildingBalloonFloating
{
    private readonly AssetSlot<Sprite> _icon = new();

    [Required]
    private UIORVEKButton _btnIcon = null!;

    // Over the time that is left of work on the building.
    private Vector2 _offsetOverProgress,
        _offsetAlone;
    private Picture? _imgIcon;

    /// <summary>By the id of a word: the picture that stands for it.</summary>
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
        SetOffsetFromTarget(OverBuilding.HasBar(building) ? _offsetOverProgress : _offsetAlone);
        _btnIcon.Owner.Name = $"Promote_{building.BuildingType}";
        _imgIcon.SetSpriteSafe(promotion.TextId is { } word ? _wordIcons.Get(word) : _icon.Get(promotion.IconPath, Use));
    }
}
