namespace Verdanth;

/// <summary>
/// Remembers on this device which commanders the player had when the gift for the first purchase came. For a commander whom the player had
/// already, the gift contained statues instead.
/// </summary>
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
