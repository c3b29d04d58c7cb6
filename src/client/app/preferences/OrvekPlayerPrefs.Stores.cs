/*
 * Keeps three stores of preferences side by side and gives static access to them, so that callers
 * need no instance. A call goes through one of the three store properties to the `Stores` part of
 * the running `Runtime`, and from there to the instance method that converts the value to text,
 * changes the dictionary and saves it. The global store gets its path in `Stores.Begin`, while the
 * other two work in memory alone until their load methods have given them a path. Whole objects
 * are also kept as single texts, in JSON.
 */
using System.Text.Json;

namespace Verdanth;

/// <summary>The three files of preferences: for this device, for the account, and for the character's early warnings.</summary>
public sealed partial class OrvekPlayerPrefs
{
    private const string FileNameEnd = "_Prefs";

    /// <summary>
    /// System.Text.Json skips public fields unless told otherwise, so without this option an object
    /// made of fields would be saved as `{}`. Writing and reading share these options and must keep
    /// doing so.
    /// </summary>
    private static readonly JsonSerializerOptions Json = new() { IncludeFields = true };

    /// <summary>
    /// Looked up in `Runtime` at each use instead of being held in a static field, so the stores
    /// belong to the runtime part.
    /// </summary>
    public static OrvekPlayerPrefs GlobalPrefs => Runtime.Part<Stores>().Global;
    public static OrvekPlayerPrefs UniquePrefs => Runtime.Part<Stores>().Unique;
    public static OrvekPlayerPrefs EarlyWarningContentPrefs => Runtime.Part<Stores>().EarlyWarning;

    /// <summary>Loads the account's file. Before the first call the account's values have no file, and this call drops them.</summary>
    public static void LoadUnique(string uniqueKey) => UniquePrefs.Load(PathOf(uniqueKey));

    /// <summary>
    /// The key must differ from the one given to `LoadUnique`. Both become paths through `PathOf`,
    /// and each store writes its whole dictionary at a save, so two stores on one file would
    /// overwrite each other's values.
    /// </summary>
    public static void LoadEarlyWarningContentPrefs(string uniqueKey) => EarlyWarningContentPrefs.Load(PathOf(uniqueKey));

    public static void SetIntUnique(string key, int value) => UniquePrefs.SetInt(key, value);

    public static int GetIntUnique(string key, int defaultValue = 0) => UniquePrefs.GetInt(key, defaultValue);

    /// <summary>
    /// Tells a missing value from a stored 0, which `GetIntUnique` with its default cannot do.
    /// </summary>
    public static bool TryGetIntUnique(string key, out int value) => UniquePrefs.TryGetInt(key, out value);

    public static void SetLongUnique(string key, long value) => UniquePrefs.SetLong(key, value);

    public static long GetLongUnique(string key, long defaultValue = 0) => UniquePrefs.GetLong(key, defaultValue);

    [Listed]
    public static bool TryGetLongUnique(string key, out long value) => UniquePrefs.TryGetLong(key, out value);

    [Listed]
    public static void SetFloatUnique(string key, float value) => UniquePrefs.SetFloat(key, value);

    [Listed]
    public static float GetFloatUnique(string key, float defaultValue = 0) => UniquePrefs.GetFloat(key, defaultValue);

    [Listed]
    public static bool TryGetFloatUnique(string key, out float value) => UniquePrefs.TryGetFloat(key, out value);

    [Listed]
    public static void SetDoubleUnique(string key, double value) => UniquePrefs.SetDouble(key, value);

    [Listed]
    public static double GetDoubleUnique(string key, double defaultValue = 0) => UniquePrefs.GetDouble(key, defaultValue);

    [Listed]
    public static bool TryGetDoubleUnique(string key, out double value) => UniquePrefs.TryGetDouble(key, out value);

    /// <summary>
    /// Stored as the text `True` or `False`, so it must be read back as a bool: a key that was set
    /// to the number 1 gives the default here.
    /// </summary>
    public static void SetBoolUnique(string key, bool value) => UniquePrefs.SetBool(key, value);

    public static bool GetBoolUnique(string key, bool defaultValue = false) => UniquePrefs.GetBool(key, defaultValue);

    [Listed]
    public static bool TryGetBoolUnique(string key, out bool value) => UniquePrefs.TryGetBool(key, out value);

    public static void SetStringUnique(string key, string? value) => UniquePrefs.SetString(key, value);

    /// <summary>
    /// An empty text counts as missing. After `SetStringUnique(key, "")` this returns
    /// `defaultValue`, although `HasUnique(key)` is true.
    /// </summary>
    public static string GetStringUnique(string key, string defaultValue = "") => UniquePrefs.GetString(key, defaultValue);

    public static bool TryGetStringUnique(string key, out string value) => UniquePrefs.TryGetString(key, out value);

    public static void SetLongListUnique(string key, IEnumerable<long> value) => UniquePrefs.SetLongList(key, value);

    /// <summary>
    /// Numbers 3 and 5 are stored as `3,5` and split at the comma again. A stored empty list clears
    /// `value` and returns true; only a missing key returns false.
    /// </summary>
    public static bool TryGetLongListUnique(string key, List<long> value) => UniquePrefs.TryGetLongList(key, value);

    public static void DeleteUnique(string key) => UniquePrefs.Delete(key);

    /// <summary>
    /// Writes an empty state over the file instead of removing it. This also holds if the file
    /// could not be read before: its values are then given up, not merged in later.
    /// </summary>
    [Listed]
    public static void DeleteAllUnique() => UniquePrefs.DeleteAll();

    public static bool HasUnique(string key) => UniquePrefs.Has(key);

    public static void SetIntGlobal(string key, int value) => GlobalPrefs.SetInt(key, value);

    public static int GetIntGlobal(string key, int defaultValue = 0) => GlobalPrefs.GetInt(key, defaultValue);

    [Listed]
    public static bool TryGetIntGlobal(string key, out int value) => GlobalPrefs.TryGetInt(key, out value);

    public static void SetLongGlobal(string key, long value) => GlobalPrefs.SetLong(key, value);

    public static long GetLongGlobal(string key, long defaultValue = 0) => GlobalPrefs.GetLong(key, defaultValue);

    [Listed]
    public static bool TryGetLongGlobal(string key, out long value) => GlobalPrefs.TryGetLong(key, out value);

    public static void SetFloatGlobal(string key, float value) => GlobalPrefs.SetFloat(key, value);

    public static float GetFloatGlobal(string key, float defaultValue = 0) => GlobalPrefs.GetFloat(key, defaultValue);

    [Listed]
    public static bool TryGetFloatGlobal(string key, out float value) => GlobalPrefs.TryGetFloat(key, out value);

    [Listed]
    public static void SetDoubleGlobal(string key, double value) => GlobalPrefs.SetDouble(key, value);

    [Listed]
    public static double GetDoubleGlobal(string key, double defaultValue = 0) => GlobalPrefs.GetDouble(key, defaultValue);

    [Listed]
    public static bool TryGetDoubleGlobal(string key, out double value) => GlobalPrefs.TryGetDouble(key, out value);

    public static void SetBoolGlobal(string key, bool value) => GlobalPrefs.SetBool(key, value);

    public static bool GetBoolGlobal(string key, bool defaultValue = false) => GlobalPrefs.GetBool(key, defaultValue);

    [Listed]
    public static bool TryGetBoolGlobal(string key, out bool value) => GlobalPrefs.TryGetBool(key, out value);

    public static void SetStringGlobal(string key, string? value) => GlobalPrefs.SetString(key, value);

    public static string GetStringGlobal(string key, string defaultValue = "") => GlobalPrefs.GetString(key, defaultValue);

    [Listed]
    public static bool TryGetStringGlobal(string key, out string value) => GlobalPrefs.TryGetString(key, out value);

    public static void SetLongListGlobal(string key, IEnumerable<long> value) => GlobalPrefs.SetLongList(key, value);

    public static bool TryGetLongListGlobal(string key, List<long> value) => GlobalPrefs.TryGetLongList(key, value);

    [Listed]
    public static void DeleteGlobal(string key) => GlobalPrefs.Delete(key);

    [Listed]
    public static void DeleteAllGlobal() => GlobalPrefs.DeleteAll();

    public static bool HasGlobal(string key) => GlobalPrefs.Has(key);

    public static void SetBoolEarlyWarning(string key, bool value) => EarlyWarningContentPrefs.SetBool(key, value);

    /// <summary>
    /// Has no counterpart with a default, so the caller must decide what an unset warning means;
    /// `value` is false then.
    /// </summary>
    public static bool TryGetBoolEarlyWarning(string key, out bool value) => EarlyWarningContentPrefs.TryGetBool(key, out value);

    public static void DeleteEarlyWarningContent(string key) => EarlyWarningContentPrefs.Delete(key);

    public static void DeleteAllEarlyWarningContent() => EarlyWarningContentPrefs.DeleteAll();

    /// <summary>Saves any plain object as JSON, in the file of the player's account.</summary>
    public static void SetDataUnique<T>(string key, T value) => SetStringUnique(key, JsonSerializer.Serialize(value, Json));

    /// <summary>
    /// Reads an object that `SetDataUnique` has saved. Returns false, and leaves `value` as it is, when there is none or it has another
    /// form.
    /// </summary>
    public static bool TryGetDataUnique<T>(string key, ref T value)
    {
        if (!TryGetStringUnique(key, out var text))
            return false;
        try
        {
            // The JSON text `null`, which `SetDataUnique` writes for a null object, counts as no
            // stored object.
            if (JsonSerializer.Deserialize<T>(text, Json) is not { } stored)
                return false;
            // Assigned only after the whole text has been read, so a failure halfway leaves the
            // caller's object untouched.
            value = stored;
            return true;
        }
        catch (JsonException)
        {
            // Covers text that is no valid JSON and JSON that does not fit `T`, for instance after
            // a field has changed its type. Other exceptions reach the caller.
            return false;
        }
    }

    /// <summary>
    /// The key becomes the file's name: `Global` gives `Global_Prefs` in the data folder. An
    /// account's key must therefore not be `Global`.
    /// </summary>
    private static string PathOf(string uniqueKey) => Path.Combine(ORVEKApplication.persistentDataPath, uniqueKey + FileNameEnd);

    private sealed class Stores : RuntimePart
    {
        public readonly OrvekPlayerPrefs Unique = new(),
            Global = new(),
            EarlyWarning = new();

        /// <summary>
        /// This file's name depends on no account, so it can be loaded here without a call from
        /// outside.
        /// </summary>
        protected override void Begin(Runtime runtime) => Global.Load(PathOf("Global"));
    }
}
