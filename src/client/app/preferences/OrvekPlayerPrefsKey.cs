namespace Verdanth;

/// <summary>Keys that several features share, and keys that belong to the present character.</summary>
public static class OrvekPlayerPrefsKey
{
    public const string MaintainPositionAfterAttack = "MaintainPositionAfterAttack";
    public const string LastInputCheatCommand = "LastInputCheatCommand";
    public const string AdventureTroopSettingKey = "AdventureTroopSetting";
    public const string CityLook = "CityLook";
    public const string AssistMail = "AssistMail";

    // Beginnings of the keys that older versions shared between all cities of an account.
    private static readonly string[] OnceSharedPrefixes =
    [
        AdventureTroopSettingKey,
        "LastChallengedAdventure",
        "Deploy_",
        "WeekAttendanceLast",
        "LastAttendanceBookOpenTime",
        "CommandersBeforeFirstPurchase",
        "HasAllianceEvaluate",
        "OpenCRM_",
        "ShopPackage_",
        "ShowVipBallonDate",
        "VipReddot_",
        .. Enum.GetNames<EChatCategory>(),
    ];

    public static string LastPromoteRenderedAge => OfCharacter();
    public static string LastTempleLevel => OfCharacter();
    public static string SeenBadges => OfCharacter();
    public static string SeenFreeActionPoints => OfCharacter();
    public static string AllianceStoreAddedGoods => OfCharacter();
    public static string LastSearchBarbarian => OfCharacter();
    public static string LastSearchPlantation => OfCharacter();
    public static string LastSearchWoodland => OfCharacter();
    public static string LastSearchStoneMine => OfCharacter();
    public static string LastSearchGoldVein => OfCharacter();

    public static string GetAdventureTroopSetting(int slotIndex) => OfCharacter(AdventureTroopSettingKey + slotIndex);

    public static string GetAdventureTroopWasFull(int slotIndex) => OfCharacter($"AdventureTroopWasFull{slotIndex}");

    /// <summary>Returns a key for the present character alone, since an account may have several cities.</summary>
    public static string OfCharacter([System.Runtime.CompilerServices.CallerMemberName] string name = "") =>
        $"{MyCharacterContextManager.Instance.CharacterId}_{name}";

    /// <summary>Gives values that an older version has saved for the whole account to the first city that is entered.</summary>
    public static void TakeOverShared()
    {
        OrvekPlayerPrefs.UniquePrefs.Rename(
            static key => Array.Exists(OnceSharedPrefixes, one => key.StartsWith(one, StringComparison.Ordinal)),
            static key => OfCharacter(key)
        );
        OrvekPlayerPrefs.GlobalPrefs.Rename(static key => key == AssistMail, static key => OfCharacter(key));
    }
}
