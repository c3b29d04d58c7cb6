using System.Numerics;
using NetworkMessage;

namespace Realm;

/// <summary>
/// What was true of a target at the departure is asked again, here for all who are on the way: troops, rallies, carriages and scouts. A fight
/// ends as soon as its attacker would no longer be let in.
/// </summary>
internal sealed partial class Marches
{
    /// <summary>What is found so near to where something was is taken for the same.</summary>
    public const float SamePlace = 1;

    /// <summary>Notes what is true of the target now; null for open ground.</summary>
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

    /// <summary>Null as long as the errand can be done.</summary>
    public ERallyDisperseReason? WhyInVain(Errand errand)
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
        if (realm.Feature<SiegeFeature>().IsProtected(target) || !realm.Feature<SeasonFeature>().CanReach(errand.Home, target))
            return ERallyDisperseReason.TargetNotSuitableStateRallyTarget;
        return target is CityData { usingPeaceShield: true } ? ERallyDisperseReason.UsedPeaceShield : null;
    }

    /// <summary>Whose a target is: a ruler's, or with a character id of 0 only an alliance's. Null for nobody's.</summary>
    public (long CharacterId, long AllianceId, string Name)? HolderOf(FieldObjectData target) =>
        (target is GatherObjectData point ? map.Find(point.troopObjectId) : target) switch
        {
            CityData city => (city.characterId, city.allianceId, city.characterName),
            UserTroopData troop => (troop.characterId, troop.allianceId, troop.characterName),
            RallyObjectData rally => (rally.characterId, rally.allianceId, rally.characterName),
            { } place when StationFeature.AllianceOf(place) is not 0 and var id => (0, id, realm.Alliances.Find(id)?.Name ?? ""),
            _ => null,
        };

    /// <summary>The name of that ruler or alliance; empty for nobody's.</summary>
    public string NameHolder(FieldObjectData target) => HolderOf(target)?.Name ?? "";

    /// <summary>The troop that the target is, or that gathers there.</summary>
    public UserTroopData? TroopAt(FieldObjectData target) =>
        (target is GatherObjectData point ? map.Find(point.troopObjectId) : target) as UserTroopData;

    /// <summary>The target belongs to the alliance of the city, and is not that itself.</summary>
    public static bool IsFriendly(CityData home, FieldObjectData? target) =>
        target != home && home.allianceId != 0 && StationFeature.AllianceOf(target) == home.allianceId;

    // A place that has fallen to the troop's alliance meanwhile takes the troop in.
    private bool IsInVain(March march) =>
        march.Errand is { } errand
        && WhyInVain(errand) is { } reason
        && (reason != ERallyDisperseReason.BecomeSameAlliance || map.Find(errand.TargetId) is CityData);

    // Whoever is on the way to a city that has moved turns back at once, and so does who fights for what is closed to him by now. A rally looks
    // after its army itself.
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
