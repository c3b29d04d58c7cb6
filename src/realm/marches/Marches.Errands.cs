using System.Numerics;

namespace Realm;

/// <summary>
/// Checks again and again whether the targets of troops, rallies, carriages and scouts are still what they were at the departure. A fight
/// ends as soon as its attacker may no longer attack the target.
/// </summary>
internal sealed partial class Marches
{
    /// <summary>An object that is found at most this many map units from an earlier position counts as the same object.</summary>
    public const float SamePlace = 1;

    /// <summary>Returns an errand with the target's present state; null without a target, as for open ground.</summary>
    public Errand? Plan(CityData home, FieldObjectData? target) =>
        target is null
            ? null
            : new Errand
            {
                Home = home,
                TargetId = target.objectId,
                Place = target.position,
                IsFriendly = IsFriendly(home, target),
                HolderName = NameHolder(target),
            };

    /// <summary>
    /// Returns why the errand can no longer be done, or null when it still can. `start` is when a gathering rally sets out; null for all
    /// others.
    /// </summary>
    public ERallyDisperseReason? WhyInVain(Errand errand, DateTime? start = null)
    {
        if (map.Find(errand.TargetId) is not { } target)
            return ERallyDisperseReason.NoneTarget;
        if (target is not (UserTroopData or RallyObjectData) && Vector2.Distance(target.position, errand.Place) > SamePlace)
            return ERallyDisperseReason.TargetTeleport;
        if (TroopAt(target) is { } troop && !BattleFeature.AreEnemies(troop, errand.Home.characterId, errand.Home.allianceId))
            return ERallyDisperseReason.BecomeSameAlliance;
        var isFriendly = IsFriendly(errand.Home, target);
        if (errand.IsFriendly && !isFriendly)
            return ERallyDisperseReason.ChangeOwnership;
        if (isFriendly && !errand.IsFriendly)
            return ERallyDisperseReason.BecomeSameAlliance;
        if (isFriendly)
            return null;
        if (realm.Feature<SiegeFeature>().IsProtected(target, start) || !realm.Feature<SeasonFeature>().CanReach(errand.Home, target))
            return ERallyDisperseReason.TargetNotSuitableStateRallyTarget;
        return target is CityData { usingPeaceShield: true } ? ERallyDisperseReason.UsedPeaceShield : null;
    }

    /// <summary>
    /// Returns who holds the target: a ruler, or an alliance, for which the character id is 0. Null when nobody holds it.
    /// </summary>
    public (long CharacterId, long AllianceId, string Name)? HolderOf(FieldObjectData target) =>
        (target is GatherObjectData point ? map.Find(point.troopObjectId) : target) switch
        {
            CityData city => (city.characterId, city.allianceId, city.characterName),
            UserTroopData troop => (troop.characterId, troop.allianceId, troop.characterName),
            RallyObjectData rally => (rally.characterId, rally.allianceId, rally.characterName),
            { } place when StationFeature.AllianceOf(place) is not 0 and var id => (0, id, realm.Alliances.Find(id)?.Name ?? ""),
            _ => null,
        };

    /// <summary>Returns the name of the ruler or alliance that holds the target; empty when nobody does.</summary>
    public string NameHolder(FieldObjectData target) => HolderOf(target)?.Name ?? "";

    /// <summary>Returns the target itself when it is a troop, or the troop that gathers at the target.</summary>
    public UserTroopData? TroopAt(FieldObjectData target) =>
        (target is GatherObjectData point ? map.Find(point.troopObjectId) : target) as UserTroopData;

    /// <summary>Whether the target belongs to the alliance of the city `home`, and is not that city itself.</summary>
    public static bool IsFriendly(CityData home, FieldObjectData? target) =>
        target != home && home.allianceId != 0 && StationFeature.AllianceOf(target) == home.allianceId;

    // A city that has joined the troop's alliance since the departure is no target any more, but other places of the alliance take the
    // troop in.
    private bool IsInVain(March march) =>
        march.Errand is { } errand
        && WhyInVain(errand) is { } reason
        && (reason != ERallyDisperseReason.BecomeSameAlliance || map.Find(errand.TargetId) is CityData);

    // Sends troops home whose target city has moved, or whose target may no longer be fought. A rally checks its army's target itself.
    private void AskAgain(CityData? moved = null)
    {
        var battles = realm.Feature<BattleFeature>();
        foreach (var march in All.Where(static march => march is { Rally: null, Errand: not null }).ToArray())
        {
            var errand = march.Errand!;
            var isConcerned =
                battles.Attacks(march, errand.TargetId) || march.Move.state == EMoveState.Move && errand.TargetId == moved?.objectId;
            if (isConcerned && errand.TargetId != march.Home.objectId && WhyInVain(errand) is not null)
                TurnBack(march);
        }
    }
}
