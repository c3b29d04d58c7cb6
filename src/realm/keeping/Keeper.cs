using Engine;
using Microsoft.Data.Sqlite;

namespace Realm;

/// <summary>
/// Keeps the worlds and their players from one run of the realm to the next. What the realm's work has changed is on the disk before an
/// answer leaves, whole or not at all.
/// </summary>
internal sealed class Keeper : IDisposable
{
    private static readonly TimeSpan CopyPace = TimeSpan.FromMinutes(5);

    private readonly Action<string> _log;
    private readonly Copies _copies;
    private readonly WorldFile _file;

    // Of worlds that have not been started yet.
    private readonly Dictionary<KeptPlace, object> _resting;
    private readonly Dictionary<object, ulong> _written = new(ReferenceEqualityComparer.Instance);
    private readonly Dictionary<KeptPlace, object> _changed = [];
    private TimeSpan _copyDue;
    private bool _hasNews;

    /// <summary>Called after each write, before anybody hears of it. For tests.</summary>
    public Action? Written { get; set; }

    /// <summary>Reads the file, or what is left of it. Fails where the disk does not let it read or write.</summary>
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
            if (!players.TryGetValue(place.Owner, out var parts))
                players[place.Owner] = parts = new Parts();
            parts.Put(part);
            _written[part] = Fingerprint.Of(part);
            _resting.Remove(place);
        }
        // Nobody can play a character whose identity is lost.
        return
        [
            .. players
                .Where(static one => one.Key != 0 && one.Value.All.OfType<Identity>().Any())
                .Select(static one => new Player(one.Key, one.Value)),
        ];
    }

    /// <summary>
    /// Writes whatever has changed, as one transaction; at the last time also that no time has been missed until now. Null, or why it cannot
    /// be written.
    /// </summary>
    public string? Keep(IReadOnlyCollection<RealmHost> worlds, bool isLast)
    {
        _changed.Clear();
        foreach (var world in worlds)
        {
            // What was on its way is not back in a world that has just been started.
            foreach (var player in world.IsBehind ? [] : world.Players)
            foreach (var feature in world.Features)
                feature.Keep(player);
            Compare(world.WorldId, 0, world.Parts);
            foreach (var player in world.Players)
                Compare(world.WorldId, player.CharacterId, player.Parts);
        }
        if (_changed.Count == 0 && !isLast)
            return null;
        // What neighbours do by themselves is none.
        _hasNews |= _changed.Keys.Any(static place => place.Owner != 0);
        // Nothing in the file is later than the time that it tells.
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

    /// <summary>Copies the file now and then. That takes a while, so no answer should wait for it.</summary>
    public void CopyIfDue()
    {
        if (_hasNews && MachineTime.Now >= _copyDue)
            Copy();
    }

    /// <summary>For tests.</summary>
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

    // The game goes on without a copy.
    private void Copy()
    {
        (_copyDue, _hasNews) = (MachineTime.Now + CopyPace, false);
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
