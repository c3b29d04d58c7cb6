using R3;

namespace Verdanth;

/// <summary>The balloon with what a building has ready. One tap collects it.</summary>
public sealed class UIBuildingAcquireBalloonFloating : UIBuildingBalloonFloating
{
    /// <summary>The start of the id by which tutorials find the balloon; the building's type follows.</summary>
    public const string GuidePrefix = "Collect_";

    private readonly AssetSlot<Sprite> _icon = new();

    [Required]
    private UIORVEKButton _btnSingleBalloonRoot;
    private GuideEffect? _guide;
    private Picture? _imgSingleBalloon;
    private SceneObject? _goSingleBalloonFull;

    // Shown instead of the single picture when several kinds of soldiers wait.
    private List<UIWorkResult> _soldierStuffIconArray = [];

    protected override void BindProperty(Lifetime until)
    {
        _btnSingleBalloonRoot.OnClick.Listen(until, () => Floatable?.OnBalloonTouch());
        BuildingBalloonManager
            .Instance.OnBuildingBalloonControlStateChanged.Where(control => control.Building == Floatable)
            .Subscribe(until, _ => UpdateProperty());
    }

    protected override void UpdateProperty()
    {
        if (Floatable is not { } building || BuildingBalloonManager.Instance.GetControl(building.ObjectId) is not { IsShown: true } control)
            return;
        _btnSingleBalloonRoot.Owner.Name = GuidePrefix + building.BuildingType;
        _guide.OrNull()?.ChangeGuideId(_btnSingleBalloonRoot.Owner.Name);
        var several = control is WorkBalloonControl { Job.Results: { Count: > 1 } results } ? results : [];
        _soldierStuffIconArray.ShowEach(several, static (icon, result) => icon.SetData(result));
        _imgSingleBalloon.SetActiveSafe(several.Count == 0);
        _imgSingleBalloon.SetSpriteSafe(_icon.Get(control.GetIconPath(), Use));
        _goSingleBalloonFull.SetActiveSafe(control.State == BuildingBalloonControl.EState.Full);
    }
}
