using DataCenter;
using BuffStep = DataCenter.FieldObjectMemorial.StatDataNode;

namespace Verdanth;

/// <summary>
/// The bonuses of memorials. The more memorials of a kind are awake, the higher is that kind's bonus. Only a limited number can be awake at
/// once. If the player locks a kind, its memorials are put to sleep last.
/// </summary>
public sealed partial class MemorialManager
{
    public const int MaximumDeactivationLockCount = MemorialRules.MostLocks;

    // The template ids of the kinds of memorials that the player has locked: when too many memorials are awake, those of a locked kind are
    // put to sleep last.
    private HashSet<int> _deactivationLockedMemorialTIds = [];

    private static DataCenter.FieldObjectMemorial.Root Kinds => DataContext.Tables.FieldObjectMemorial;

    public int GetActivationCountByMemorialTId(int kind) =>
        Memorials.Count(one => one.Node.TemplateId == kind && one.State == EMemorialState.Active);

    public int GetTotalActivationCount() => Memorials.Count(static one => one.State == EMemorialState.Active);

    /// <summary>Returns the bonus that the player now gets from this kind of memorial; null for a kind without bonuses.</summary>
    public BuffStep? GetMemorialActivationData(int kind) =>
        Kinds.GetDataNodeByIndex(kind) is { } row ? MemorialRules.GetStep(row, GetActivationCountByMemorialTId(kind)) : null;

    public int GetMemorialActivationLevel(int kind) => GetMemorialActivationData(kind)?.Level ?? 0;

    public bool IsMemorialDeactivationLocked(int kind) => _deactivationLockedMemorialTIds.Contains(kind);

    /// <summary>Asks the server to lock these kinds of memorials, so that they are put to sleep last, and to unlock all others.</summary>
    public async Task RequestMemorialDeactivationLock(List<int> kinds)
    {
        var reply = await NetworkManager.Instance.Send<SC_MEMORIAL_DEACTIVE_LOCK>(
            new CS_MEMORIAL_DEACTIVE_LOCK { candidateMemorialTIds = kinds }
        );
        if (reply is { result: EResultCS.Success, deactiveLockedMemorialTIds: var locked })
        {
            _deactivationLockedMemorialTIds = [.. locked];
            if (locked.Count == 0)
                UIToastManager.Instance.ShowToast("MemorialUnLock");
            else if (Kinds.GetDataNodeByIndex(locked[0]) is { } row)
                UIToastManager.Instance.ShowToastFormat("MemorialLock", StringTable.GetMemorialNameString(row.Id));
        }
        OnMemorialDataUpdated.Raise();
    }

    // Returns the bonus level of each kind of memorial that exists in this world.
    private Dictionary<int, int> GetLevels() =>
        Memorials.Select(static one => one.Node.TemplateId).Distinct().ToDictionary(static kind => kind, GetMemorialActivationLevel);

    private void ShowRisenLevels(Dictionary<int, int> before)
    {
        foreach (var (kind, oldLevel) in before)
        {
            var level = GetMemorialActivationLevel(kind);
            if (level > oldLevel && Kinds.GetDataNodeByIndex(kind) is { } row)
                UIToastManager.Instance.ShowToastFormat("MemorialBuffLevelUP", StringTable.GetMemorialNameString(row.Id), level);
        }
    }
}
