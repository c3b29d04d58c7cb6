/*
 * Turns table rows, server data and the player's own stacks into the properties that a stuff icon
 * shows. Calls that name stuff by type and id lead to one switch, which looks up the row and
 * passes it to the fill for its kind; a failed lookup ends in Unknown. A fill starts with Begin,
 * which resets the icon, and sets its own properties afterwards. The public fills return the icon
 * without calling Apply, so that the caller can still change something, such as ShowAmount, before
 * applying it.
 */
using DataCenter;
using ItemRow = DataCenter.ItemNormal.DataNode;

namespace Verdanth;

/// <summary>Fills a stuff icon from data of each kind. An id that no table has is logged, and leaves the icon as it was.</summary>
public partial class UIStuffIcon
{
    private static DataTables Tables => DataContext.Tables;

    /// <summary>
    /// Fills the icon by a type and an id as the tables' rows name them. For `Box` and `Select`, the id is that of the item that is opened.
    /// </summary>
    public UIStuffIcon SetData(EStuffType stuffType, string stuffId, long stuffAmount, UIStuffIconContextParams context = default) =>
        stuffType switch
        {
            EStuffType.None or EStuffType.Gacha or EStuffType.CivilizationReward => this,
            EStuffType.Currency when StuffUtil.FindCurrency(stuffId) is { } row => SetDataByCurrency(row, stuffAmount, context),
            EStuffType.Point when StuffUtil.FindPoint(stuffId) is { } row => SetDataByPoint(row, stuffAmount, context),
            EStuffType.Item or EStuffType.Box or EStuffType.Select when Tables.ItemNormal.GetDataNode(stuffId) is { } row =>
                SetDataByItemNormal(row, stuffAmount, context),
            EStuffType.Commander when Tables.CommanderBasic.GetDataNode(stuffId) is { } row => SetDataByCommander(row, context),
            EStuffType.Soldier when Tables.Soldier.GetDataNode(stuffId) is { } row => SetDataBySoldier(row, stuffAmount, context),
            EStuffType.AllianceCurrency when StuffUtil.FindAllianceCurrency(stuffId) is { } row => SetDataByAllianceCurrency(
                row,
                stuffAmount,
                context
            ),
            EStuffType.AllianceGift when Tables.AllianceGift.GetDataNode(stuffId) is { } row => SetDataByAllianceGift(
                row,
                stuffAmount,
                context
            ),
            _ => Unknown(stuffType, stuffId),
        };

    public UIStuffIcon SetData(DataParam data) => SetData(data.Type, data.Id, data.Amount, data.ContextParams);

    /// <summary>
    /// Wraps the stuff and the context in a DataParam, so that it takes the same way through the
    /// switch as a plain type and id.
    /// </summary>
    public UIStuffIcon SetData(IStuff stuff, UIStuffIconContextParams context = default) => SetData(new DataParam(stuff, context));

    /// <summary>Fills the icon from the server's data.</summary>
    public UIStuffIcon SetData(StuffData data, UIStuffIconContextParams context = default) =>
        SetData(StuffUtil.ToParam(data) with { ContextParams = context });

    /// <summary>Shows any picture with a name. An amount of 0 is not shown.</summary>
    public UIStuffIcon SetData(Sprite? icon, string? name, long amount, UIStuffIconContextParams context = default)
    {
        // There is no row behind such a picture, so it gets no type, id or template id. The null
        // tooltip means that a tap shows none, even if the context allows tooltips.
        Begin(EStuffType.None, "", 0, amount, context);
        (Icon, StuffName, ShowAmount, TooltipInfoData) = (icon, name, amount > 0, null);
        return this;
    }

    /// <summary>
    /// Fills from the row alone, for items that the player need not own. The overload for a stack
    /// adds what only an owned item has.
    /// </summary>
    public UIStuffIcon SetDataByItemNormal(ItemRow row, long amount, UIStuffIconContextParams context = default)
    {
        Begin(EStuffType.Item, row.Id, row.TemplateId, amount, context);
        ItemRarity = row.Rarity;
        Background = ItemNormalResource.Instance.FindBackground(row.Rarity);
        Icon = StuffUtil.FindIcon(row.Icon);
        // Only an item that is limited to soldiers of some tier gets a tier sign. A missing
        // condition or a tier of 0 gives none.
        GradeSprite = row.SoldierConstraintConditionNode is { UnitTier: > 0 and var tier } ? StuffUtil.FindTierIcon(tier) : null;
        StuffName = StringTable.GetItemNameString(row.Id);
        Desc = StringTable.GetItemDescString(row.Id);
        DetailInfo = StringTable.GetItemRewardInfoString(row.Id);
        HasDetailInfo = !string.IsNullOrEmpty(DetailInfo);
        // Takes the name and description from the properties, so it has to come after both are
        // set.
        TooltipInfoData = new TooltipInfo(StuffName, Desc);
        return this;
    }

    public UIStuffIcon SetDataByItemNormal(ItemNormal stack, UIStuffIconContextParams context = default)
    {
        // The object id and the mark for new items are set after this call, because it resets the
        // icon.
        SetDataByItemNormal(stack.Row, stack.Amount, context);
        (ObjectId, IsNew) = (stack.ItemObjectId, stack.IsNew);
        return this;
    }

    /// <summary>
    /// The id of the goods serves as the id of an item. Unlike the fill for VIP goods, this one
    /// takes no context from the caller.
    /// </summary>
    public UIStuffIcon SetDataByStoreNormal(DataCenter.StoreNormal.DataNode goods) => SetDataByGoods(goods.Id, default);

    public UIStuffIcon SetDataByStoreVip(DataCenter.StoreVip.DataNode goods, UIStuffIconContextParams context = default) =>
        SetDataByGoods(goods.Id, context);

    public UIStuffIcon SetDataByCurrency(DataCenter.Currency.CurrencyDataNode row, long amount, UIStuffIconContextParams context = default)
    {
        // The enum's name becomes the id and its number the template id. Named and ShowTooltip
        // later look up the texts by that name.
        Begin(EStuffType.Currency, row.Id.ToString(), (int)row.Id, amount, context);
        return Named(row.Icon);
    }

    /// <summary>
    /// Goes through the lookup by name, so a type without a row is logged and does not reach the
    /// fill.
    /// </summary>
    public UIStuffIcon SetDataByCurrency(ECurrencyType type, long amount, UIStuffIconContextParams context = default) =>
        SetData(EStuffType.Currency, type.ToString(), amount, context);

    public UIStuffIcon SetDataByPoint(DataCenter.Point.PointDataNode row, long amount, UIStuffIconContextParams context = default)
    {
        Begin(EStuffType.Point, row.Id.ToString(), (int)row.Id, amount, context);
        DetailInfo = amount.ToThousandSeperated();
        // This one point also shows progress towards its reward. It has to follow Begin, which
        // would reset the progress.
        if (row.Id == EPointType.DailyGodMileage)
            SetMileageProgress();
        return Named(row.Icon);
    }

    public UIStuffIcon SetDataByReesourceStuff(ResourceStuffBase resource, UIStuffIconContextParams context = default) =>
        SetData(resource.StuffType, resource.Id, resource.Amount, context);

    public UIStuffIcon SetDataByAllianceCurrency(
        DataCenter.AllianceCurrency.CurrencyDataNode row,
        long amount,
        UIStuffIconContextParams context = default
    )
    {
        Begin(EStuffType.AllianceCurrency, row.Id.ToString(), (int)row.Id, amount, context);
        return Named(row.Icon);
    }

    public UIStuffIcon SetDataByAllianceGift(DataCenter.AllianceGift.DataNode row, long amount, UIStuffIconContextParams context = default)
    {
        // The amount is kept in the icon although it is not shown. The template id stays 0.
        Begin(EStuffType.AllianceGift, row.Id, 0, amount, context);
        Icon = StuffUtil.FindIcon(row.Icon);
        StuffName = StringTable.GetItemNameString(row.Id);
        Desc = StringTable.GetItemDescString(row.Id);
        ShowAmount = false;
        TooltipInfoData = new TooltipInfo(StuffName, Desc);
        return this;
    }

    public UIStuffIcon SetDataByCommander(DataCenter.CommanderBasic.DataNode row, UIStuffIconContextParams context = default)
    {
        // A commander counts as one piece, so there is no amount to pass.
        Begin(EStuffType.Commander, row.Id, row.TemplateId, 1, context);
        FillCommander(row);
        // Needs the name that FillCommander has just set.
        TooltipInfoData = new TooltipInfo(StuffName);
        return this;
    }

    /// <summary>
    /// Without a row the icon stays as it was, and nothing is logged, unlike for an unknown id.
    /// </summary>
    public UIStuffIcon SetDataByCommander(CommanderData commander, UIStuffIconContextParams context = default)
    {
        if (commander.DataNode is not { } row)
            return this;
        SetDataByCommander(row, context);
        // Replaces the frame that the fill by row chose, since only the player's commander tells
        // whether it is awakened.
        Frame = CommanderResource.Instance.FindFrame(commander.IsAwakening, row.Rarity);
        return this;
    }

    /// <summary>Without an `amount`, shows how many of the soldiers are alive.</summary>
    public UIStuffIcon SetDataBySoldier(LatestSoldierInfo soldiers, long? amount = null, UIStuffIconContextParams context = default) =>
        soldiers.DataNode is { } row
            ? SetDataBySoldier(row, amount ?? soldiers.GetTargetStateAmount(ESoldierState.Alive), context)
            : Unknown(EStuffType.Soldier, $"{soldiers.TemplateId}");

    /// <summary>
    /// The switch and the overload for the player's soldiers both end here, so an override changes
    /// what they show, too.
    /// </summary>
    public virtual UIStuffIcon SetDataBySoldier(DataCenter.Soldier.DataNode row, long amount, UIStuffIconContextParams context = default)
    {
        Begin(EStuffType.Soldier, row.Id, row.TemplateId, amount, context);
        // Set here because Named fills in only the icon, the name and the tooltip, and leaves the
        // description and tier sign alone.
        Desc = StringTable.GetUnitDescString(row.Id);
        GradeSprite = StuffUtil.FindTierIcon(row.UnitTier);
        return Named(row.FacePortraitPath);
    }

    /// <summary>
    /// The server names a buff by its number, so the row is found by index instead of by id. If
    /// there is none, the icon stays unchanged.
    /// </summary>
    public UIStuffIcon SetDataByBuff(NetworkMessage.BuffData buff) =>
        SetDataByBuff(Tables.BuffInfo.GetDataNodeByIndex(buff.buffTemplateId));

    public UIStuffIcon SetDataByBuff(DataCenter.BuffInfo.DataNode? row)
    {
        if (row is null)
            return this;
        // Passes the icon's own context back in. The argument is read before Begin resets
        // anything, so a context from an earlier fill is kept.
        Begin(EStuffType.Item, "", 0, 0, ContextParams);
        // A buff without a rarity keeps the background that the reset left.
        if (row.Rarity is { } rarity)
            Background = ItemNormalResource.Instance.FindBackground(rarity);
        (Icon, ShowAmount, TooltipInfoData) = (StuffUtil.FindIcon(row.BuffIcon), false, new TooltipInfo());
        return this;
    }

    [Listed]
    public UIStuffIcon SetDataByResearch(DataCenter.Research.DataNode row)
    {
        // Keeps the context that the icon already has, as the fill for buffs does.
        Begin(EStuffType.None, row.Id, row.TemplateId, 0, ContextParams);
        Icon = StuffUtil.FindIcon(row.Icon);
        StuffName = StringTable.GetResearchNameString(row.Id);
        Desc = StringTable.GetResearchDescString(row.Id);
        ShowAmount = false;
        return this;
    }

    public UIStuffIcon SetDataBySVSPoint(ESvSPointType type, long amount)
    {
        // The type is None, but the id is the name of the enum value. ShowTooltip parses that name
        // to recognise these points, so another form of id would leave them without a tooltip.
        Begin(EStuffType.None, type.ToString(), 0, amount, UIStuffIconContextParams.ShowTooltipOnly);
        // Without a row only the picture is missing; the name and the tooltip are still set.
        if (Tables.SvSPoint.GetDataNode(type) is { } row)
            Icon = Assets.Get<Sprite>(row.Icon).EndWith(Use).Value;
        StuffName = StringTable.GetSvSPointNameString(StuffId);
        TooltipInfoData = new TooltipInfo(StuffName);
        return this;
    }

    /// <summary>
    /// A scout is shown by its face only: no amount, name or tooltip is filled in.
    /// </summary>
    public UIStuffIcon SetDataByScout(DataCenter.FieldObjectScout.DataNode row) => SetDataByFace(row.Id, row.FacePortraitPath);

    [Listed]
    public UIStuffIcon SetDataByAssistCarriage(DataCenter.FieldObjectAssistCarriage.DataNode row) =>
        SetDataByFace(row.Id, row.FacePortraitPath);

    /// <summary>Fills in what all icons of a commander show of the commander's row.</summary>
    protected void FillCommander(DataCenter.CommanderBasic.DataNode row)
    {
        (StuffType, StuffId, TemplateId, RarityType) = (EStuffType.Commander, row.Id, row.TemplateId, row.Rarity);
        Background = CommanderResource.Instance.FindBackground(row.Rarity);
        // A row does not tell whether a commander is awakened, so the plain frame is the default,
        // which a caller may replace afterwards.
        Frame = CommanderResource.Instance.FindFrame(isAwakening: false, row.Rarity);
        Icon = CommanderResource.Instance.FindPortrait(row.FacePortraitPath);
        StuffName = StringTable.GetCommanderNameString(row.Id);
        SubName = StringTable.GetCommanderSubNameString(row.Id);
        ButtonState = EUIButtonState.Normal;
    }

    /// <summary>
    /// Has to be the first step of a fill, since properties set before it may be lost in the reset.
    /// Within it, the reset comes before the new values for the same reason.
    /// </summary>
    private void Begin(EStuffType type, string id, int templateId, long amount, UIStuffIconContextParams context)
    {
        ResetData();
        (StuffType, StuffId, TemplateId, Amount, ContextParams) = (type, id, templateId, amount, context);
    }

    /// <summary>
    /// Finishes a fill whose name depends on its type and id. It reads both from the icon, so Begin
    /// must have set them.
    /// </summary>
    private UIStuffIcon Named(string icon)
    {
        Icon = StuffUtil.FindIcon(icon);
        StuffName = StuffUtil.GetName(StuffType, StuffId);
        TooltipInfoData = new TooltipInfo(StuffName);
        return this;
    }

    /// <summary>
    /// Goods are shown as the item itself, so the amount of 0 is only a filler and is hidden.
    /// </summary>
    private UIStuffIcon SetDataByGoods(string itemId, UIStuffIconContextParams context)
    {
        SetData(EStuffType.Item, itemId, 0, context);
        ShowAmount = false;
        return this;
    }

    /// <summary>
    /// Looks for the portrait among the field sprites first, and falls back to the common icons if
    /// it is not there.
    /// </summary>
    private UIStuffIcon SetDataByFace(string id, string? portrait)
    {
        Begin(EStuffType.None, id, 0, 0, default);
        (Icon, ShowAmount) = (FieldSprites.Get($"portraits/{portrait}") ?? StuffUtil.FindIcon(portrait), false);
        return this;
    }

    private void SetMileageProgress()
    {
        // Uses what the player owns, not the amount that the icon was filled with.
        var owned = MyCharacterContextManager.Instance.GetResourceAmount(EPointType.DailyGodMileage);
        var cost = Tables.PackageDailyGod.SettingNode.MileageRewardCostNode.StuffAmount;
        // With a cost of 120, owning 30 gives 0.25, and owning 150 gives 1 while the text still
        // reads 150/120. A cost of 0 gives 0 instead of a division by zero.
        Progress = cost == 0 ? 0 : Math.Clamp((float)owned / cost, 0, 1);
        ProgressText = $"{owned}/{cost}";
    }

    /// <summary>
    /// Returns the icon untouched, so that a chain of calls goes on after a bad id.
    /// </summary>
    private UIStuffIcon Unknown(EStuffType type, string id)
    {
        Log.Error($"Not Exist Data key: {type}, id: {id}");
        return this;
    }
}
