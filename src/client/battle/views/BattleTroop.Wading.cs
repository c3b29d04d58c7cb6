using System.Numerics;
using Engine;

namespace Verdanth;

// Whoever marches or fights in a river wades: his legs are below the water, with rings around them, and drops fly in place of dust.
public partial class BattleTroop
{
    // Rings that each man makes in a second, and drops for each of them.
    private const float RingsASecond = 2.2f;
    private const int DropsForRing = 2;

    // In units of the formation: the water is looked for so far beyond the figures, and rings and drops are so large.
    private const float BesideFigures = 3;
    private static readonly Vector2 RingSize = new(2.9f, 3.7f);
    private static readonly Vector2 DropSize = new(0.35f, 0.7f);

    [Required]
    private Emitter _rings = null!,
        _drops = null!;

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
        _river = Waters.FindNear(middle, (appearance.Ground.Half.X + BesideFigures) * Size);
        _rings.Size = RingSize * Size;
        _drops.Size = DropSize * Size;
    }

    // In units of the formation, from the troop's middle.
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
        // One after another.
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
