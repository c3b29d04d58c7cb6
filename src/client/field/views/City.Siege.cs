using System.Numerics;
using Engine;

namespace Verdanth;

// Ladders, a ram and a breach on each side from which a city is attacked. They are left for a while when the fight is over, and smoke.
public sealed partial class City
{
    private const string WorksTemplate = "SiegeWorks";
    private const double SecondsLeft = 12;

    // Of its width, what ladders and ram take before its walls.
    private const float WorksRoom = 0.2f;

    // On the left and on the right; null where there are none.
    private readonly SceneObject?[] _works = new SceneObject?[2];
    private readonly double[] _worksUntil = new double[2];

    public override float BattleReach => base.BattleReach + Width * WorksRoom;

    private void UpdateSiege()
    {
        if (ShowsEffects && !IsDeinitializing && CityObjectData is { IsInBattle: true } city)
            foreach (var id in city.Attackers)
                if (FieldObjectManager.Instance.GetFieldObject(id) is BattleTroop { TroopAppearance: not null } troop && troop.IsInBattle())
                    BringWorks(troop);
        for (var side = 0; side < _works.Length; side++)
            if (_works[side] is not null && (!ShowsEffects || IsDeinitializing || GameClock.Time > _worksUntil[side]))
                TakeWorks(side);
    }

    private void BringWorks(BattleTroop troop)
    {
        var isRight = troop.Centre.Position.X >= Owner.Position.X;
        var side = isRight ? 1 : 0;
        _worksUntil[side] = GameClock.Time + SecondsLeft;
        if (_works[side] is not null || ObjectPool.Take(WorksTemplate, Model) is not { } works)
            return;
        _works[side] = works;
        var drawing = works.FindBelow<WorldSprite>()!;
        (drawing.Mirror, drawing.Banner) = (!isRight, troop.CampColor);
        foreach (var part in works.Children)
            part.LocalPosition = part.LocalPosition with { X = MathF.Abs(part.LocalPosition.X) * (isRight ? 1 : -1) };
    }

    private void TakeWorks(int side)
    {
        ObjectPool.Keep(_works[side]!);
        _works[side] = null;
    }
}
