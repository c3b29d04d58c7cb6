using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>
/// Shows the numbers of all fights, each for a second. A troop shows one loss at a time; what it loses in the meantime is added up for the
/// next number. A number rises beside one of the troop's figures, where it hides as little as possible.
/// </summary>
public sealed class DamageTextUpdater : ComponentSingleton<DamageTextUpdater>
{
    private const double LifeSeconds = 1;

    // Seconds after which a number that still waits is out of date, and dropped.
    private const double MostWaitSeconds = 3;

    // A digit's height, as a multiple of the distance between two digits.
    private const float DigitHeight = 2;

    // Where a number may begin beside a figure. x is the distance away from the enemies, in widths of the number; y is the distance below
    // the figure's head, in heights of the figure.
    private static readonly Vector2[] Starts = [new(0.1f, 0), new(0.5f, 0.2f), new(0.65f, 0.6f)];

    // The number over a city or another place looks for a free position in steps of this size, in widths and heights of the number.
    private static readonly Vector2 SearchStep = new(0.25f, 0.5f);
    private const int SearchStepsAside = 8;
    private const int SearchStepsDown = 2;

    // A number takes the position with the lowest cost. If it hides only a part of something, only that part of the cost counts.
    private const float HiddenFigureCost = 1;
    private const float HiddenKeepCost = 2;
    private const float HiddenPortraitCost = 3;
    private const float TouchedPortraitCost = 1;
    private const float HiddenNumberCost = 4;
    private const float BehindMenusCost = 10;

    // The cost of a position for each 100 canvas units from where the number should be.
    private const float DistanceCost = 0.5f;

    // The least distance from a number to another number or a portrait, in canvas units. If they were closer, they would read as one.
    private const float SignGap = 16;

    // A stranger's troop shows its losses in the troop's own colour, with this much white mixed in, from 0 to 1.
    private const float LossWhiteness = 0.45f;

    private record struct Request(ViewRef Target, long TargetId, double Since, long Amount, DamageTextResource.Look Look, Color Color);

    // Numbers that wait to be shown, the oldest first.
    private readonly List<Request> _requests = new(100);

    // Numbers that show now. `Area` is the part of the screen that the number takes while it rises.
    private readonly Queue<(double Born, long TargetId, DamageTextResource.Look Look, Area Area, WorldSpaceDamageText Text)> _actives = new(
        100
    );

    // The list of the player's troops on the main screen, as it was when the latest number came.
    private UIAdvancedTroop? _troops;

    public IEnumerable<WorldSpaceDamageText> Numbers => _actives.Select(static active => active.Text);

    public void RequestDamageText(BattleFloatingUIData floater)
    {
        var settings = DamageTextResource.Instance;
        if (floater.Amount <= 0 || floater.Target.View is not { } view)
            return;
        var category = floater.Node.Category;
        if (
            category == EBattleFloatingCategory.NormalAttack
            && floater.Amount > settings.LargeLoss * view.FieldObjectData?.MaxSoldierAmount
        )
            category = EBattleFloatingCategory.Skill;
        if (settings.Looks.Get(category) is not { } look)
            return;
        var request = new Request(
            floater.Target,
            view.GetObjectId(),
            GameClock.Time,
            floater.Amount,
            look,
            look.IsDamage ? FindLossColor(view, floater.Relationship, look) : look.TextColor
        );
        for (var i = 0; i < _requests.Count; i++)
        {
            if (_requests[i].TargetId != request.TargetId || _requests[i].Look != look)
                continue;
            _requests[i] = request with { Since = _requests[i].Since, Amount = _requests[i].Amount + request.Amount };
            return;
        }
        _requests.Add(request);
    }

    public void RequestClear() => _requests.Clear();

    /// <summary>Whether a number that shows now overlaps `sign`, an area of the screen in pixels.</summary>
    public bool Covers(in Area sign)
    {
        foreach (var (_, _, _, area, _) in _actives)
            if (area.Overlaps(sign))
                return true;
        return false;
    }

    // Returns the colour of a loss. The player's side has a colour of its own, and a stranger's troop a lighter tone of its troop colour.
    private static Color FindLossColor(FieldObjectBase view, ERelationship relationship, DamageTextResource.Look look) =>
        relationship is ERelationship.Me or ERelationship.Ally ? DamageTextResource.Instance.OwnLossTextColor
        : view is Troop troop && !view.ConcernsPlayer() ? Color.Mix(troop.CampColor, Color.White, LossWhiteness)
        : look.TextColor;

    protected override void OnDeactivated() => RequestClear();

    protected override void OnFrame()
    {
        if (_requests.Count == 0 && _actives.Count == 0)
            return;
        var now = GameClock.Time;
        while (_actives.TryPeek(out var oldest) && now - oldest.Born > LifeSeconds)
            ObjectPool.Keep(_actives.Dequeue().Text.Owner);
        CreateNumbers(now);
        var (zoomFactor, textFactor) = (Troop.ZoomFactor, Troop.ScreenFactor);
        foreach (var (born, target, _, area, text) in _actives)
        {
            text.UpdateTime((float)((now - born) / LifeSeconds), zoomFactor, textFactor);
            KeepInSight(text, area.Size, FieldObjectManager.Instance.GetFieldObject(target) is City);
        }
    }

    // The camera may have moved since the number appeared. So this moves the number away from the menus, and a city's number also below the
    // portraits. A number outside the screen stays where it is. A stage of an adventure has no menus, so nothing is moved there.
    private void KeepInSight(WorldSpaceDamageText text, Vector2 size, bool isOfCity)
    {
        if (Lens.Main is not { } lens || AdventureFieldStateMachine.Current is not null)
            return;
        var (point, unit) = (lens.ToScreen(text.Owner.Position), UIManager.Instance.RootCanvas.Scale);
        if (point.Y >= Screen.Size.Y || point.X >= Screen.Size.X)
            return;
        var area = Area.Around(point, size);
        var drop = HudRim.DropBelow(area, unit);
        if (isOfCity)
        {
            var letters = new Vector2(size.X, size.X / text.Length * DigitHeight);
            drop += FightCover.Current.DropBelowPortraits(Area.Around(point - new Vector2(0, drop), letters));
        }
        var step = _troops.OrNull()?.StepBeside(area with { Y = area.Y - drop }, 0) ?? 0;
        if (drop > 0 || step > 0)
            text.Owner.Position = CameraManager.Instance.ScreenToFieldPoint(point - new Vector2(step, drop));
    }

    private void CreateNumbers(double now)
    {
        var settings = DamageTextResource.Instance;
        var made = 0;
        for (var i = 0; i < _requests.Count; )
        {
            var request = _requests[i];
            if (!CanShowLosses(request.TargetId))
            {
                _requests[i] = request with { Since = now };
                i++;
                continue;
            }
            var isNews = now - request.Since < MostWaitSeconds;
            var hasRoom = HasRoom(request);
            if (isNews && (made == settings.OneFrameCreationCount || !hasRoom && !IsBeaten(request.TargetId)))
            {
                i++;
                continue;
            }
            _requests.RemoveAt(i);
            if (
                !isNews
                || !hasRoom
                || request.Target.View is not { } view
                || ObjectPool.Take(settings.DamageTextTemplate, Owner)?.Find<WorldSpaceDamageText>() is not { } text
            )
                continue;
            _troops = UIAdvancedTroop.OfMainScreen;
            text.SetText(request.Amount, request.Look, request.Color);
            var (place, area) = FindPlace(view, request.Look, text.Length);
            text.Place(place, view.BattleSide);
            _actives.Enqueue((now, request.TargetId, request.Look, area, text));
            made++;
        }
    }

    // Whether the object's losses may show yet. The server counts losses before the player sees the blows: while the attackers are still on
    // their way to the walls, while an army's drawings still load, or while a dragon still draws breath.
    private static bool CanShowLosses(long id) =>
        FieldObjectManager.Instance.GetFieldObject(id) switch
        {
            BattleTroop troop => troop.IsStruck,
            City { FieldObjectData.Attackers: { Count: > 0 } attackers } => attackers.Any(static one =>
                FieldObjectManager.Instance.GetFieldObject(one) is not BattleTroop { HasComeUp: false }
            ),
            _ => true,
        };

    // Whether a troop has no soldiers left. Its last numbers do not wait: if there is no room for one, it is dropped.
    private static bool IsBeaten(long id) =>
        FieldObjectManager.Instance.GetFieldObject(id) is Troop { TroopObjectData.CurSoldierAmount: <= 0 };

    // Whether the number may show now. It must wait while the object shows another number of the same kind: a loss, a heal or a shield.
    private bool HasRoom(in Request request)
    {
        foreach (var (_, target, look, _, _) in _actives)
            if (target == request.TargetId && (look == request.Look || look.IsDamage && request.Look.IsDamage))
                return false;
        return true;
    }

    // Returns the number's position on the map, and the part of the screen that the number takes while it rises. An army's numbers begin
    // beside one of its figures, those of a single monster, a city or another place at `BattleTop`.
    private (Vector2 Place, Area Area) FindPlace(FieldObjectBase view, DamageTextResource.Look look, int length)
    {
        var middle = MathUtil.SwizzleXY(view.Centre.Position);
        var top = middle + view.BattleTop + look.Offset * new Vector2(view.BattleSide, 1) * Troop.ZoomFactor;
        if (Lens.Main is not { } lens)
            return (top, default);
        var pixels = lens.ToScreen(new Vector3(middle + Vector2.UnitX, 0)).X - lens.ToScreen(new Vector3(middle, 0)).X;
        var glyph = DamageTextResource.Instance.Spacing * look.DefaultScale * Troop.ScreenFactor * pixels;
        var size = new Vector2(glyph * length, glyph * DigitHeight + look.Rise * Troop.ZoomFactor * pixels);
        var wanted = AreaOver(lens.ToScreen(new Vector3(top, 0)) - new Vector2(0, glyph * DigitHeight / 2), size);
        var area = view is Troop { TroopAppearance.AllTroopers.Count: > 1 } troop
            ? FindPlaceOver(lens, troop, look, wanted)
            : FindPlaceNear(wanted, view is City city ? city.FindCover(lens).Temple : default);
        var middleOfText = area.Min + new Vector2(size.X, glyph * DigitHeight) / 2;
        return (MathUtil.SwizzleXY(CameraManager.Instance.ScreenToFieldPoint(middleOfText)), area);
    }

    // Returns an area near `wanted` where the number touches no portrait or other number, and hides little of a city's keep.
    private Area FindPlaceNear(in Area wanted, in Area keep)
    {
        var (best, least, unit) = (wanted, float.MaxValue, UIManager.Instance.RootCanvas.Scale);
        for (var down = 0; down <= SearchStepsDown; down++)
        for (var aside = -SearchStepsAside; aside <= SearchStepsAside; aside++)
        {
            var way = new Vector2(aside, -down) * SearchStep * wanted.Size;
            var area = Area.Between(wanted.Min + way, wanted.Max + way);
            var cost =
                way.Length() / (100 * unit) * DistanceCost
                + HiddenKeepCost * FightCover.PartOf(area, keep)
                + MeasureSigns(area, unit, TouchedPortraitCost);
            if (cost < least)
                (least, best) = (cost, area);
        }
        return best;
    }

    // Returns an area of the screen for a number beside one of the troop's figures: for a loss near the army's front, for a heal or a
    // shield near its middle.
    private Area FindPlaceOver(Lens lens, Troop troop, DamageTextResource.Look look, in Area otherwise)
    {
        var (shown, size, best) = (troop.TroopAppearance!, otherwise.Size, otherwise);
        var ahead = look.IsDamage ? TroopAppearance.Turned(Vector2.UnitY, troop.GetDirectionDegree()) * shown.Front : Vector2.Zero;
        var wanted = lens.ToScreen(troop.Centre.Position + new Vector3(ahead * troop.Centre.Scale.X, 0));
        var (least, unit) = (float.MaxValue, UIManager.Instance.RootCanvas.Scale);
        var isMelee = look.IsDamage && HasFighters(shown);
        foreach (var figure in shown.AllTroopers)
        {
            if (figure.Leads || isMelee && !figure.Role.IsLocked || shown is TroopAppearanceBattle storming && storming.IsAtWall(figure))
                continue;
            var body = FightCover.FindBody(lens, troop, figure);
            var way = Vector2.Distance(body.Centre, wanted) / (100 * unit) * DistanceCost;
            foreach (var start in Starts)
            {
                if (way >= least)
                    break;
                var foot = new Vector2(body.Centre.X + troop.BattleSide * start.X * size.X, body.Top - start.Y * body.Height);
                var area = AreaOver(foot, size);
                var cost = way + HiddenFigureCost * FightCover.Current.MeasureHidden(lens, area) + MeasureSigns(area, unit);
                if (cost < least)
                    (least, best) = (cost, area);
            }
        }
        return best;
    }

    // Whether any figure but a leader fights an enemy face to face at the front.
    private static bool HasFighters(TroopAppearance shown)
    {
        foreach (var figure in shown.AllTroopers)
            if (figure is { Role.IsLocked: true, Leads: false })
                return true;
        return false;
    }

    private static Area AreaOver(Vector2 foot, Vector2 size) => new(foot.X - size.X / 2, foot.Y, size.X, size.Y);

    private float MeasureSigns(in Area area, float unit, float touchedPortraitCost = 0)
    {
        var portraits = FightCover.Current.MeasurePortraits(area.Grown(SignGap * unit));
        var hidden = portraits > 0 ? touchedPortraitCost + HiddenPortraitCost * portraits : 0;
        foreach (var (_, _, _, other, _) in _actives)
            if (other.Grown(SignGap * unit).Overlaps(area))
                hidden += HiddenNumberCost;
        return AdventureFieldStateMachine.Current is null && FightCover.Current.IsBelowMenus(area, unit)
            ? hidden + BehindMenusCost
            : hidden;
    }
}
