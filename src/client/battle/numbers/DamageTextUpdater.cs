using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Makes the numbers of all fights, a few in each frame, and takes each away after a second.</summary>
public sealed class DamageTextUpdater : ComponentSingleton<DamageTextUpdater>
{
    private const double LifeSeconds = 1;

    private readonly Queue<(long Amount, Vector2 Place, DamageTextResource.Look Look, Color Color)> _requests = new(100);

    // The oldest first.
    private readonly Queue<(double Born, WorldSpaceDamageText Text)> _actives = new(100);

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
        var place = MathUtil.SwizzleXY(view.Centre.Position) + new Vector2(0, view.BattleTop);
        _requests.Enqueue((floater.Amount, place, look, isOwnLoss ? settings.OwnLossTextColor : look.TextColor));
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
        var zoomFactor = Troop.ZoomFactor;
        foreach (var (born, text) in _actives)
            text.UpdateTime((float)((now - born) / LifeSeconds), zoomFactor);
    }

    private void CreateNumbers(double now)
    {
        var settings = DamageTextResource.Instance;
        for (var made = 0; made < settings.OneFrameCreationCount && _requests.TryDequeue(out var request); made++)
        {
            if (ObjectPool.Take(settings.DamageTextTemplate, Owner)?.Find<WorldSpaceDamageText>() is not { } text)
                continue;
            text.SetText(request.Amount, request.Place, request.Look, request.Color);
            _actives.Enqueue((now, text));
        }
    }
}
