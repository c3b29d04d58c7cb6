namespace Realm;

/// <summary>
/// Computer-played neighbours who have promised a player peace don't attack for a day, or until the player attacks them. They promise it in
/// a letter, in a personal chat, or when they are called by name in the kingdom's chat.
/// </summary>
internal sealed partial class RivalFeature
{
    private static readonly TimeSpan PeaceTime = TimeSpan.FromDays(1);

    /// <summary>Whether the computer-played neighbour has promised this player peace. Always false when `player` is null.</summary>
    public bool HasPeace(Player? player, long neighbourId) =>
        player is not null && player.Part<Feud>().Peace.GetValueOrDefault(neighbourId) > Realm.Now.UtcDateTime;

    /// <summary>
    /// Makes the computer-played neighbour keep peace for a day, ends its plan for revenge, and calls back its troops that march against
    /// the player.
    /// </summary>
    public void MakePeace(Player player, long neighbourId)
    {
        var feud = player.Part<Feud>();
        feud.Peace[neighbourId] = Realm.Now.UtcDateTime + PeaceTime;
        if (feud.CharacterId == neighbourId)
            feud.CharacterId = 0;
        foreach (var march in AttackersFrom(neighbourId, player).ToList())
            Map.Marches.GoHome(march);
    }

    /// <summary>
    /// Whether the computer-played neighbour's troops attack the player or are on their way to do so, or the neighbour's city was beaten a
    /// short while ago.
    /// </summary>
    public bool IsFighting(Player player, long neighbourId) =>
        AttackersFrom(neighbourId, player).Any()
        || Realm.People.NeighbourOf(neighbourId) is { } neighbour && Battles.IsSacked(neighbour.CityId);

    // Returns the computer-played neighbour's troops that march against the player or fight the player, without those that go home after
    // their present fight.
    private IEnumerable<March> AttackersFrom(long neighbourId, Player player) =>
        Map.Marches.All.Where(march =>
            march.Home.characterId == neighbourId
            && march is { Rally: null, IsDefeated: false, Errand: { IsFriendly: false } errand }
            && march.Then?.TargetId != march.Home.objectId
            && Map.Find(errand.TargetId) is { } target
            && Map.Marches.NameHolder(target) == player.Name
        );
}
