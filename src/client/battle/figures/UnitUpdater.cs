using DataCenter;

namespace Verdanth;

/// <summary>
/// Moves the figures of all troops in every frame. It turns them less often: the formation table sets the seconds between two turns.
/// </summary>
public sealed class UnitUpdater : ComponentSingleton<UnitUpdater>
{
    private readonly List<Trooper> _troopers = new(1000);

    // Figures on their way to their slots. Most others stand still, and a frame need not look at them.
    private readonly HashSet<Trooper> _underWay = new(1000);

    // Figures that run at the enemy, are thrown back, leap for joy or march.
    private readonly List<Trooper> _fighting = new(300);

    // When many figures march, each one is moved less often. From twice `Crowd` figures on, each is moved only in every second frame; from
    // three times `Crowd` on, in every third; and so on, up to every `MostTurns`th frame.
    private const int Crowd = 300;
    private const int MostTurns = 4;

    private int _turn;
    private float _sinceTurn;

    public int Count => _troopers.Count;

    public void InsertTrooperUpdater(Trooper trooper)
    {
        if (trooper.UpdaterIndex >= 0)
            return;
        trooper.UpdaterIndex = _troopers.Count;
        _troopers.Add(trooper);
    }

    /// <summary>Moves the figure in each frame until it has reached its slot.</summary>
    public void SetUnderWay(Trooper trooper) => _underWay.Add(trooper);

    /// <summary>Moves the figure around its slot in each frame, for as long as its `IsAgile` is true.</summary>
    public void SetFighting(Trooper trooper)
    {
        if (trooper.IsFighter)
            return;
        trooper.IsFighter = true;
        _fighting.Add(trooper);
    }

    /// <summary>Removes a figure. The last figure in the list takes the removed one's index.</summary>
    public void RemoveTrooperUpdater(Trooper trooper)
    {
        _underWay.Remove(trooper);
        var index = trooper.UpdaterIndex;
        if (index < 0 || index >= _troopers.Count || _troopers[index] != trooper)
            return;
        var last = _troopers[^1];
        _troopers[index] = last;
        last.UpdaterIndex = index;
        _troopers.RemoveAt(_troopers.Count - 1);
        trooper.UpdaterIndex = -1;
    }

    /// <summary>Puts every figure at once where it is going. This is done when the player comes back to the program.</summary>
    public void UpdatePositionImmediate()
    {
        foreach (var trooper in _troopers)
            trooper.UpdatePositionImmediate();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Screen.FocusChanged.Listen(
            Life,
            hasFocus =>
            {
                if (hasFocus)
                    UpdatePositionImmediate();
            }
        );
    }

    protected override void OnFrame()
    {
        if (_troopers.Count == 0)
            return;
        var seconds = (float)GameClock.Delta;
        foreach (var trooper in _underWay)
            trooper.UpdatePosition(seconds);
        _underWay.RemoveWhere(static trooper => !trooper.IsUnderWay);
        MoveFighters(seconds);

        _sinceTurn += seconds;
        if (_sinceTurn <= DataContext.Tables.TroopFormation.CommonNode.RotationNode.DirectionInterval)
            return;
        _sinceTurn = 0;
        var now = GameClock.Time;
        for (var i = 0; i < _troopers.Count; i++)
            _troopers[i].UpdateDirection(now);
    }

    private void MoveFighters(float seconds)
    {
        if (_fighting.Count == 0)
            return;
        var now = GameClock.Time;
        var turns = Math.Clamp(_fighting.Count / Crowd, 1, MostTurns);
        _turn = (_turn + 1) % turns;
        var kept = 0;
        // The list is read by index, since a blow may add further figures to its end meanwhile.
        for (var i = 0; i < _fighting.Count; i++)
        {
            var trooper = _fighting[i];
            if (trooper.March.IsInRank && i % turns != _turn)
            {
                _fighting[kept++] = trooper;
                continue;
            }
            trooper.UpdateFight(now, trooper.March.IsInRank ? turns * seconds : seconds);
            trooper.IsFighter = trooper is { IsAgile: true, UpdaterIndex: >= 0 };
            if (trooper.IsFighter)
                _fighting[kept++] = trooper;
        }
        _fighting.RemoveRange(kept, _fighting.Count - kept);
    }
}
