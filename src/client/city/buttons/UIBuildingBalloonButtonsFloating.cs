using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>The round buttons around a selected building or decoration.</summary>
public sealed class UIBuildingBalloonButtonsFloating : UISelectedBuildingFloating
{
    // From left to right. Buttons that are not needed are hidden.
    [Below]
    private List<BalloonButton> _buttons = [];

    /// <summary>
    /// The camera keeps a selected building's foot this far above the screen's lower edge, so that the buttons have room below it. Canvas
    /// units.
    /// </summary>
    public const float RoomBelow = 240;

    /// <summary>
    /// The camera keeps a selected building's foot this far from the screen's left edge, so that the list of builders and the story's panel
    /// don't cover the building. Canvas units.
    /// </summary>
    public const float RoomBesideStory = 470;

    /// <summary>
    /// If a selected building's foot is this far below the list of builders and the story's panel, the camera leaves the building at the
    /// screen's left edge. Canvas units.
    /// </summary>
    public const float RoomBelowStory = 24;

    // The height of the bars at the screen's lower edge, in canvas units.
    private const float BottomBarHeight = 98;

    // The side of the square that the adventure's button covers in the lower right corner. Canvas units.
    private const float CornerSize = 126;

    // The most by which the buttons move up, in canvas units. Beyond that they leave the screen with their building.
    private const float MaxLift = 150;

    [Required]
    private SceneObject _panel;

    // The buttons hang at the front of the building's ground, where they don't cover the building.
    protected override SceneObject? Followed => Floatable is { IsInvisible: false } building ? building.Owner : base.Followed;

    // Moves the buttons up until they are clear of those of the main screen.
    protected override Vector2 Settle(Vector2 point, float unit)
    {
        var panel = _panel.MakeRect();
        panel.LayoutNow();
        var size = panel.Size * unit;
        var isInCorner = point.X + size.X / 2 > Screen.Size.X - CornerSize * unit;
        var least = size.Y + (isInCorner ? CornerSize : BottomBarHeight) * unit;
        return point with { Y = point.Y + Math.Clamp(least - point.Y, 0, MaxLift * unit) };
    }

    protected override void UpdateProperty()
    {
        if (Floatable is not { } one)
            return;
        var kinds = one switch
        {
            Building building => BuildingButtons.Of(building),
            Decoration decoration => DecorationButtons.Of(decoration),
            _ => [],
        };
        var shown = kinds.ConvertAll<Action<BalloonButton>>(kind => button => Show(button, kind));
        if (one is Building host)
            foreach (var added in BuildingButtons.AddedTo(host))
                shown.Add(button => button.Show(added, () => BuildingButtons.Press(added, host)));
        _buttons.ShowEach(shown, static (button, show) => show(button));
        // A guide's hand points at the buttons from above. At wall and guard post it comes from below, since their name is right above the
        // buttons.
        foreach (var button in _buttons)
            button.PointFrom(one.IsInvisible ? UIManager.EAnchorPreset.CenterBottom : UIManager.EAnchorPreset.CenterTop);
        if (one is Building post && kinds.IndexOf(EButtonType.Deploy) is >= 0 and var place)
            _buttons.ElementAtOrDefault(place)?.ShowFace(DeployManager.Instance.GetDeployedCommander(post.BuildingType));

        void Show(BalloonButton button, EButtonType kind)
        {
            button.Show(kind, Press);
            if (one is Building asked && BuildingButtons.WorkBefore(kind, asked) is { } work)
                button.Dim(work);
        }

        void Press(EButtonType kind)
        {
            if (one is Building pressed)
                BuildingButtons.Press(kind, pressed);
            else if (one is Decoration stood && DecorationButtons.Press(kind, stood))
                UpdateProperty();
        }
    }
}

/// <summary>A round button at a building: a picture and a caption.</summary>
public sealed class BalloonButton : Component
{
    private readonly AssetSlot<Sprite> _sprite = new();
    private Action? _onClick;

    [Required]
    private UIORVEKButton _button;

    [Required]
    private Picture _img;

    [Required]
    private Label _caption;

    public void Show(EButtonType kind, Action<EButtonType> onClick)
    {
        Show(kind.IconOf(), kind.CaptionOf(), () => onClick(kind));
        if (kind.Group() == EButtonType.Upgrade)
            _button.SetColor("RoundGreen");
        SetGuideName(kind.Group().ToString());
    }

    public void Show(BuildingButton added, Action onClick)
    {
        Show(added.IconPath, StringTable.GetUIString(added.TextId), onClick);
        SetGuideName(added.TextId);
    }

    public void Show(BalloonIconType icon, string? caption, Action onClick) =>
        Show(BalloonsResource.Instance.GetBalloonIcon(icon), caption, onClick);

    private void Show(string? iconPath, string? caption, Action onClick)
    {
        _onClick = onClick;
        _button.SetColor("Round");
        _img.Grey = false;
        _img.Sprite = _sprite.Get(iconPath, Life);
        _caption.Text = caption;
    }

    /// <summary>Sets the side from which a guide's hand points at the button.</summary>
    public void PointFrom(UIManager.EAnchorPreset side) => _button.Find<GuideEffect>()?.PointerDirection = side;

    // Gives the button the name by which guides find it.
    private void SetGuideName(string name)
    {
        Owner.Name = name;
        _button.Find<GuideEffect>()?.ChangeGuideId(name);
    }

    /// <summary>Greys the button, and shows why it cannot be pressed in place of its caption.</summary>
    public void Dim([RowOf("StringUI")] string reasonId)
    {
        _button.SetColor("RoundGrey");
        _img.Grey = true;
        _caption.Text = StringTable.GetUIString(reasonId);
    }

    /// <summary>Shows the commander's face in place of the picture; null changes nothing.</summary>
    public void ShowFace(CommanderData? commander)
    {
        if (commander is not null)
            _img.Sprite = CommanderResource.Instance.FindPortrait($"{commander.FacePortraitPath}-round");
    }

    protected override void OnCreated() => _button.OnClick.Listen(Life, () => _onClick?.Invoke());
}
