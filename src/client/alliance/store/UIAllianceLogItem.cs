/*
 * Fills one log row from either of two records, a spending of alliance currency or a stocking of
 * the store. Each SetData overload turns its record into a sentence, an image, a time and a list
 * of icons, and Show writes these to the widgets and remembers whose portrait it is. A tap on the
 * portrait reads the remembered id at that moment, asks for the profile and opens a tooltip beside
 * the portrait.
 */
using DataCenter;

namespace Verdanth;

/// <summary>A row of the alliance's logs: who spent what and when, on a building, a research or the store.</summary>
public sealed class UIAllianceLogItem : UIWidget
{
    [Required]
    private UIUserThumbnailWidget _userThumbnail;

    [Required]
    private UIBaseItemList _logValueStuff;
    private Label? _desc;
    private UIORVEKText? _loggedTime;

    // Whose profile a tap on the portrait opens; 0 when the log does not tell the player's id.
    private long _characterId;

    public void SetData(AllianceCurrencyUseLog log)
    {
        var name = Markup.Literal(log.useCharacterName);
        var tables = DataContext.Tables;
        // A research or building whose row is not in the table fails its `when` test and falls
        // through to the last case, so the text is then just the name, as for every other reason.
        var text = log.useReason switch
        {
            EAllianceCurrencyUseReason.Research when tables.AllianceResearchLevel.GetDataNodeByIndex(log.reasonParam) is { } level =>
                StringUtil.FormatUI(
                    "AllianceCurrencyUseReason_AllianceResearch",
                    name,
                    StringTable.GetAllianceResearchLevelNameString(level.Id)
                ),
            EAllianceCurrencyUseReason.Building when tables.AllianceBuilding.GetDataNodeByIndex(log.reasonParam) is { } building =>
                StringUtil.FormatUI("AllianceCurrencyUseReason_Building", name, StringTable.GetAllianceBuildingNameString(building.Id)),
            _ => name,
        };
        // Sorted by type, so that the icons keep the same order from row to row whatever the order
        // in the log.
        var spent = log
            .useCurrencies.OrderBy(static one => one.type)
            .Select(static one => new UIStuffIcon.DataParam(EStuffType.AllianceCurrency, one.type.ToString(), one.amount));
        // The id 0 makes Show switch off the portrait, so no profile is requested for such a row.
        Show(0, log.useCharacterImage, text, log.useDate, [.. spent]);
    }

    public void SetData(AllianceStoreGoodsStockLog log)
    {
        // Stays empty when the table has no such article; the sentence is still shown, only
        // without an icon.
        List<UIStuffIcon.DataParam> stuff = [];
        if (DataContext.Tables.AllianceStore.GetDataNodeByIndex(log.goodsTemplateId)?.GoodsNode is { } goods)
            stuff.Add(new(goods.StuffType, goods.StuffId, log.stockAmount));
        var text = StringUtil.FormatUI(
            "AllianceStore_Stocked",
            Markup.Literal(log.stockCharacterName),
            log.spendCreditAmount.ToThousandSeperated()
        );
        // The image comes from the current member list. Someone not found there gets image 0, but
        // the portrait still opens the profile through the id.
        Show(
            log.stockCharacterId,
            AllianceManager.Instance.Info.GetMember(log.stockCharacterId)?.characterImage ?? 0,
            text,
            log.stockDate,
            stuff
        );
    }

    protected override void CheckBindings()
    {
        base.CheckBindings();
        _userThumbnail.IconButton?.OnClick.Listen(Life, () => OnPortraitClicked().Forget());
    }

    private void Show(long characterId, int image, string text, DateTime time, List<UIStuffIcon.DataParam> stuff)
    {
        _characterId = characterId;
        _userThumbnail.UpdateProfileImage(image);
        _userThumbnail.Interactable = characterId != 0;
        _desc.SetTextSafe(text);
        _loggedTime.SetTimeTextSafe(time);
        _logValueStuff.AddOrUpdateItems<UIStuffIcon>(
            stuff.Count,
            (i, icon) => icon.SetData(stuff[i] with { ContextParams = UIStuffIconContextParams.ShowTooltipOnly }).Apply()
        );
    }

    private async Task OnPortraitClicked()
    {
        // The row may be filled with another record during the request. The id is therefore kept
        // here and compared afterwards, and the profile is dropped if the row is dead or now shows
        // someone else.
        var asked = _characterId;
        if (MyCharacterContextManager.Instance.IsMyCharacter(asked))
            UIToastManager.Instance.ShowToast("AllianceCanNotCheckOwnProfile");
        else if (await ProfileUtil.Request(asked) is { } profile && !IsDead && asked == _characterId)
            AllianceManager.ShowMemberTooltip(_userThumbnail.Owner, profile);
    }
}
