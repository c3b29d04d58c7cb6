using Engine;

namespace Verdanth;

/// <summary>Remembers on this device whom the player had when the first purchase's gift came: a commander came as statues then.</summary>
public static class FirstPurchaseGift
{
    private static string Key => OrvekPlayerPrefsKey.OfCharacter("CommandersBeforeFirstPurchase");

    public static bool HadCommander(string id) => OrvekPlayerPrefs.GetStringUnique(Key, "").Split(',').Contains(id);

    public static void Remember() =>
        OrvekPlayerPrefs.SetStringUnique(
            Key,
            string.Join(',', CommanderManager.Instance.CommanderList.Select(static commander => commander.Id))
        );
}
