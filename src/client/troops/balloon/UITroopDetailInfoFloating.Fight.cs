using System.Numerics;
using Engine;

namespace Verdanth;

// Where a portrait stands in a fight on the map: at who leads or a little farther back, clear of heads, of other portraits and of the main screen, and
// never on the enemy's side. It appears there while both sides take their stands, and then moves only with its army.
public sealed partial class UITroopDetailInfoFloating
{
    // In units of the canvas: from its root to the middle of the portrait, and from there to the card's upper and lower end.
    private const float PortraitHeight = 104;
    private const float CardTop = 58;
    private const float CardFoot = 48;

    // The narrowest card, the room around each, and to the main screen: nearer to that names fade, and an army moves a little while it fights.
    private const float LeastCard = 70;
    private const float Room = 6;
    private const float ToMenus = 28;

    // Steps in which it looks around, in units of the canvas.
    private const float Step = 14;

    // What keeps it from a place, in units of the canvas that it would rather stand away from where it belongs.
    private const float HidesFigures = 100;
    private const float HidesPortrait = 2500;
    private const float IsInFire = 2500;
    private const float BelowMenus = 3000;

    // How clearly it is seen when it comes where a number still rises: that goes first, and the next ones keep away.
    private const float BehindNumber = -1.5f;

    // For so long at most it waits until all stand, and the camera too: it is there before the first loss.
    private const double MostWait = 0.7;

    // How fast it follows who leads, once he has gone so many units of the formation.
    private const float GlideSpeed = 3;
    private const float Slack = 2;

    // Of the card's middle from who leads, in units of the formation; null before it has a place, and outside a fight. He stands so far from the
    // middle of his troop.
    private Vector2? _stand;
    private Vector2 _leader;
    private double _waitsSince;

    // The enemy's side when it took its place, and whether the camera has moved since, or warnings have come.
    private int _side;
    private bool _isViewNew;

    private bool _isMixedUp;

    // Fades in from 0 to 1, and sooner than that nothing is seen of it.
    private float _clearness = 1;

    private bool FightsOnMap => !IsInAdventure && Data is { IsInBattle: true };

    public Area? Cover =>
        Owner.ActiveInTree && (_stand is not null || _fade.Alpha > 0) ? CardAround(MathUtil.SwizzleXY(_troopIcon.Owner.Position)) : null;

    private static float Unit => UIManager.Instance.RootCanvas.Scale;

    private void StandClear()
    {
        if (!FightsOnMap || Followed is not { IsDead: false } middle || Lens.Main is not { } lens || !Owner.ActiveInTree)
        {
            LeaveStand();
            return;
        }
        _isViewNew |= lens.Moved;
        if (Floatable is BattleTroop troop && NeedsPlace(troop, lens) && FindStand(lens, troop) is { } place)
        {
            var stand = MathUtil.SwizzleXY(CameraManager.Instance.ScreenToFieldPoint(place) - middle.Position) / middle.Scale.X;
            _leader = troop.TroopAppearance!.Leader!.Goal;
            var waits = DamageTextUpdater.Instance.Covers(CardAround(place));
            (_stand, _side, _isViewNew, _clearness) = (stand - _leader, troop.BattleSide, false, waits ? BehindNumber : 0);
        }
        if (_stand is not { } shown)
        {
            _clearness = 0;
            return;
        }
        FollowLeader();
        var card =
            lens.ToScreen(middle.Position + new Vector3((_leader + shown) * middle.Scale.X, 0)) - new Vector2(0, PortraitHeight * Unit);
        Owner.Position = new Vector3(MathF.Round(card.X), MathF.Round(card.Y), 0);
    }

    // It looks for another one as soon as all stand.
    private void LeaveStand() => (_stand, _waitsSince) = (null, GameClock.Time);

    // Not to and fro with each blow, nor when he rides out of a dragon's fire. Before a city it waits where he will stand. Who is beaten goes alone.
    private void FollowLeader()
    {
        if (Dragon is not null || Floatable is not BattleTroop { IsBroken: false, Besieges: false, TroopAppearance.Leader: { } leader })
            return;
        var way = MathUtil.SwizzleXY(leader.Owner.LocalPosition) - _leader;
        var late = MathF.Max(0, way.Length() - Slack);
        _leader += Geometry.Direction(way) * (late * MathF.Min(1, GlideSpeed * TimeUtil.DeltaTime));
    }

    // Whom its troop fights, if that is one.
    private RaidBoss? Dragon => FieldObjectManager.Instance.GetFieldObject(Data?.BattleTargetObjectId ?? 0) as RaidBoss;

    // A new one only when its army has turned round, or when the camera has brought it below the main screen's buttons, where nobody sees it.
    private bool NeedsPlace(BattleTroop troop, Lens lens)
    {
        if (troop.IsBroken)
            return false;
        if (_stand is null)
            return troop.HasComeUp && (troop.IsFightSettled && !lens.Moved || GameClock.Time - _waitsSince > MostWait);
        return troop.IsFightSettled && !lens.Moved && (_side != troop.BattleSide || _isViewNew && _isMixedUp);
    }

    private bool IsBelowMenus(Vector2 place) => FightCover.Current.IsBelowMenus(CardAround(place).Grown(ToMenus * Unit), Unit);

    // Who is picked has his name beside his portrait, and not over it.
    private Area CardAround(Vector2 portrait)
    {
        var (over, beside) = (_txtBottomCharacterName.Owner.Parent!.MakeRect(), _goRightSelectedPanel.MakeRect());
        var left = IsEmphasised ? LeastCard / 2 : MathF.Max(LeastCard, over.Size.X) / 2;
        var right = IsEmphasised ? beside.Offset.X + beside.Size.X : left;
        return Area.Between(portrait - new Vector2(left + Room, CardFoot) * Unit, portrait + new Vector2(right + Room, CardTop) * Unit);
    }

    // Over who leads. Before a city it would rather stand beside him: the ram is behind.
    private Vector2 FindWish(Lens lens, BattleTroop troop, Trooper first)
    {
        var leader = FightCover.FindBody(lens, troop, first);
        return troop.Besieges
            ? leader.Centre - new Vector2(troop.BattleSide * (leader.Width + CardAround(default).Width) / 2, 0)
            : new Vector2(leader.Centre.X, leader.Top + CardFoot * Unit);
    }

    // On the screen; null without figures.
    private Vector2? FindStand(Lens lens, BattleTroop troop)
    {
        if (troop is not { TroopAppearance.Leader: { } first } || troop.FindCover(lens) is not { } men)
            return null;
        var step = Step * Unit;
        var back = troop.BattleSide;
        var wanted = FindWish(lens, troop, first);
        var (best, least) = (wanted, Rate(lens, wanted, wanted));
        var farthest = CardAround(default).Width / 2 + (back > 0 ? men.Right - wanted.X : wanted.X - men.X);
        for (var way = 0f; way <= farthest; way += step)
        for (var y = men.Y - CardTop * Unit; y <= men.Top + CardFoot * Unit; y += step)
        {
            var place = new Vector2(wanted.X + back * way, y);
            if (Vector2.Distance(place, wanted) / Unit >= least)
                continue;
            var cost = Rate(lens, place, wanted);
            if (cost < least)
                (best, least) = (place, cost);
        }
        return best;
    }

    private float Rate(Lens lens, Vector2 place, Vector2 wanted)
    {
        var (card, cover) = (CardAround(place), FightCover.Current);
        var cost =
            Vector2.Distance(place, wanted) / Unit
            + HidesFigures * cover.MeasureHidden(lens, card)
            + HidesPortrait * cover.MeasurePortraits(card, this);
        if (Dragon is { } dragon)
            cost += IsInFire * FightCover.PartOf(card, FightCover.OnScreen(lens, dragon.FireGround));
        // While the camera glides to a fight they will lie elsewhere.
        return !lens.Moved && IsBelowMenus(place) ? cost + BelowMenus : cost;
    }
}
