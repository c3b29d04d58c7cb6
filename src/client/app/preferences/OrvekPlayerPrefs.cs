using System.Globalization;
using System.Numerics;
using DataCenter;
using Engine;
using MessagePack;

namespace Verdanth;

/// <summary>
/// Small facts that the game remembers on this device: one file of texts by key. Each change is written at once; nothing that was saved is
/// ever given up for it.
/// </summary>
public sealed partial class OrvekPlayerPrefs
{
    private string? _path;
    private Dictionary<string, string?>? _data;

    // The file could not be read: what is set meanwhile goes on top of it when it can.
    private bool _isUnread;

    /// <summary>Begins with what the file holds. One that makes no sense is kept beside the new one.</summary>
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

    // Nothing is lost while there is no file, or one that cannot be read yet.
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

    /// <summary>An empty text counts as none.</summary>
    public bool TryGetString(string key, out string value)
    {
        value = Text(key) ?? "";
        return value.Length > 0;
    }

    /// <summary>Leaves out what is no number. The list stays as it was when there is no such key.</summary>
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

    /// <summary>Gives those keys other names. A name that is taken keeps its own value.</summary>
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

    // False when the file may hold something that cannot be read now.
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
