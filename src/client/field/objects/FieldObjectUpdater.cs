using System.Runtime.InteropServices;
using Engine;

namespace Verdanth;

/// <summary>
/// Lets time pass for the objects of the map, and looks again and again whether each is to be shown. Troops in sight move with every frame,
/// unless they are a great crowd; everything else gets its turn within some frames.
/// </summary>
public sealed class FieldObjectUpdater : ComponentSingleton<FieldObjectUpdater>
{
    // An object is looked at this often when there is enough time, and troops out of sight go on as often.
    internal const int FramesBetweenLooks = 6;

    // Making views takes time: after this much of a frame the remaining looks wait for the next one.
    private const double SliceSeconds = 0.004;

    // A troop's step moves all its figures. Of a larger crowd than this, the others' troops take turns and make longer steps.
    private const int MostMovedInFrame = 250;

    private readonly List<FieldObjectCommon> _objects = [];
    private int _next,
        _troopsInSight,
        _turn;

    // By the groups of `GroupOf`.
    private readonly int[] _limits = [int.MaxValue, int.MaxValue, int.MaxValue, int.MaxValue];

    /// <summary>All of them, to be gone through often: it makes no garbage.</summary>
    public ReadOnlySpan<FieldObjectCommon> Objects => CollectionsMarshal.AsSpan(_objects);

    /// <summary>Looks at no more than so many of these objects in a frame.</summary>
    public void SetUpdateLimit(bool ofTroops, bool spawned, int count) => _limits[GroupOf(ofTroops, spawned)] = Math.Max(1, count);

    private static int GroupOf(bool isTroop, bool isSpawned) => (isTroop ? 2 : 0) + (isSpawned ? 1 : 0);

    public void AddFieldObject(FieldObjectCommon one) => _objects.Add(one);

    public void DelFieldObject(FieldObjectCommon one)
    {
        var index = _objects.IndexOf(one);
        if (index < 0)
            return;
        // The last takes its place, so that nobody loses a turn.
        _objects[index] = _objects[^1];
        _objects.RemoveAt(_objects.Count - 1);
    }

    /// <summary>What each object sees of the fog is asked anew.</summary>
    public void OnNeedToFogCull()
    {
        foreach (var one in _objects)
            one.isNeedCalcCullFog = true;
    }

    protected override void OnFrame()
    {
        if (GameStarter.GameState != GameStarter.EGameState.Ingame)
            return;
        MoveTroopsInSight();
        Span<int> looked = stackalloc int[_limits.Length];
        var latest = GameClock.WorkTime + SliceSeconds;
        // A flight brings others into view with each frame.
        var frames = CameraManager.Instance.MapSyncPaused.CurrentValue ? 1 : FramesBetweenLooks;
        for (var left = (_objects.Count + frames - 1) / frames; left > 0 && _objects.Count > 0; left--)
        {
            _next++;
            if (_next >= _objects.Count)
                _next = 0;
            var one = _objects[_next];
            var group = GroupOf(one is FieldObjectTroop, one.IsComponentSpawned);
            looked[group]++;
            if (looked[group] == _limits[group])
                left = 0;
            one.Update_Manageble();
            if (!one.IsComponentSpawned)
                one.HandleUpdate_Manageble();
            if (GameClock.WorkTime > latest)
                break;
        }
    }

    private void MoveTroopsInSight()
    {
        var turns = 1 + _troopsInSight / MostMovedInFrame;
        _turn = (_turn + 1) % turns;
        _troopsInSight = 0;
        for (var i = _objects.Count - 1; i >= 0; i--)
        {
            if (i >= _objects.Count || _objects[i] is not FieldObjectTroop { IsComponentSpawned: true } troop)
                continue;
            _troopsInSight++;
            if (i % turns == _turn || troop.CheckMine(true))
                troop.HandleUpdate_Manageble();
        }
    }
}
