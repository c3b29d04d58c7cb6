using System.Numerics;

namespace Verdanth;

// Figures wade where they march or fight in a river: the water hides their legs and has rings around them, and drops fly up instead of
// dust.
public partial class BattleTroop
{
    // How many rings on the water each figure makes in a second.
    private const float RingsASecond = 2.2f;

    // How many drops fly up with each ring.
    private const int DropsForRing = 2;

    // The army looks for a river up to this far from its figures, in formation units.
    private const float WaterSearchMargin = 3;

    // The smallest and the largest size of rings and drops, in formation units.
    private static readonly Vector2 RingSize = new(2.9f, 3.7f);
    private static readonly Vector2 DropSize = new(0.35f, 0.7f);

    [Required]
    private Emitter _rings,
        _drops;

    private Waters.Stretch? _river;
    private bool _isDry;
    private float _ringsOwed;
    private int _wader;

    private void FindWater()
    {
        _river = null;
        if (TroopAppearance is not { } appearance)
            return;
        var middle = MathUtil.SwizzleXY(Model.Position) + appearance.Ground.Middle * Size;
        _river = Waters.FindNear(middle, (appearance.Ground.Half.X + WaterSearchMargin) * Size);
        _rings.Size = RingSize * Size;
        _drops.Size = DropSize * Size;
    }

    // Whether a position is in water. `place` is in formation units, from the troop's middle.
    private bool IsWet(Vector2 place) => _river?.DepthAt(MathUtil.SwizzleXY(Model.Position) + place * Size) > 0;

    private void Wade(float seconds)
    {
        if (_isDry && _river is null || TroopAppearance is not { AllTroopers: { Count: > 0 } men })
            return;
        _isDry = _river is null;
        for (var i = 0; i < men.Count; i++)
            men[i].Wade(IsOnBridge(men[i]) ? 0 : _river?.DepthAt(MathUtil.SwizzleXY(men[i].Owner.Position)) ?? 0);
        if (_river is null || Options.Simplification)
            return;
        // The figures make rings one after another.
        for (_ringsOwed += seconds * RingsASecond * men.Count; _ringsOwed >= 1; _ringsOwed--)
        {
            _wader = (_wader + 1) % men.Count;
            if (!men[_wader].Wades)
                continue;
            var place = men[_wader].Owner.Position;
            _rings.ThrowAt(place);
            for (var i = 0; i < DropsForRing && men[_wader].CurrentAnimation != AnimationType.Idle; i++)
                _drops.ThrowAt(place);
        }
    }
}
