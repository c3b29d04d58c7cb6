using System.Numerics;
using Engine;

namespace Verdanth;

// On each side from which a city is attacked. The breach is left for a while when the fight is over, and smokes.
public sealed partial class City
{
    private const string WorksTemplate = "SiegeWorks";
    private const double SecondsLeft = 14;

    // Of its reach: over the roofs on that side, when the besiegers come from the left.
    private static readonly Vector2 OverRoofs = new(-0.5f, 1);

    // What is left of the defence when the first roofs burn, when houses are burnt out, and when flames are everywhere.
    private static readonly (float Left, FireStage Stage)[] Losses =
    [
        (0.25f, FireStage.Town),
        (0.5f, FireStage.Houses),
        (0.8f, FireStage.Roofs),
    ];

    // When the fight is over its fire burns down: by how much of the time for which the siege's works are left.
    private static readonly (float Part, FireStage Stage)[] Embers =
    [
        (0.3f, FireStage.Houses),
        (0.55f, FireStage.Roofs),
        (0.78f, FireStage.Out),
    ];

    // And when a wall gives way.
    private const float BreachLeft = 0.7f;

    // Men are smaller before its walls than in the field, for each cell of its width, so that its towers stand above them.
    private const float SizeForCell = 0.0365f;
    private const float LeastSize = 0.66f;
    private const float MostSize = 0.88f;

    // On the left and on the right; null where there are none.
    private readonly SiegeWorks?[] _works = new SiegeWorks?[2];
    private readonly double[] _attackedAt = new double[2];

    // How far the besiegers' fire has come. It goes out with their works.
    private FireStage _stormed;

    /// <summary>Half the ground within its walls, which stand in a diamond.</summary>
    public Vector2 Walls => Reach;

    /// <summary>Of the men on both sides of its walls.</summary>
    public float BesiegersSize => Math.Clamp(Width * SizeForCell, LeastSize, MostSize);

    public override int BattleSide => _works[1] is { HasRam: true } ? -1 : 1;

    /// <summary>Behind the wall that is stormed, so that ladders and climbers are seen.</summary>
    public override Vector2 BattleTop => Reach * OverRoofs * new Vector2(BattleSide, 1);

    private void UpdateSiege()
    {
        if (ShowsEffects && !IsDeinitializing && CityObjectData is { IsInBattle: true } city)
            foreach (var id in city.Attackers)
                if (
                    FieldObjectManager.Instance.GetFieldObject(id)
                        is BattleTroop { TroopAppearance: not null, IsBroken: false, HasComeUp: true } troop
                    && troop.IsInBattle()
                )
                    BringWorks(troop);
        for (var side = 0; side < _works.Length; side++)
        {
            if (_works[side] is not { } works)
                continue;
            var since = GameClock.Time - _attackedAt[side];
            if (!ShowsEffects || IsDeinitializing || since > SecondsLeft)
                TakeWorks(side);
            else if (since > 0 && works.IsStormed)
                works.Leave(isBeaten: false);
            else if (since > SecondsLeft - SiegeWorks.VanishSeconds)
                works.Vanish();
        }
        SpreadFire();
    }

    private void SpreadFire()
    {
        var stage = FireStage.Out;
        if (Array.Exists(_works, static works => works is not null))
            stage = _stormed;
        var since = GameClock.Time - Math.Max(_attackedAt[0], _attackedAt[1]);
        foreach (var (part, most) in Embers)
            if (since > part * SecondsLeft && stage > most)
                stage = most;
        if (CityObjectData is { IsInBattle: true } city && Array.Exists(_works, static works => works is { IsStormed: true }))
            foreach (var (left, worst) in Losses)
                if (city.GetHpRatio() <= left && stage < worst)
                    stage = worst;
        // However mighty the blow, roofs burn first, and the fire spreads from there.
        if (_stormed < FireStage.Roofs && stage > FireStage.Roofs)
            stage = FireStage.Roofs;
        if (stage == _stormed)
            return;
        var dies = stage < _stormed && ShowsEffects && !IsDeinitializing;
        _stormed = stage;
        ShowWallEffect(dies);
    }

    private void BringWorks(BattleTroop troop)
    {
        var side = SideOf(troop);
        BringWorks(troop, side, hasRam: true);
        if (troop.TakesBothWalls)
            BringWorks(troop, 1 - side, hasRam: false);
        if (CityObjectData?.GetHpRatio() <= BreachLeft)
            _works[side]?.Break();
    }

    private void BringWorks(BattleTroop troop, int side, bool hasRam)
    {
        _attackedAt[side] = GameClock.Time;
        if (_works[side] is null)
        {
            _works[side] = ObjectPool.Take(WorksTemplate, Model)?.Find<SiegeWorks>();
            _works[side]?.Place(isRight: side == 1);
            FitWorks();
        }
        if (_works[side] is { } works && !(works.IsStormed && works.HasRam == hasRam))
            works.Storm(
                TroopResource.Instance.GetCampColor(RelationshipHelper.GetShownRelationship(FieldObjectData)),
                BattleTroop.GetGroundColor(GetWorldPosition()),
                hasRam
            );
    }

    private void FitWorks()
    {
        foreach (var works in _works)
            works?.Fit(Troop.ZoomFactor * BesiegersSize / Size);
    }

    /// <summary>An army is beaten before its walls.</summary>
    public void Repel(BattleTroop troop)
    {
        for (var side = 0; side < _works.Length; side++)
            if (_works[side] is { IsStormed: true } works && (side == SideOf(troop) || troop.TakesBothWalls))
                works.Leave(isBeaten: true);
    }

    private int SideOf(BattleTroop troop) => troop.Centre.Position.X >= Owner.Position.X ? 1 : 0;

    private void TakeWorks(int side)
    {
        _works[side]!.Stop();
        ObjectPool.Keep(_works[side]!.Owner);
        _works[side] = null;
    }
}
