using System.Numerics;
using Engine;

namespace Verdanth;

// Where a portrait stands in a fight on the map: above or below its own men, clear of heads, of other portraits and of the main screen. Only where
// there is no such place it stands on open ground between them.
public sealed partial class UITroopDetailInfoFloating
{
    // In units of the canvas: from its root to the middle of the portrait, and from there to the card's upper and lower end.
    private const float PortraitHeight = 104,
        CardTop = 58,
        CardFoot = 48;

    // The narrowest card, the room around each, and to the main screen: nearer to that names fade.
    private const float LeastCard = 70,
        Room = 6,
        ToMenus = 16;

    // Steps in which it looks around, in units of the canvas.
    private const float Step = 28;

    // What keeps it from a place, in units of the canvas that it would rather stand away from over its leader's head.
    private const float HidesFigures = 900,
        HidesPortrait = 1500,
        IsBelowMenus = 3000,
        IsAmidMen = 220,
        Moves = 120;

    // How much farther every unit is on the enemy's side of its leader.
    private const float TowardsEnemy = 2;

    // From one look around to the next, and how fast it glides.
    private const double SecondsBetweenLooks = 0.8;
    private const float GlideSpeed = 6;

    // In units of the formation: to a place farther away it does not glide over the men, but fades in there.
    private const float LongestGlide = 4;

    // Of the card's middle from the middle of its troop, in units of the formation; null outside a fight.
    private Vector2? _stand;
    private Vector2 _wantedStand;
    private double _looksAt;

    // Fades in from 0 to 1.
    private float _clearness = 1;

    private bool FightsOnMap => !IsInAdventure && !IsEmphasised && Data is { IsInBattle: true };

    public Area? Cover => Owner.ActiveInTree && _fade.Alpha > 0 ? CardAround(MathUtil.SwizzleXY(_troopIcon.Owner.Position)) : null;

    private static float Unit => UIManager.Instance.RootCanvas.Scale;

    private void StandClear()
    {
        if (!FightsOnMap || Followed is not { IsDead: false } troop || Lens.Main is not { } lens || !Owner.ActiveInTree)
        {
            _stand = null;
            return;
        }
        var size = troop.Scale.X;
        if (GameClock.Time >= _looksAt || _stand is null)
        {
            _looksAt = GameClock.Time + SecondsBetweenLooks;
            _wantedStand = FindStand(lens, MathUtil.SwizzleXY(troop.Position), size);
            if (_stand is { } last && Vector2.Distance(last, _wantedStand) > LongestGlide)
                (_stand, _clearness) = (_wantedStand, 0);
        }
        var stand = _stand is { } shown
            ? Vector2.Lerp(shown, _wantedStand, Math.Clamp(GlideSpeed * TimeUtil.DeltaTime, 0, 1))
            : _wantedStand;
        _stand = stand;
        var card = lens.ToScreen(troop.Position + new Vector3(stand * size, 0)) - new Vector2(0, PortraitHeight * Unit);
        Owner.Position = new Vector3(MathF.Round(card.X), MathF.Round(card.Y), 0);
    }

    private Area CardAround(Vector2 middle)
    {
        var half = MathF.Max(LeastCard, _txtBottomCharacterName.Owner.Parent!.MakeRect().Size.X) / 2 + Room;
        return Area.Between(middle - new Vector2(half, CardFoot) * Unit, middle + new Vector2(half, CardTop) * Unit);
    }

    // Who is beaten keeps his place, however few of his men are left.
    private Vector2 FindStand(Lens lens, Vector2 middle, float size)
    {
        if (Floatable is not { TroopAppearance: { AllTroopers.Count: > 0 } shown } troop || troop.FindCover(lens) is not { } men)
            return _wantedStand;
        if (_stand is not null && troop is BattleTroop { IsBroken: true })
            return _wantedStand;
        var leader = FightCover.FindBody(lens, troop, shown.AllTroopers[0]);
        var wanted = new Vector2(leader.Centre.X, leader.Top + CardFoot * Unit);
        var ahead = -troop.BattleSide;
        var (best, least) = (wanted, Rate(lens, wanted, wanted, ahead));
        if (_stand is not null)
        {
            var now = lens.ToScreen(new Vector3(middle + _wantedStand * size, 0));
            var cost = Rate(lens, now, wanted, ahead) - Moves;
            if (cost < least)
                (best, least) = (now, cost);
        }
        var (step, half) = (Step * Unit, CardAround(default).Width / 2);
        for (var x = men.X; x <= men.Right; x += step)
        {
            var (foot, top) = FightCover.Current.FindEnds(lens, troop, x - half, x + half) ?? (men.Centre.Y, men.Centre.Y);
            for (var y = men.Y - CardTop * Unit; y <= men.Top + CardFoot * Unit; y += step)
            {
                var place = new Vector2(x, y);
                var isAmidMen = y - CardFoot * Unit < top && y + CardTop * Unit > foot;
                var extra = isAmidMen ? IsAmidMen : 0;
                if (MeasureWay(place, wanted, ahead) + extra >= least)
                    continue;
                var cost = Rate(lens, place, wanted, ahead) + extra;
                if (cost < least)
                    (best, least) = (place, cost);
            }
        }
        return (MathUtil.SwizzleXY(CameraManager.Instance.ScreenToFieldPoint(best)) - middle) / size;
    }

    private static float MeasureWay(Vector2 place, Vector2 wanted, int ahead)
    {
        var way = (place - wanted) / Unit;
        if (way.X * ahead > 0)
            way.X *= TowardsEnemy;
        return way.Length();
    }

    private float Rate(Lens lens, Vector2 place, Vector2 wanted, int ahead)
    {
        var (card, cover) = (CardAround(place), FightCover.Current);
        var cost =
            MeasureWay(place, wanted, ahead)
            + HidesFigures * cover.MeasureHidden(lens, card)
            + HidesPortrait * cover.MeasurePortraits(card, this);
        return cover.IsBelowMenus(card.Grown(ToMenus * Unit), Unit) ? cost + IsBelowMenus : cost;
    }
}
