using System.Numerics;

namespace Verdanth;

// Places the portrait of a troop that fights on the map. It is above the troop's leader or a little farther back, where it covers few
// figures, no other portraits and none of the main screen's buttons, and never on the enemy's side. It appears when both sides have reached
// their positions, and then moves only with its army. The "card" is the portrait with its name and gauges.
public sealed partial class UITroopDetailInfoFloating
{
    // From the root of this object up to the portrait's middle, in canvas units.
    private const float PortraitHeight = 104;

    // From the portrait's middle to the card's upper edge, in canvas units.
    private const float CardTop = 58;

    // From the portrait's middle to the card's lower edge, in canvas units.
    private const float CardFoot = 48;

    // The least width of a card, in canvas units.
    private const float MinCardWidth = 70;

    // The free space around a card, in canvas units.
    private const float CardMargin = 6;

    // The free space between a card and the main screen's buttons, in canvas units. Names fade out when they are nearer to the buttons, and
    // the card needs room to follow its army.
    private const float MenuMargin = 28;

    // The distance between the positions that are tried, in canvas units.
    private const float SearchStep = 14;

    // The costs by which positions for the card are compared: a cost of 100 is as bad as being 100 canvas units away from the wanted
    // position. The first three are multiplied by the fraction of the card that lies on figures, on other portraits or in a dragon's fire.
    private const float FigureCost = 100;
    private const float PortraitCost = 2500;
    private const float FireCost = 2500;
    private const float MenuCost = 3000;

    // The portrait's opacity at first, if damage numbers are still rising where it appears. It grows from below 0, so that these numbers
    // are gone before the portrait is seen, and new ones avoid it.
    private const float OpacityBehindNumbers = -1.5f;

    // The longest time, in seconds, that the portrait waits until all figures and the camera stand still. It then appears before the first
    // losses.
    private const double MaxWaitSeconds = 0.7;

    // How fast the portrait follows the leader: its speed per second is this many times the distance that is left.
    private const float GlideSpeed = 3;

    // How far the leader may move before the portrait follows, in formation units.
    private const float FollowSlack = 2;

    // From the leader to the card, in formation units; null while the card has no position, and outside a fight.
    private Vector2? _cardOffset;

    // The leader's position, smoothed so that the card doesn't jump with each of his blows. In formation units from the troop's middle.
    private Vector2 _smoothLeaderPlace;

    // The game time at which the card began to wait for its position, in seconds.
    private double _waitsSince;

    // The value of `BattleTroop.BattleSide` when the card got its position.
    private int _placedSide;

    // Whether the camera has moved or warnings have appeared since the card got its position.
    private bool _hasViewChanged;

    // Whether buttons of the main screen or the victory sign cover the portrait, which is hidden then.
    private bool _isCovered;

    // The portrait's opacity, which grows to 1. The portrait is invisible while this is 0 or less.
    private float _opacity = 1;

    private bool FightsOnMap => !IsInAdventure && Data is { IsInBattle: true };

    public Area? Cover =>
        Owner.ActiveInTree && (_cardOffset is not null || _fade.Alpha > 0)
            ? CardAround(MathUtil.SwizzleXY(_troopIcon.Owner.Position))
            : null;

    private static float Unit => UIManager.Instance.RootCanvas.Scale;

    private void PlaceCard()
    {
        if (!FightsOnMap || Followed is not { IsDead: false } middle || Lens.Main is not { } lens || !Owner.ActiveInTree)
        {
            ForgetPlace();
            return;
        }
        _hasViewChanged |= lens.Moved;
        if (Floatable is BattleTroop troop && NeedsPlace(troop, lens) && FindBestPlace(lens, troop) is { } place)
        {
            var stand = MathUtil.SwizzleXY(CameraManager.Instance.ScreenToFieldPoint(place) - middle.Position) / middle.Scale.X;
            _smoothLeaderPlace = troop.TroopAppearance!.Leader!.Goal;
            var waits = DamageTextUpdater.Instance.Covers(CardAround(place));
            (_cardOffset, _placedSide, _hasViewChanged, _opacity) = (
                stand - _smoothLeaderPlace,
                troop.BattleSide,
                false,
                waits ? OpacityBehindNumbers : 0
            );
        }
        if (_cardOffset is not { } shown)
        {
            _opacity = 0;
            return;
        }
        FollowLeader();
        var card =
            lens.ToScreen(middle.Position + new Vector3((_smoothLeaderPlace + shown) * middle.Scale.X, 0))
            - new Vector2(0, PortraitHeight * Unit);
        Owner.Position = new Vector3(MathF.Round(card.X), MathF.Round(card.Y), 0);
    }

    // Gives up the card's position. A new one is searched as soon as all figures stand still.
    private void ForgetPlace() => (_cardOffset, _waitsSince) = (null, GameClock.Time);

    // Moves the card with the leader, but not with each of his blows. When the army fights a dragon, storms a city or is beaten, the card
    // follows only the army's middle.
    private void FollowLeader()
    {
        if (Dragon is not null || Floatable is not BattleTroop { IsBroken: false, Besieges: false, TroopAppearance.Leader: { } leader })
            return;
        var way = MathUtil.SwizzleXY(leader.Owner.LocalPosition) - _smoothLeaderPlace;
        var late = MathF.Max(0, way.Length() - FollowSlack);
        _smoothLeaderPlace += Geometry.Direction(way) * (late * MathF.Min(1, GlideSpeed * TimeUtil.DeltaTime));
    }

    // The dragon that the troop fights; null when it fights another enemy.
    private RaidBoss? Dragon => FieldObjectManager.Instance.GetFieldObject(Data?.BattleTargetObjectId ?? 0) as RaidBoss;

    // Whether the card needs a new position: it has none yet, the army has turned round, or the main screen's buttons now cover the card.
    private bool NeedsPlace(BattleTroop troop, Lens lens)
    {
        if (troop.IsBroken)
            return false;
        if (_cardOffset is null)
            return troop.HasComeUp && (troop.IsFightSettled && !lens.Moved || GameClock.Time - _waitsSince > MaxWaitSeconds);
        return troop.IsFightSettled && !lens.Moved && (_placedSide != troop.BattleSide || _hasViewChanged && _isCovered);
    }

    private bool IsBelowMenus(Vector2 place) => FightCover.Current.IsBelowMenus(CardAround(place).Grown(MenuMargin * Unit), Unit);

    // Returns the part of the screen that the card covers when its portrait is at `portrait`. The name of a selected troop is beside the
    // portrait, and not above it.
    private Area CardAround(Vector2 portrait)
    {
        var (over, beside) = (_txtBottomCharacterName.Owner.Parent!.MakeRect(), _goRightSelectedPanel.MakeRect());
        var left = IsEmphasised ? MinCardWidth / 2 : MathF.Max(MinCardWidth, over.Size.X) / 2;
        var right = IsEmphasised ? beside.Offset.X + beside.Size.X : left;
        return Area.Between(
            portrait - new Vector2(left + CardMargin, CardFoot) * Unit,
            portrait + new Vector2(right + CardMargin, CardTop) * Unit
        );
    }

    // Returns the position that the portrait has unless it would hide something there: above the leader, or in front of him at a city's
    // walls, since the ram is behind him.
    private Vector2 FindWantedPlace(Lens lens, BattleTroop troop, Trooper first)
    {
        var leader = FightCover.FindBody(lens, troop, first);
        return troop.Besieges
            ? leader.Centre - new Vector2(troop.BattleSide * (leader.Width + CardAround(default).Width) / 2, 0)
            : new Vector2(leader.Centre.X, leader.Top + CardFoot * Unit);
    }

    // Returns the position on the screen at which the portrait has the least cost (see `Rate`); null while the army has no figures.
    private Vector2? FindBestPlace(Lens lens, BattleTroop troop)
    {
        if (troop is not { TroopAppearance.Leader: { } first } || troop.FindCover(lens) is not { } men)
            return null;
        var step = SearchStep * Unit;
        var back = troop.BattleSide;
        var wanted = FindWantedPlace(lens, troop, first);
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

    // Returns the cost of a position for the portrait: the lower, the better.
    private float Rate(Lens lens, Vector2 place, Vector2 wanted)
    {
        var (card, cover) = (CardAround(place), FightCover.Current);
        var cost =
            Vector2.Distance(place, wanted) / Unit
            + FigureCost * cover.MeasureHidden(lens, card)
            + PortraitCost * cover.MeasurePortraits(card, this);
        if (Dragon is { } dragon)
            cost += FireCost * FightCover.PartOf(card, FightCover.OnScreen(lens, dragon.FireGround));
        // While the camera still moves, the buttons' place is not counted: the card will be elsewhere on the screen when it stops.
        return !lens.Moved && IsBelowMenus(place) ? cost + MenuCost : cost;
    }
}
