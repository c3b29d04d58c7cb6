using DataCenter;
using TitleRow = DataCenter.KingdomTitle.DataNode;

namespace Verdanth;

/// <summary>The titles of the kingdom: who holds them, who may give and take them, and at what price.</summary>
public sealed class KingdomTitleManager : VanillaSingleton<KingdomTitleManager>
{
    public Signal<List<KingdomTitleTierData>> OnKingdomTitleTierData { get; } = new();

    /// <summary>The titles with their holders, as last sent by the server.</summary>
    public List<KingdomTitleTierData> CurTierDatas { get; private set; } = [];

    /// <summary>
    /// The number of appointments to the council that the present king has made. `K1` is the tier of the council's titles.
    /// </summary>
    public int KingdomTitleK1AppointCount { get; set; }

    public static int K1AppointLimit => Table.K1AppointCostNode.AppointLimit;

    /// <summary>The price in gems of the next appointment to the council; null when the king has none left.</summary>
    public int? NextK1AppointCost =>
        KingdomTitleK1AppointCount < K1AppointLimit ? GetK1AppointPayCost(KingdomTitleK1AppointCount + 1) : null;

    /// <summary>The template id of the player's own title, or 0.</summary>
    public static int MyTitle => MyCharacterContextManager.Instance.MyCityData?.KingdomTitleTemplateId ?? 0;

    /// <summary>The ids of the sections in which titles are listed, in order.</summary>
    public static List<string> Categories => [.. Table.DataList.Select(static row => row.Category).OfType<string>().Distinct().Order()];

    private static DataCenter.KingdomTitle.Root Table => DataContext.Tables.KingdomTitle;

    public static TitleRow? GetKingdomTitleData(int templateId) => Table.GetDataNodeByIndex(templateId);

    public static EKingdomTitleTier GetTitleTier(int templateId) =>
        GetKingdomTitleData(templateId)?.KingdomTitleTier ?? EKingdomTitleTier.None;

    public static bool IsKing(int templateId) => GetTitleTier(templateId) == EKingdomTitleTier.K0;

    public static List<TitleRow> GetTierData(EKingdomTitleTier tier) => [.. Table.DataList.Where(row => row.KingdomTitleTier == tier)];

    /// <summary>Returns the titles of a section, in the order in which they are listed.</summary>
    public static List<TitleRow> GetCategoryData(string category) =>
        [.. Table.DataList.Where(row => row.Category == category).OrderBy(static row => row.CategorySortOrder)];

    /// <summary>Returns the sections whose titles the holder of this title may give.</summary>
    public static List<string> GetAppointDatasFromCategory(int templateId) =>
        [
            .. AuthorityOf(templateId)
                .Select(static tier => GetTierData(tier).Find(static row => row.Category is not null)?.Category)
                .OfType<string>()
                .Distinct(),
        ];

    /// <summary>
    /// Whether a player with the title `curTemplateId` may replace or take away the title `targetTemplateId`. If the target has no title,
    /// any player who may give titles can give one.
    /// </summary>
    public static bool CanAppointTitle(int curTemplateId, int targetTemplateId)
    {
        var target = GetTitleTier(targetTemplateId);
        return AuthorityOf(curTemplateId).Any(tier => target == EKingdomTitleTier.None || tier == target);
    }

    /// <summary>
    /// Returns the price in gems of an appointment to the council; null when the table has none. `appointCount` is 1 for a king's first.
    /// `TitleFeature` in the realm takes the same price.
    /// </summary>
    public static int? GetK1AppointPayCost(int appointCount) =>
        Table.K1AppointCostNode.CostSettingList.FirstOrDefault(one => one.AppointCount == appointCount)?.AppointGemCost;

    /// <summary>Returns the icon of the title's first buff.</summary>
    public static Sprite? GetKingdomTitleIcon(TitleRow row) =>
        StuffUtil.FindIcon(row.BuffListList.FirstOrDefault()?.RefNodeBy_BuffInfoId()?.BuffIcon);

    public static string GetKingdomTitleName(TitleRow row) => StringTable.GetKingdomTitleNameString(row.Id) ?? row.Id;

    public static string GetKingdomTitleNameWithColor(TitleRow row) =>
        $"<color={UIKingdomTitleResource.Instance.GetKingdomTitleTierColor(row.KingdomTitleTier)}>{GetKingdomTitleName(row)}</color>";

    /// <summary>Returns the holder of a title; null when nobody holds it.</summary>
    public KingdomTitleTierData? GetHolder(TitleRow row) =>
        CurTierDatas.Find(one => one.templateId == row.TemplateId && one.characterDbId > 0);

    /// <summary>Returns the time until the title can be given again. `TitleFeature` in the realm has the same rule.</summary>
    public TimeSpan GetRemainAppointTime(TitleRow row)
    {
        if (row.AppointCoolTime is not { } seconds || CurTierDatas.Find(one => one.templateId == row.TemplateId) is not { } record)
            return TimeSpan.Zero;
        var left = record.updateTime - TimeUtil.Now + TimeSpan.FromSeconds(seconds);
        return left > TimeSpan.Zero ? left : TimeSpan.Zero;
    }

    /// <summary>Asks the server who holds which title. Returns false without a reply.</summary>
    public static async Task<bool> RequestHolders() =>
        await NetworkManager.Instance.Send<SC_KINGDOMTITLE_TIER_DATA>(new CS_KINGDOMTITLE_TIER_DATA(), waitForPrevPacketResponse: true)
            is not null;

    /// <summary>Asks the player whether to take a title away.</summary>
    public static void AskToRemove(TitleRow row, Action agreed) =>
        UIManager.Instance.Ask("UIKingdomTitleRemoveConfirm", agreed, GetKingdomTitleName(row));

    /// <summary>Takes a title away. Returns whether the server has accepted that.</summary>
    public static async Task<bool> RequestRemove(TitleRow row, long characterId)
    {
        var request = new CS_KINGDOMTITLE_TIER_DELETE { templateId = row.TemplateId, characterDbId = characterId };
        var reply = await NetworkManager.Instance.Send<SC_KINGDOMTITLE_TIER_DELETE>(request);
        if (reply?.result != EResultCS.Success)
            return false;
        UIToastManager.Instance.ShowToast("SuccessKingdomTitleRemove");
        RequestHolders().Forget();
        return true;
    }

    /// <summary>Requests the holders again, when a city on the map has got or lost a title.</summary>
    public static void OnChangedCityKingdomTitle() => RequestHolders().Forget();

    public void OnSC_KINGDOMTITLE_TIER_DATA(List<KingdomTitleTierData> holders)
    {
        CurTierDatas = holders;
        OnKingdomTitleTierData.Raise(holders);
    }

    private static IEnumerable<EKingdomTitleTier> AuthorityOf(int templateId)
    {
        var tier = GetTitleTier(templateId);
        return Table
            .AuthorityDataList.Where(one => one.KingdomTitleTier == tier)
            .SelectMany(static one => one.AppointAndRemoveList)
            .Select(static one => one.Tier);
    }
}
