using System.Numerics;

namespace Verdanth;

/// <summary>The portrait that shows over a city or another place on the map during a fight there.</summary>
public sealed class UIFieldObjectBattlePortraitFloating : UIFloatingTypeBase<FieldObjectBase>, IBattlePortrait
{
    // From the portrait's anchor point up to its lower edge, in canvas units.
    private const float LowerEdge = 68;

    // The height of a city's flag, which the portrait must not hide, in canvas units.
    private const float FlagHeight = 34;

    // From the anchor point to the middle of the portrait with a word above it, in canvas units.
    private static readonly Vector2 Middle = new(0, 122);

    // The size of the portrait with a word above it, in canvas units.
    private static readonly Vector2 WholeSize = new(140, 108);

    // Seconds in which the portrait moves from above a city's keep to its side, or back.
    private const float StepSeconds = 0.3f;

    [Required]
    private UIFieldObjectBattlePortrait _fieldObjectBattlePortrait;

    [Required]
    public SceneObject WordsPlace { get; private set; }

    public Area? Cover => Owner.ActiveInTree ? _fieldObjectBattlePortrait.Owner.MakeRect().OnScreen : null;

    // Whether the portrait shows at every zoom level. That of an occupied building does.
    private bool _isAlwaysActive;

    // Where the portrait belongs: to the left of a city's keep (-1), to its right (1) or above it (0).
    private int _side;

    // Where the portrait is drawn by now, from -1 (left) to 1 (right): moves towards `_side` over time. Null until the portrait is first
    // placed.
    private float? _drawnSide;

    protected override SceneObject? Followed => Floatable?.Centre;

    protected override bool CheckActive() =>
        _isAlwaysActive || LODViewResource.IsFieldView(CameraManager.Instance.CurrentLod) && BattleManager.IsInBattle(Floatable);

    // Keeps the portrait above a city's flag, so that the keep is visible. Where the menus leave no room for that, the portrait moves
    // beside the keep.
    protected override Vector2 Settle(Vector2 point, float unit)
    {
        if (Floatable is not City city || Lens.Main is not { } lens)
            return point;
        point.Y = MathF.Max(point.Y, lens.ToScreen(city.FlagPlace).Y + (FlagHeight - LowerEdge) * unit);
        // A portrait above the screen's upper edge stays there, since its city is leaving the screen.
        if (WholeAt(point, unit).Y >= Screen.Size.Y)
            return point;
        var beside = new Vector2((city.FindCover(lens).Temple.Width + WholeSize.X * unit) / 2, 0);
        if (DropAt(point, unit) == 0)
            _side = 0;
        else if (_side == 0)
            _side = FindSide(city, DropAt(point - beside, unit), DropAt(point + beside, unit));
        _drawnSide ??= _side;
        point += _drawnSide.Value * beside;
        return point with { Y = point.Y - DropAt(point, unit) };
    }

    protected override void OnLateFrame()
    {
        if (_drawnSide is { } drawnSide && drawnSide != _side)
        {
            var step = (float)GameClock.Delta / StepSeconds;
            _drawnSide = Math.Clamp(_side, drawnSide - step, drawnSide + step);
            Place();
        }
        else
            base.OnLateFrame();
    }

    // Returns the side of the keep on which the portrait can be higher. If both sides are equal, it is the one away from the besiegers,
    // since the numbers of losses rise on the besiegers' side.
    private static int FindSide(City city, float leftDrop, float rightDrop) =>
        leftDrop == rightDrop ? city.BattleSide
        : leftDrop < rightDrop ? -1
        : 1;

    private static Area WholeAt(Vector2 point, float unit) => Area.Around(point + Middle * unit, WholeSize * unit);

    private static float DropAt(Vector2 point, float unit) => HudRim.DropBelow(WholeAt(point, unit), unit);

    protected override void BindProperty(Lifetime until)
    {
        (_side, _drawnSide) = (0, null);
        FightCover.Current.Portraits.Add(this);
        until.OnEnd(() => FightCover.Current.Portraits.Remove(this));
        until.OnEnd(() => _fieldObjectBattlePortrait.SetData(null));
    }

    protected override void UpdateProperty() => _fieldObjectBattlePortrait.SetData(Floatable);
}
