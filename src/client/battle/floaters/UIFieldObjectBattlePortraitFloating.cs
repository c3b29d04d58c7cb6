using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>The battle portrait over a place while it fights.</summary>
public sealed class UIFieldObjectBattlePortraitFloating : UIFloatingTypeBase<FieldObjectBase>, IBattlePortrait
{
    // Units of the canvas: from its point to its lower edge, and the flag that stays free.
    private const float LowerEdge = 68;
    private const float FlagHeight = 34;

    // The same: what it takes of the screen with a word over it.
    private static readonly Vector2 Middle = new(0, 122);
    private static readonly Vector2 WholeSize = new(140, 108);

    // Seconds in which it goes from over the keep to its side, and back.
    private const float StepSeconds = 0.3f;

    [Required]
    private UIFieldObjectBattlePortrait _fieldObjectBattlePortrait = null!;

    [Required]
    public SceneObject WordsPlace { get; private set; } = null!;

    public Area? Cover => Owner.ActiveInTree ? _fieldObjectBattlePortrait.Owner.MakeRect().OnScreen : null;

    /// <summary>That of an occupied building is seen at every zoom level.</summary>
    private bool _isAlwaysActive;

    // Where it stands beside a city's keep: -1 for its left, 1 for its right, and 0 over it. `_aside` follows; null until it is first shown.
    private int _side;
    private float? _aside;

    protected override SceneObject? Followed => Floatable?.Centre;

    protected override bool CheckActive() =>
        _isAlwaysActive || LODViewResource.IsFieldView(CameraManager.Instance.CurrentLod) && BattleManager.IsInBattle(Floatable);

    // Over a city's flag, so that its keep is seen. Where the menus leave no room there it stands beside the keep.
    protected override Vector2 Settle(Vector2 point, float unit)
    {
        if (Floatable is not City city || Lens.Main is not { } lens)
            return point;
        point.Y = MathF.Max(point.Y, lens.ToScreen(city.FlagPlace).Y + (FlagHeight - LowerEdge) * unit);
        // With a city that leaves the screen it goes too.
        if (WholeAt(point, unit).Y >= Screen.Size.Y)
            return point;
        var beside = new Vector2((city.FindCover(lens).Temple.Width + WholeSize.X * unit) / 2, 0);
        if (DropAt(point, unit) == 0)
            _side = 0;
        else if (_side == 0)
            _side = FindSide(city, DropAt(point - beside, unit), DropAt(point + beside, unit));
        _aside ??= _side;
        point += _aside.Value * beside;
        return point with { Y = point.Y - DropAt(point, unit) };
    }

    protected override void OnLateFrame()
    {
        if (_aside is { } aside && aside != _side)
        {
            var step = (float)GameClock.Delta / StepSeconds;
            _aside = Math.Clamp(_side, aside - step, aside + step);
            Place();
        }
        else
            base.OnLateFrame();
    }

    // Where it is higher, and else not on the side on which the losses rise.
    private static int FindSide(City city, float leftDrop, float rightDrop) =>
        leftDrop == rightDrop ? city.BattleSide
        : leftDrop < rightDrop ? -1
        : 1;

    private static Area WholeAt(Vector2 point, float unit) => Area.Around(point + Middle * unit, WholeSize * unit);

    private static float DropAt(Vector2 point, float unit) => HudRim.DropBelow(WholeAt(point, unit), unit);

    protected override void BindProperty(Lifetime until)
    {
        (_side, _aside) = (0, null);
        FightCover.Current.Portraits.Add(this);
        until.OnEnd(() => FightCover.Current.Portraits.Remove(this));
        until.OnEnd(() => _fieldObjectBattlePortrait.SetData(null));
    }

    protected override void UpdateProperty() => _fieldObjectBattlePortrait.SetData(Floatable);
}
