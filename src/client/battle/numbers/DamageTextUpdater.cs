using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// Makes the numbers of all fights and takes each away after a second. A side shows one at a time: what it loses meanwhile waits, and is added
/// up.
/// </summary>
public sealed class DamageTextUpdater : ComponentSingleton<DamageTextUpdater>
{
    // Whoever has waited too long is no news any more.
    private const double LifeSeconds = 1,
        MostWait = 3;

    // Units of the canvas: what one takes there.
    private static readonly Vector2 NumberSize = new(100, 44);

    // Units of the formation around a number in which no other one of its kind stands.
    private static readonly Vector2 Room = new(8.5f, 7);

    private record struct Request(
        long TargetId,
        double Since,
        long Amount,
        Vector2 Place,
        int Side,
        DamageTextResource.Look Look,
        Color Color
    );

    // The oldest first.
    private readonly List<Request> _requests = new(100);
    private readonly Queue<(double Born, Request What, WorldSpaceDamageText Text)> _actives = new(100);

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
        var isOwnLoss = floater is { Node.Category: EBattleFloatingCategory.NormalAttack, Relationship: ERelationship.Me };
        var place = MathUtil.SwizzleXY(view.Centre.Position) + view.BattleTop;
        var request = new Request(
            view.GetObjectId(),
            GameClock.Time,
            floater.Amount,
            place,
            view.BattleSide,
            look,
            isOwnLoss ? settings.OwnLossTextColor : look.TextColor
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
        foreach (var (born, _, text) in _actives)
        {
            text.UpdateTime((float)((now - born) / LifeSeconds), zoomFactor, textFactor);
            KeepOffMenus(text);
        }
    }

    // Fights beyond the screen keep theirs, and in a stage there are none.
    private void KeepOffMenus(WorldSpaceDamageText text)
    {
        if (Lens.Main is not { } lens || AdventureFieldStateMachine.Current is not null)
            return;
        var (point, unit) = (lens.ToScreen(text.Owner.Position), UIManager.Instance.RootCanvas.Scale);
        if (point.Y >= Screen.Size.Y || point.X >= Screen.Size.X)
            return;
        var area = Area.Around(point, NumberSize * unit);
        var drop = HudRim.DropBelow(area, unit);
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
            var isNews = now - request.Since < MostWait;
            var hasRoom = HasRoom(request);
            if (isNews && (made == settings.OneFrameCreationCount || !hasRoom && !IsBeaten(request.TargetId)))
            {
                i++;
                continue;
            }
            _requests.RemoveAt(i);
            if (!isNews || !hasRoom || ObjectPool.Take(settings.DamageTextTemplate, Owner)?.Find<WorldSpaceDamageText>() is not { } text)
                continue;
            _troops = UIAdvancedTroop.OfMainScreen;
            text.SetText(request.Amount, request.Place, request.Side, request.Look, request.Color);
            _actives.Enqueue((now, request, text));
            made++;
        }
    }

    // Who counts none any more loses nothing later.
    private static bool IsBeaten(long id) =>
        FieldObjectManager.Instance.GetFieldObject(id) is Troop { TroopObjectData.CurSoldierAmount: <= 0 };

    // Losses share one lane; what heals and what shields have their own.
    private bool HasRoom(in Request request)
    {
        var room = Room * Troop.ZoomFactor;
        foreach (var (_, other, _) in _actives)
        {
            if (other.Look != request.Look && !(other.Look.IsDamage && request.Look.IsDamage))
                continue;
            var way = Vector2.Abs(other.Place - request.Place);
            if (way.X < room.X && way.Y < room.Y)
                return false;
        }
        return true;
    }
}
