using System.Globalization;
using System.Numerics;
using DataCenter;
using MessagePack;

namespace Verdanth;

/// <summary>
/// Small values that the game remembers on this device, in one file of texts by key. Each change is saved at once. If saving fails, the
/// values that were saved before are not lost.
/// </summary>
public sealed partial class OrvekPlayerPrefs
{
    private string? _path;
    private Dictionary<string, string?>? _data;

    // True while the file cannot be read. Values that are set meanwhile are added to the file's own as soon as it can be.
    private bool _isUnread;

    /// <summary>Loads the values of a file. A damaged file is kept under another name.</summary>
    public void Load(string path)
    {
        _path = path;
        _data = null;
        _isUnread = !TryRead(path, out var stored);
        _data = stored;
    }

    public void Save()
    {
        if (!TrySave())
            PreferenceNotice.Show("Preferences_NotSaved", isOver: TrySave);
    }

    // Returns false when the file cannot be written. While there is no path, or the file cannot be read, this only keeps the values in
    // memory and returns true.
    private bool TrySave()
    {
        if (string.IsNullOrEmpty(_path))
            return true;
        if (_isUnread)
        {
            if (!TryRead(_path, out var stored))
                return true;
            _isUnread = false;
            foreach (var (key, value) in _data ?? [])
                (stored ??= [])[key] = value;
            _data = stored;
        }
        return Files.Save(_path, MessagePackSerializer.Serialize(_data, DataSerializer.Options), toDisk: false);
    }

    public void SetInt(string key, int value) => Set(key, value);

    public void SetLong(string key, long value) => Set(key, value);

    public void SetFloat(string key, float value) => Set(key, value);

    public void SetDouble(string key, double value) => Set(key, value);

    public void SetBool(string key, bool value) => SetString(key, value.ToString());

    public void SetLongList(string key, IEnumerable<long> value) => SetString(key, string.Join(',', value));

    public void SetString(string key, string? value)
    {
        (_data ??= [])[key] = value;
        Save();
    }

    public bool TryGetInt(string key, out int value) => TryGet(key, out value);

    public bool TryGetLong(string key, out long value) => TryGet(key, out value);

    public bool TryGetFloat(string key, out float value) => TryGet(key, out value);

    public bool TryGetDouble(string key, out double value) => TryGet(key, out value);

    public bool TryGetBool(string key, out bool value) => bool.TryParse(Text(key), out value);

    /// <summary>Returns false for an empty text, as for a missing one.</summary>
    public bool TryGetString(string key, out string value)
    {
        value = Text(key) ?? "";
        return value.Length > 0;
    }

    /// <summary>
    /// Reads a list of numbers, without the parts that are no numbers. Returns false, and leaves the list as it is, when there is no such
    /// key.
    /// </summary>
    public bool TryGetLongList(string key, List<long> value)
    {
        if (!Has(key))
            return false;
        value.Clear();
        foreach (var part in (Text(key) ?? "").Split(','))
            if (Util.TryParse<long>(part, out var number))
                value.Add(number);
        return true;
    }

    public int GetInt(string key, int defaultValue = 0) => TryGetInt(key, out var value) ? value : defaultValue;

    public long GetLong(string key, long defaultValue = 0) => TryGetLong(key, out var value) ? value : defaultValue;

    public float GetFloat(string key, float defaultValue = 0) => TryGetFloat(key, out var value) ? value : defaultValue;

    public double GetDouble(string key, double defaultValue = 0) => TryGetDouble(key, out var value) ? value : defaultValue;

    public bool GetBool(string key, bool defaultValue = false) => TryGetBool(key, out var value) ? value : defaultValue;

    public string GetString(string key, string defaultValue = "") => TryGetString(key, out var value) ? value : defaultValue;

    public bool Has(string key) => _data?.ContainsKey(key) == true;

    public void Delete(string key)
    {
        if (_data is null)
            return;
        _data.Remove(key);
        Save();
    }

    /// <summary>Renames the keys that `isOld` selects. If the new name is taken, its value stays and the renamed one is dropped.</summary>
    public void Rename(Predicate<string> isOld, Func<string, string> rename)
    {
        var old = (_data?.Keys ?? Enumerable.Empty<string>()).Where(key => isOld(key)).ToList();
        if (old.Count == 0)
            return;
        foreach (var key in old)
        {
            _data!.TryAdd(rename(key), _data[key]);
            _data.Remove(key);
        }
        Save();
    }

    public void DeleteAll()
    {
        _data = null;
        _isUnread = false;
        Save();
    }

    private string? Text(string key) => _data?.GetValueOrDefault(key);

    private void Set<T>(string key, T value)
        where T : INumberBase<T> => SetString(key, value.ToString(null, CultureInfo.InvariantCulture));

    private bool TryGet<T>(string key, out T value)
        where T : struct, INumberBase<T> => Util.TryParse(Text(key), out value);

    // Returns false when the file may hold values that cannot be read now.
    private static bool TryRead(string path, out Dictionary<string, string?>? stored)
    {
        stored = null;
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            using (var file = new FileStream(path, FileMode.OpenOrCreate, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete))
            {
                if (file.Length == 0)
                    return true;
                var bytes = new byte[file.Length];
                file.ReadExactly(bytes);
                try
                {
                    stored = MessagePackSerializer.Deserialize<Dictionary<string, string?>>(bytes, DataSerializer.Options);
                    return true;
                }
                catch (MessagePackSerializationException) { }
            }
            File.Move(path, path + ".damaged", overwrite: true);
            Log.Error($"{path} is damaged; its settings begin anew. The old file is kept beside it.");
            PreferenceNotice.Show("Preferences_Damaged");
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{path} cannot be read: {e.Message}");
            PreferenceNotice.Show("Preferences_NotRead");
            return false;
        }
    }
}
