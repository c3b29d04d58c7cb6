using System.Numerics;

namespace Verdanth;

// Shows the siege of a city at each wall that is attacked. The siege works stay for a while after the fight, with a smoking breach.
public sealed partial class City
{
    private const string WorksTemplate = "SiegeWorks";

    // How long the siege works stay after the fight.
    private const double WorksStaySeconds = 14;

    // Where damage numbers appear when the besiegers come from the left: over the roofs on the left side. The position is given from the
    // city's middle, as shares of half the width and half the depth within the walls.
    private static readonly Vector2 OverRoofs = new(-0.5f, 1);

    // The fire reaches `Stage` when the city's defence has sunk to the share `Left`, from 0 to 1.
    private static readonly (float Left, FireStage Stage)[] StagesByDefence =
    [
        (0.25f, FireStage.Town),
        (0.5f, FireStage.Houses),
        (0.8f, FireStage.Roofs),
    ];

    // How the fire dies down after the fight. It sinks to `Stage` when the share `Part` of `WorksStaySeconds` has passed.
    private static readonly (float Part, FireStage Stage)[] StagesAfterFight =
    [
        (0.3f, FireStage.Houses),
        (0.55f, FireStage.Roofs),
        (0.78f, FireStage.Out),
    ];

    // A wall breaks when the city's defence has sunk to this share, from 0 to 1.
    private const float BreachDefence = 0.7f;

    // Soldiers before a city's walls are drawn smaller than in the field, so that the towers stand above them. Their scale is this number
    // times the city's width in cells, within the limits below.
    private const float SoldierSizePerCell = 0.0365f;
    private const float LeastSoldierSize = 0.66f;
    private const float MostSoldierSize = 0.88f;

    // The siege works on the left and on the right; null where there are none.
    private readonly SiegeWorks?[] _works = new SiegeWorks?[2];

    // When the left wall and the right wall were last attacked, in seconds of `GameClock.Time`.
    private readonly double[] _attackedAt = new double[2];

    // The stage of the fire that the besiegers have set. It goes out before the siege works are removed.
    private FireStage _siegeFire;

    /// <summary>Half the width and half the depth of the ground within the city's walls, which form a diamond.</summary>
    public Vector2 Walls => Reach;

    /// <summary>The scale of the soldiers on both sides of the city's walls.</summary>
    public float BesiegersSize => Math.Clamp(Width * SoldierSizePerCell, LeastSoldierSize, MostSoldierSize);

    public override int BattleSide => _works[1] is { HasRam: true } ? -1 : 1;

    /// <summary>
    /// Where damage numbers rise from: behind the wall that is attacked, so that they don't cover the ladders and the men on them.
    /// </summary>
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
            if (!ShowsEffects || IsDeinitializing || since > WorksStaySeconds)
                RemoveWorks(side);
            else if (since > 0 && works.IsStormed)
                works.Leave(isBeaten: false);
            else if (since > WorksStaySeconds - SiegeWorks.VanishSeconds)
                works.Vanish();
        }
        SpreadFire();
    }

    private void SpreadFire()
    {
        var stage = FireStage.Out;
        if (Array.Exists(_works, static works => works is not null))
            stage = _siegeFire;
        var since = GameClock.Time - Math.Max(_attackedAt[0], _attackedAt[1]);
        foreach (var (part, most) in StagesAfterFight)
            if (since > part * WorksStaySeconds && stage > most)
                stage = most;
        if (CityObjectData is { IsInBattle: true } city && Array.Exists(_works, static works => works is { IsStormed: true }))
            foreach (var (left, worst) in StagesByDefence)
                if (city.GetHpRatio() <= left && stage < worst)
                    stage = worst;
        // Even if one blow destroys much of the defence, only the roofs burn at first. The fire spreads from there.
        if (_siegeFire < FireStage.Roofs && stage > FireStage.Roofs)
            stage = FireStage.Roofs;
        if (stage == _siegeFire)
            return;
        var burnsDown = stage < _siegeFire && ShowsEffects && !IsDeinitializing;
        _siegeFire = stage;
        ShowWallEffect(burnsDown);
    }

    private void BringWorks(BattleTroop troop)
    {
        var side = SideOf(troop);
        BringWorks(troop, side, hasRam: true);
        if (troop.TakesBothWalls)
            BringWorks(troop, 1 - side, hasRam: false);
        if (CityObjectData?.GetHpRatio() <= BreachDefence)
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
            works?.FitSoldiers(Troop.ZoomFactor * BesiegersSize / Size);
    }

    /// <summary>Ends the siege by an army that is beaten before the city's walls. The defenders stay on the walls.</summary>
    public void Repel(BattleTroop troop)
    {
        for (var side = 0; side < _works.Length; side++)
            if (_works[side] is { IsStormed: true } works && (side == SideOf(troop) || troop.TakesBothWalls))
                works.Leave(isBeaten: true);
    }

    private int SideOf(BattleTroop troop) => troop.Centre.Position.X >= Owner.Position.X ? 1 : 0;

    private void RemoveWorks(int side)
    {
        _works[side]!.Stop();
        ObjectPool.Keep(_works[side]!.Owner);
        _works[side] = null;
    }
}
