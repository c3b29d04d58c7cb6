using System.Numerics;
using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>The round buttons around a selected building or decoration.</summary>
public sealed class UIBuildingBalloonButtonsFloating : UISelectedBuildingFloating
{
    /// <summary>From left to right; those that are not needed are off.</summary>
    [Below]
    private List<BalloonButton> _buttons = [];

    /// <summary>In units of the canvas, from the screen's lower edge to the foot of a building whose buttons stand free below it.</summary>
    public const float RoomBelow = 240;

    /// <summary>The same from the screen's left edge, beside builders and story; and how far below them there is room.</summary>
    public const float RoomBesideStory = 470;
    public const float RoomBelowStory = 24;

    // In units of the canvas: what the main screen's bars take below, how wide and high its corner is, and how far the buttons give way to them.
    private const float BottomBar = 98;
    private const float Corner = 126;
    private const float MostLift = 150;

    [Required]
    private SceneObject _panel = null!;

    // At the front of the building's ground, where they cover nothing of it.
    protected override SceneObject? Followed => Floatable is { IsInvisible: false } building ? building.Owner : base.Followed;

    // Above the main screen's buttons. A building that leaves the view takes them along.
    protected override Vector2 Settle(Vector2 point, float unit)
    {
        var panel = _panel.MakeRect();
        panel.LayoutNow();
        var size = panel.Size * unit;
        var isInCorner = point.X + size.X / 2 > Screen.Size.X - Corner * unit;
        var least = size.Y + (isInCorner ? Corner : BottomBar) * unit;
        return point with { Y = point.Y + Math.Clamp(least - point.Y, 0, MostLift * unit) };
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
        // The name of wall and guard post hangs right above their buttons.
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

/// <summary>One of them: a picture and what it is called.</summary>
public sealed class BalloonButton : Component
{
    private readonly AssetSlot<Sprite> _sprite = new();
    private Action? _onClick;

    [Required]
    private UIORVEKButton _button = null!;

    [Required]
    private Picture _img = null!;

    [Required]
    private Label _caption = null!;

    public void Show(EButtonType kind, Action<EButtonType> onClick)
    {
        Show(kind.IconOf(), kind.CaptionOf(), () => onClick(kind));
        if (kind.Group() == EButtonType.Upgrade)
            _button.SetColor("RoundGreen");
        Call(kind.Group().ToString());
    }

    public void Show(BuildingButton added, Action onClick)
    {
        Show(added.IconPath, StringTable.GetUIString(added.TextId), onClick);
        Call(added.TextId);
    }

    public void Show(BalloonIconType icon, string? caption, Action onClick) =>
        Show(BalloonsResource.Instance.GetBalloonIcon(icon), caption, onClick);

    private void Show(string? iconPath, string? caption, Action onClick)
    {
        _onClick = onClick;
        _button.SetColor("Round");
        _img.Grey = false;
        _img.Sprite = _sprite.Get(iconPath, Life);
        _caption.Text = caption ?? "";
    }

    /// <summary>The side from which a guide's hand comes.</summary>
    public void PointFrom(UIManager.EAnchorPreset side) => _button.Find<GuideEffect>()?.PointerDirection = side;

    // Guides point at it by that name.
    private void Call(string name)
    {
        Owner.Name = name;
        _button.Find<GuideEffect>()?.ChangeGuideId(name);
    }

    /// <summary>It cannot be pressed now, and says why instead of what it is called.</summary>
    public void Dim([RowOf("StringUI")] string reasonId)
    {
        _button.SetColor("RoundGrey");
        _img.Grey = true;
        _caption.Text = StringTable.GetUIString(reasonId) ?? "";
    }

    /// <summary>A commander takes the picture's place; null leaves it.</summary>
    public void ShowFace(CommanderData? commander)
    {
        if (commander is not null)
            _img.Sprite = CommanderResource.Instance.FindPortrait($"{commander.FacePortraitPath}-round");
    }

    protected override void OnCreated() => _button.OnClick.Listen(Life, () => _onClick?.Invoke());
}
