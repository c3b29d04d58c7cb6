/*
 * Keeps the list of approaching troops in step with the server. `UpdateTargetOnMeData` drops,
 * updates and adds entries, and each `TroopComeToMe` signals its own changes before the object
 * raises its signals once for the whole update. `ResetBattles` empties the list without a signal
 * when the instance is reused.
 */
using System.Numerics;

namespace Verdanth;

/// <summary>The troops that march at the object.</summary>
public abstract partial class FieldObjectCommon
{
    public List<TroopComeToMe> TroopsComeToMe { get; } = [];

    public Signal<FieldObjectCommon> OnChangedTroopsComeToMe { get; } = new();

    /// <summary>
    /// A list is the complete state, while null means no news. With troops 1 and 2 known, a list of
    /// 2 and 3 removes 1, updates 2 and adds 3; an empty list removes them all.
    /// </summary>
    public void UpdateTargetOnMeData(List<TargetOnMeData>? targets)
    {
        if (targets is null)
            return;
        var hasChanged = TroopsComeToMe.RemoveAll(known => !targets.Exists(known.IsSameTroop)) > 0;
        foreach (var target in targets)
        {
            // `|=` runs `Update` even when a change is already noted; `||` would skip it and leave
            // old data.
            if (TroopsComeToMe.Find(known => known.IsSameTroop(target)) is { } known)
                hasChanged |= known.Update(target);
            else
            {
                TroopsComeToMe.Add(new TroopComeToMe(target));
                hasChanged = true;
            }
        }
        if (!hasChanged)
            return;
        OnChangedTroopsComeToMe.Raise(this);
        RaiseRelationShipChanged();
    }

    /// <summary>A troop that marches at the object.</summary>
    public sealed class TroopComeToMe(TargetOnMeData target)
    {
        public long ObjectId { get; } = target.objectId;
        public long AllianceId { get; private set; } = target.allianceId;

        /// <summary>The path of the troop's march, as the server last sent it.</summary>
        public List<Vector2> Path { get; private set; } = target.path;

        public Signal<TroopComeToMe> OnAllianceChanged { get; } = new();
        public Signal<TroopComeToMe> OnPathChanged { get; } = new();

        public bool IsSameTroop(TargetOnMeData target) => ObjectId == target.objectId;

        /// <summary>Takes over the server's newer data. Returns true when anything has changed.</summary>
        public bool Update(TargetOnMeData target)
        {
            var (isOtherAlliance, isOtherPath) = (AllianceId != target.allianceId, !IsSamePath(target.path));
            if (isOtherAlliance)
            {
                AllianceId = target.allianceId;
                // Listeners still see the old `Path` here, since it is replaced only afterwards.
                OnAllianceChanged.Raise(this);
            }
            if (isOtherPath)
            {
                Path = target.path;
                OnPathChanged.Raise(this);
            }
            return isOtherAlliance || isOtherPath;
        }

        /// <summary>
        /// Points are compared in order, so a reversed path counts as different. Equal counts keep
        /// the index within both lists.
        /// </summary>
        private bool IsSamePath(List<Vector2> path)
        {
            if (Path.Count != path.Count)
                return false;
            for (var i = 0; i < path.Count; i++)
                if (!Geometry.Same(Path[i], path[i]))
                    return false;
            return true;
        }
    }
}
