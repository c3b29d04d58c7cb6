namespace Verdanth;

/// <summary>
/// Shows a short line for each troop that marches at the player but is still too far away to be loaded. It tells from which side the troop
/// comes.
/// </summary>
public sealed partial class SpatialUIManager
{
    // The lines that show from which side distant troops come, by the id of their troop.
    private readonly Dictionary<long, (SpatialPathUI Line, ERelationship Relationship, long TargetId)> _pathOutViewport = [];

    [Listed]
    public bool ContainPathOutViewport(long troopId) => _pathOutViewport.ContainsKey(troopId);

    /// <summary>
    /// Adds a line for each troop that marches at the player and is not loaded yet. Removes the lines of all other troops.
    /// </summary>
    public void UpdatePathOutViewport()
    {
        var ended = _pathOutViewport.Keys.ToList();
        foreach (var (troop, targetId) in FindUnseenApproaches())
        {
            ended.Remove(troop.objectId);
            ShowPathOutViewport(troop, targetId);
        }
        ended.ForEach(RemovePathOutViewport);
    }

    private static IEnumerable<(TargetOnMeDetailData Troop, long TargetId)> FindUnseenApproaches()
    {
        var isAtHome = SocialServerManager.Instance.SocialState == SocialServerManager.ESocialState.World;
        if (!isAtHome || !FieldGame.Current.CanSpawn(EFieldObjectDataType.Field))
            yield break;
        var myName = MyCharacterContextManager.Instance.MyCharacterContextData?.Name;
        foreach (var summary in MyTroopContextMananger.Instance.LatestTroopTargetSummaryData.Values)
        {
            var coming = summary.targetOnMeDetail ?? [];
            // If one of the player's troops marches at the same target, the target is not the player's own, but a monster, for example.
            // Other troops that march at it are no danger to the player and get no line.
            if (summary is not CitySummaryData && coming.Exists(troop => troop.characterName == myName))
                continue;
            foreach (var troop in coming)
            {
                var isLoaded = FieldObjectContextManager.Instance.GetFieldObject(troop.objectId) is not null;
                if (!isLoaded && troop.characterName != myName && troop.path is { Count: > 1 })
                    yield return (troop, summary.objectId);
            }
        }
    }

    private void ShowPathOutViewport(TargetOnMeDetailData troop, long targetId)
    {
        var isAlly = troop.allianceId != 0 && AllianceManager.IsMyAlliance(troop.allianceId);
        var relationship = isAlly ? ERelationship.Ally : ERelationship.Enemy;
        if (_pathOutViewport.TryGetValue(troop.objectId, out var shown) && (shown.Relationship, shown.TargetId) == (relationship, targetId))
            return;
        RemovePathOutViewport(troop.objectId);
        if (GetPathRender(relationship) is not { } line)
            return;
        var sizes = FieldObjectResource.Instance;
        var end = troop.path[^1];
        var start = end - Geometry.Direction(end - troop.path[0]) * sizes.PathSizeOutViewport;
        line.DrawPath([start, end], sizes.DestinationRadiusOutViewport, withFade: false);
        _pathOutViewport[troop.objectId] = (line, relationship, targetId);
    }

    private void RemovePathOutViewport(long troopId)
    {
        if (_pathOutViewport.Remove(troopId, out var shown))
            shown.Line.ClearAndKeep().Forget();
    }
}
