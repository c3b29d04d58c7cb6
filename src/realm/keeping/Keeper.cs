using Engine;
using Microsoft.Data.Sqlite;

namespace Realm;

/// <summary>
/// Saves the worlds and their players from one run of the realm to the next. All changes are on the disk before a client gets an answer,
/// either whole or not at all.
/// </summary>
internal sealed class Keeper : IDisposable
{
    private static readonly TimeSpan CopyInterval = TimeSpan.FromMinutes(5);

    private readonly Action<string> _log;
    private readonly Copies _copies;
    private readonly WorldFile _file;

    // Saved parts of worlds that haven't been started yet.
    private readonly Dictionary<KeptPlace, object> _resting;
    private readonly Dictionary<object, ulong> _written = new(ReferenceEqualityComparer.Instance);
    private readonly Dictionary<KeptPlace, object> _changed = [];
    private TimeSpan _copyDue;
    private bool _hasNews;

    /// <summary>Called after each write, before any answer leaves. For tests.</summary>
    public Action? Written { get; set; }

    /// <summary>Reads the file of the saved worlds, or what is left of it. Throws if the disk can't be read or written.</summary>
    public Keeper(string path, Action<string> log)
    {
        (_log, _copies) = (log, new Copies(path));
        var salvage = new Salvage(path);
        _resting = salvage.Parts;
        _file = salvage.IsInPlace
            ? new WorldFile(path)
            : WorldFile.Create(path, _resting.ToDictionary(static one => one.Key, static one => KeptForm.Write(one.Value)));
        if (salvage.Damage is { } damage)
            log($"Not all of the kept world can be read; it stays in {damage.File}. {salvage.Faults}");
    }

    /// <summary>Gives a world its kept parts, and returns its players.</summary>
    public List<Player> Begin(RealmHost world)
    {
        var players = new SortedDictionary<long, Parts> { [0] = world.Parts };
        foreach (var (place, part) in _resting.Where(one => one.Key.World == world.WorldId).ToList())
        {
            var parts = place.Owner < 0 ? world.PartsOfChunk(-place.Owner) : players.GetValueOrDefault(place.Owner);
            if (parts is null)
                players[place.Owner] = parts = new Parts();
            parts.Put(part);
            _written[part] = Fingerprint.Of(part);
            _resting.Remove(place);
        }
        // A character whose identity is lost can't be played.
        return
        [
            .. players
                .Where(static one => one.Key != 0 && one.Value.All.OfType<Identity>().Any())
                .Select(static one => new Player(one.Key, one.Value)),
        ];
    }

    /// <summary>
    /// Writes all parts that have changed, in one transaction. With `isLast`, the world's time is written even if nothing has changed.
    /// Returns null, or why it can't write.
    /// </summary>
    public string? Keep(IReadOnlyCollection<RealmHost> worlds, bool isLast)
    {
        _changed.Clear();
        foreach (var world in worlds)
        {
            // In a world that has just been started, the saved troops aren't back on the map yet, so the features would save none.
            foreach (var player in world.IsBehind ? [] : world.Players)
            foreach (var feature in world.Features)
                feature.Keep(player);
            foreach (var (owner, parts) in world.AllParts)
                Compare(world.WorldId, owner, parts);
        }
        if (_changed.Count == 0 && !isLast)
            return null;
        // What computer-played neighbours do by themselves is no reason for a new copy of the file.
        _hasNews |= _changed.Keys.Any(static place => place.Owner > 0);
        // The calendar is written each time, so that nothing in the file has happened after the calendar's time.
        foreach (var world in worlds)
        {
            world.NoteTime();
            _changed[new KeptPlace(world.WorldId, 0, nameof(Calendar))] = world.Part<Calendar>();
        }
        try
        {
            _file.Write(_changed.Select(static one => KeyValuePair.Create(one.Key, KeptForm.Write(one.Value))));
        }
        catch (SqliteException e)
        {
            return e.Message;
        }
        foreach (var part in _changed.Values)
            _written[part] = Fingerprint.Of(part);
        Written?.Invoke();
        return null;
    }

    /// <summary>Copies the file of the saved worlds if that is due. This takes a while, so all answers are sent before.</summary>
    public void CopyIfDue()
    {
        if (_hasNews && MachineTime.Now >= _copyDue)
            Copy();
    }

    /// <summary>Makes all writes fail, as on a full disk. For tests.</summary>
    public void FillDisk(bool isFull) => _file.Fill(isFull);

    public void Dispose()
    {
        if (_hasNews)
            Copy();
        _file.Dispose();
    }

    private void Compare(int world, long owner, Parts parts)
    {
        foreach (var part in parts.All)
            if (KeptForm.IsKept(part) && (!_written.TryGetValue(part, out var written) || written != Fingerprint.Of(part)))
                _changed.Add(new KeptPlace(world, owner, part.GetType().Name), part);
    }

    // Copies the file of the saved worlds. If that fails, the game goes on without a copy.
    private void Copy()
    {
        (_copyDue, _hasNews) = (MachineTime.Now + CopyInterval, false);
        try
        {
            _copies.Add(_file);
        }
        catch (Exception e) when (e is SqliteException or IOException or UnauthorizedAccessException)
        {
            _log($"The kept worlds cannot be copied: {e.Message}");
        }
    }
}
