using DataCenter;

namespace Verdanth;

/// <summary>Window with a player's statistics. The template says which numbers are shown, and where.</summary>
public sealed class UIMoreInfoPopup : UIProfilePopupBase
{
    private const string MaxGodPower = "MaxGodPower";

    private Map<string, UIMoreInfoList> _infoLists = [];

    public static void Open(SC_PROFILE_VIEW profile) =>
        UIManager.Instance.OpenPopupAsync<UIMoreInfoPopup>("UIMoreInfoPopup", popup => popup.SetData(profile));

    protected override void ShowProfile(ProfileData data)
    {
        foreach (var (part, power) in GovernorManager.Instance.CharacterInfo.GodPowers)
            SetMoreInfoList(part.ToString(), StringTable.GetUIString(part.ToString()), IsMyProfile ? power : null);
        SetMoreInfoList(MaxGodPower, StringTable.GetStatisticNameString(MaxGodPower), data.maxGodPower);
        // The server may send a statistic in several parts, such as one for each kind of goods, or not at all, which means 0.
        foreach (var type in Enum.GetValues<ECharacterStatisticType>())
        {
            var sum = data.statisticData.Where(one => one.type == type).Sum(static one => one.value);
            SetMoreInfoList(type.ToString(), StringTable.GetStatisticNameString(type.ToString()), sum);
        }
    }

    // Shows a value. Null shows a question mark, for values that the server doesn't tell of other players.
    private void SetMoreInfoList(string id, string? label, long? value) =>
        _infoLists.Get(id)?.SetText(label, value?.ToThousandSeperated() ?? "?");
}
