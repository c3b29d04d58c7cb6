using System.Runtime.InteropServices;

namespace Verdanth;

/// <summary>
/// Updates the map's objects: moves them, and checks whether each should be drawn. Troops on the screen move in every frame, unless they
/// are too many. All other objects are updated only once in several frames.
/// </summary>
public sealed class FieldObjectUpdater : ComponentSingleton<FieldObjectUpdater>
{
    // In this number of frames, the updater checks once for each object whether the object should be drawn. If there is too little time,
    // the checks take more frames. Troops outside the screen are only moved when they are checked.
    internal const int FramesBetweenLooks = 6;

    // Checking whether objects should be drawn takes time, above all when the components that draw them must be created. After this many
    // seconds, the remaining objects wait for the next frame.
    private const double SliceSeconds = 0.004;

    // If more troops than this are on the screen, other players' troops are moved less often and in longer steps, since moving a troop also
    // moves all its figures.
    private const int MostMovedInFrame = 250;

    private readonly List<FieldObjectCommon> _objects = [];
    private int _next,
        _troopsInSight,
        _turn;

    // The number of objects for which the updater may check in one frame whether they should be drawn. There are four limits: for troops
    // that are drawn now, for troops that are not, and the same two for other objects. `GroupOf` returns a limit's index.
    private readonly int[] _limits = [int.MaxValue, int.MaxValue, int.MaxValue, int.MaxValue];

    /// <summary>All objects, as a span, so that loops in every frame allocate nothing.</summary>
    public ReadOnlySpan<FieldObjectCommon> Objects => CollectionsMarshal.AsSpan(_objects);

    /// <summary>
    /// Limits for how many objects the updater checks in one frame whether they should be drawn. The limit is either for troops or for
    /// other objects, and either for those that are drawn now or for those that are not.
    /// </summary>
    public void SetUpdateLimit(bool ofTroops, bool spawned, int count) => _limits[GroupOf(ofTroops, spawned)] = Math.Max(1, count);

    private static int GroupOf(bool isTroop, bool isSpawned) => (isTroop ? 2 : 0) + (isSpawned ? 1 : 0);

    public void AddFieldObject(FieldObjectCommon one) => _objects.Add(one);

    public void DelFieldObject(FieldObjectCommon one)
    {
        var index = _objects.IndexOf(one);
        if (index < 0)
            return;
        // The last object in the list moves to the removed one's position, so that all others keep theirs while a loop runs over the list.
        _objects[index] = _objects[^1];
        _objects.RemoveAt(_objects.Count - 1);
    }

    /// <summary>Makes each object check again whether fog hides it.</summary>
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
        Span<int> checkedCount = stackalloc int[_limits.Length];
        var latest = GameClock.WorkTime + SliceSeconds;
        // While the camera flies, all objects are checked in every frame, since each frame brings others onto the screen.
        var frames = CameraManager.Instance.MapSyncPaused.CurrentValue ? 1 : FramesBetweenLooks;
        for (var left = (_objects.Count + frames - 1) / frames; left > 0 && _objects.Count > 0; left--)
        {
            _next++;
            if (_next >= _objects.Count)
                _next = 0;
            var one = _objects[_next];
            var group = GroupOf(one is FieldObjectTroop, one.IsComponentSpawned);
            checkedCount[group]++;
            if (checkedCount[group] == _limits[group])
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
