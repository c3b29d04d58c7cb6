using System.Text.Json;

namespace Realm;

/// <summary>
/// Reads the saved parts of worlds and players when the realm starts, from its file or from older files. What a damaged file lacks comes
/// from its last good copies.
/// </summary>
internal sealed class Salvage
{
    private static readonly KeptPlace CalendarPlace = new(RealmHost.ServerId, 0, nameof(Calendar));

    private readonly Dictionary<KeptPlace, string> _faults = [];

    public Salvage(string path)
    {
        var copies = new Copies(path).All.ToList();
        var isThere = File.Exists(path) || copies.Count > 0;
        if (isThere)
            Take(WorldFile.Read(path), path);
        else
            foreach (var (world, first) in FirstFiles.Beside(path))
                Take(FirstFiles.Read(world, first), first);
        // A file that has lost its log can be read, but holds an earlier state.
        var isOlder = copies.Count > 0 && IsOlderThan(copies[0]);
        if (isOlder)
            Damage ??= new Damage { File = path };
        IsInPlace = isThere && Damage is null;
        if (Damage is null)
            return;
        foreach (var copy in copies)
            Fill(WorldFile.Read(copy).Parts, CalendarOf(copy).LatestOfMachine, isNewer: isOlder && copy == copies[0]);
        if (isThere)
            Damage.File = PutAside(path);
        Finish(Damage);
    }

    public Dictionary<KeptPlace, object> Parts { get; } = [];

    /// <summary>Whether the file has all its parts, so that the realm can go on writing to it.</summary>
    public bool IsInPlace { get; }

    /// <summary>Null when everything could be read.</summary>
    public Damage? Damage { get; private set; }

    /// <summary>What is wrong with the parts that could not be read, for the log.</summary>
    public string Faults => string.Join(" ", _faults.Select(static one => $"{one.Key.Part}: {one.Value}"));

    // Copies the file to a name that no earlier one has, and returns that name.
    private static string PutAside(string path)
    {
        var aside = Enumerable.Range(1, int.MaxValue - 1).Select(number => $"{path}.damaged{number}").First(name => !File.Exists(name));
        if (File.Exists(path))
            File.Copy(path, aside);
        if (File.Exists(path + "-wal"))
            File.Copy(path + "-wal", aside + "-wal", overwrite: true);
        return aside;
    }

    private void Take((Dictionary<KeptPlace, byte[]> Parts, bool IsWhole) file, string path)
    {
        var known = _faults.Count;
        foreach (var (place, value) in file.Parts)
            TryTake(place, value);
        if (!file.IsWhole || _faults.Count > known)
            Damage ??= new Damage { File = path };
    }

    private bool IsOlderThan(string copy) =>
        Parts.Count == 0 || (Parts.GetValueOrDefault(CalendarPlace) as Calendar)?.Latest < CalendarOf(copy).Latest;

    // Returns a copy's calendar. If that is damaged or from an older version, the time of the file takes its place.
    private static Calendar CalendarOf(string copy)
    {
        try
        {
            var value = WorldFile.ReadPart(copy, CalendarPlace) ?? [];
            if (JsonSerializer.Deserialize<Calendar>(value, KeptForm.Options) is { LatestOfMachine.Ticks: > 0 } calendar)
                return calendar;
        }
        catch (Exception e) when (IsDamage(e)) { }
        return new Calendar { LatestOfMachine = File.GetLastWriteTimeUtc(copy) };
    }

    private void Fill(Dictionary<KeptPlace, byte[]> copy, DateTime time, bool isNewer)
    {
        foreach (var (place, value) in copy)
        {
            if ((Parts.ContainsKey(place) && !isNewer) || !TryTake(place, value))
                continue;
            Damage!.Older.Add(place.Part);
            Damage.Since = Damage.Since < time ? Damage.Since : time;
        }
    }

    // Notes the parts of worlds and players that neither the file nor a copy has. The features that gave them to a character will do so
    // again.
    private void Finish(Damage damage)
    {
        foreach (var place in _faults.Keys.Where(place => !Parts.ContainsKey(place)))
            damage.Lost.Add(place.Part);
        foreach (var (place, part) in Parts)
            if (part is Identity someone)
                someone.Created.RemoveWhere(feature =>
                {
                    var missing = KeptForm.FilledBy(feature).Where(name => !Parts.ContainsKey(place with { Part = name })).ToList();
                    damage.Lost.UnionWith(missing);
                    return missing.Count > 0;
                });
        damage.IsAllLost = !Parts.Values.OfType<Identity>().Any();
        Parts[new KeptPlace(RealmHost.ServerId, 0, nameof(Damage))] = damage;
    }

    private bool TryTake(KeptPlace place, byte[] value)
    {
        // This version of the game has no class for the part. That is no damage: the part is only left out.
        if (!KeptForm.Types.TryGetValue(place.Part, out var type))
            return false;
        try
        {
            Parts[place] = JsonSerializer.Deserialize(value, type, KeptForm.Options) ?? throw new JsonException("It is empty.");
            return true;
        }
        catch (Exception e) when (IsDamage(e))
        {
            _faults[place] = e.Message;
            return false;
        }
    }

    private static bool IsDamage(Exception e) =>
        e is JsonException or FormatException or OverflowException or ArgumentException or InvalidOperationException;
}
