using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// Makes the numbers of all fights and takes each away after a second. A troop shows one at a time: what it loses meanwhile waits, and is added
/// up. Each rises from one of those whom the enemy strikes, where it hides the fewest.
/// </summary>
public sealed class DamageTextUpdater : ComponentSingleton<DamageTextUpdater>
{
    // Whoever has waited too long is no news any more.
    private const double LifeSeconds = 1;
    private const double MostWait = 3;

    // A glyph's height by the way to the next one.
    private const float Tallness = 2;

    // Where a number begins, as seen from who is struck: of its own width to his side of the fight, and of his height below his head.
    private static readonly Vector2[] Starts = [new(0.1f, 0), new(0.5f, 0.2f), new(0.65f, 0.6f)];

    // Of its own width and height, and so many times to either side and down: where a place's number looks for room.
    private static readonly Vector2 Step = new(0.25f, 0.5f);
    private const int StepsAside = 8;
    private const int StepsDown = 2;

    // What keeps a number from a place: to hide a figure, a city's keep with its flag, a portrait or to touch one, to hide another number or to lie below
    // the menus, and each 100 units of the canvas to where both sides meet.
    private const float HidesFigure = 1;
    private const float HidesKeep = 2;
    private const float HidesPortrait = 3;
    private const float TouchesPortrait = 1;
    private const float HidesNumber = 4;
    private const float IsBelowMenus = 10;
    private const float IsFarAway = 0.5f;

    // Two numbers side by side would read as one, and a number beside a name as a part of it: units of the canvas between them.
    private const float Apart = 16;

    // Strangers' losses wear their colour, so much lighter.
    private const float Lightness = 0.45f;

    private record struct Request(ViewRef Target, long TargetId, double Since, long Amount, DamageTextResource.Look Look, Color Color);

    // The oldest first.
    private readonly List<Request> _requests = new(100);

    // `Area` is what it takes of the screen while it rises.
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

    /// <summary>A number rises there now.</summary>
    public bool Covers(in Area sign)
    {
        foreach (var (_, _, _, area, _) in _actives)
            if (area.Overlaps(sign))
                return true;
        return false;
    }

    // The player's side has a colour of its own, and strangers who fight each other have theirs.
    private static Color FindLossColor(FieldObjectBase view, ERelationship relationship, DamageTextResource.Look look) =>
        relationship is ERelationship.Me or ERelationship.Ally ? DamageTextResource.Instance.OwnLossTextColor
        : view is Troop troop && !view.ConcernsPlayer() ? Color.Mix(troop.CampColor, Color.White, Lightness)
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

    // The camera may have moved, and a city's portraits with it: its numbers go below them. Fights beyond the screen keep theirs, and in a stage
    // there are no menus.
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
            var letters = new Vector2(size.X, size.X / text.Length * Tallness);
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
            if (!HasMet(request.TargetId))
            {
                _requests[i] = request with { Since = now };
                i++;
                continue;
            }
            var isNews = now - request.Since < MostWait;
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

    // The server counts losses while an army is still on its way to the walls, waits for its pictures, or sees a dragon draw breath.
    private static bool HasMet(long id) =>
        FieldObjectManager.Instance.GetFieldObject(id) switch
        {
            BattleTroop troop => troop.IsStruck,
            City { FieldObjectData.Attackers: { Count: > 0 } attackers } => attackers.Any(static one =>
                FieldObjectManager.Instance.GetFieldObject(one) is not BattleTroop { HasComeUp: false }
            ),
            _ => true,
        };

    // Who counts none any more loses nothing later.
    private static bool IsBeaten(long id) =>
        FieldObjectManager.Instance.GetFieldObject(id) is Troop { TroopObjectData.CurSoldierAmount: <= 0 };

    // Losses share one lane; what heals and what shields have their own.
    private bool HasRoom(in Request request)
    {
        foreach (var (_, target, look, _, _) in _actives)
            if (target == request.TargetId && (look == request.Look || look.IsDamage && request.Look.IsDamage))
                return false;
        return true;
    }

    // On the map, and what it takes of the screen from there on. A place's numbers begin where it says, and so do those of a single beast.
    private (Vector2 Place, Area Area) FindPlace(FieldObjectBase view, DamageTextResource.Look look, int length)
    {
        var middle = MathUtil.SwizzleXY(view.Centre.Position);
        var top = middle + view.BattleTop + look.Offset * new Vector2(view.BattleSide, 1) * Troop.ZoomFactor;
        if (Lens.Main is not { } lens)
            return (top, default);
        var pixels = lens.ToScreen(new Vector3(middle + Vector2.UnitX, 0)).X - lens.ToScreen(new Vector3(middle, 0)).X;
        var glyph = DamageTextResource.Instance.Spacing * look.DefaultScale * Troop.ScreenFactor * pixels;
        var size = new Vector2(glyph * length, glyph * Tallness + look.Rise * Troop.ZoomFactor * pixels);
        var wanted = AreaOver(lens.ToScreen(new Vector3(top, 0)) - new Vector2(0, glyph * Tallness / 2), size);
        var area = view is Troop { TroopAppearance.AllTroopers.Count: > 1 } troop
            ? FindPlaceOver(lens, troop, look, wanted)
            : FindPlaceNear(wanted, view is City city ? city.FindCover(lens).Temple : default);
        var middleOfText = area.Min + new Vector2(size.X, glyph * Tallness) / 2;
        return (MathUtil.SwizzleXY(CameraManager.Instance.ScreenToFieldPoint(middleOfText)), area);
    }

    // Where it touches no portrait and no other number, and hides little of a city's keep.
    private Area FindPlaceNear(in Area wanted, in Area keep)
    {
        var (best, least, unit) = (wanted, float.MaxValue, UIManager.Instance.RootCanvas.Scale);
        for (var down = 0; down <= StepsDown; down++)
        for (var aside = -StepsAside; aside <= StepsAside; aside++)
        {
            var way = new Vector2(aside, -down) * Step * wanted.Size;
            var area = Area.Between(wanted.Min + way, wanted.Max + way);
            var cost =
                way.Length() / (100 * unit) * IsFarAway
                + HidesKeep * FightCover.PartOf(area, keep)
                + MeasureSigns(area, unit, TouchesPortrait);
            if (cost < least)
                (least, best) = (cost, area);
        }
        return best;
    }

    // Losses rise where both sides meet, and help from the army's middle.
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
            var way = Vector2.Distance(body.Centre, wanted) / (100 * unit) * IsFarAway;
            foreach (var start in Starts)
            {
                if (way >= least)
                    break;
                var foot = new Vector2(body.Centre.X + troop.BattleSide * start.X * size.X, body.Top - start.Y * body.Height);
                var area = AreaOver(foot, size);
                var cost = way + HidesFigure * FightCover.Current.MeasureHidden(lens, area) + MeasureSigns(area, unit);
                if (cost < least)
                    (least, best) = (cost, area);
            }
        }
        return best;
    }

    // Where both sides meet, beside who leads.
    private static bool HasFighters(TroopAppearance shown)
    {
        foreach (var figure in shown.AllTroopers)
            if (figure is { Role.IsLocked: true, Leads: false })
                return true;
        return false;
    }

    private static Area AreaOver(Vector2 foot, Vector2 size) => new(foot.X - size.X / 2, foot.Y, size.X, size.Y);

    private float MeasureSigns(in Area area, float unit, float touchesPortrait = 0)
    {
        var portraits = FightCover.Current.MeasurePortraits(area.Grown(Apart * unit));
        var hidden = portraits > 0 ? touchesPortrait + HidesPortrait * portraits : 0;
        foreach (var (_, _, _, other, _) in _actives)
            if (other.Grown(Apart * unit).Overlaps(area))
                hidden += HidesNumber;
        return AdventureFieldStateMachine.Current is null && FightCover.Current.IsBelowMenus(area, unit) ? hidden + IsBelowMenus : hidden;
    }
}
