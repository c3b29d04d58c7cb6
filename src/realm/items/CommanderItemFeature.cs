/*
 * Answers two requests, and both follow the same path: check the commander and the item, take the
 * item through ItemFeature.Spend, and only then give something in return. A refusal at any check
 * costs the player nothing. Teach turns books into experience, while Exchange turns common statues
 * into a drawn number of the commander's own.
 */
namespace Realm;

/// <summary>Items for a commander: books give experience, and common statues are exchanged for the commander's own.</summary>
internal sealed class CommanderItemFeature : Feature
{
    private ItemFeature Items => Realm.Feature<ItemFeature>();

    protected override void Begin()
    {
        On<CS_COMMANDER_LEVELEXP_ADD_ITEM>(
            (player, message) => player.Send(new SC_COMMANDER_LEVELEXP_ADD_ITEM { result = Teach(player, message) })
        );
        On<CS_STATUE_EXCHANGE>((player, message) => player.Send(Exchange(player, message)));
    }

    public override void Grow(Player player)
    {
        const long Each = 60;
        // Commanders can share a common statue, so Distinct keeps it from being given once for
        // each of them. Commanders without one are skipped.
        var common = Realm.Tables.CommanderBasic.DataList.Select(row => row.CommonStatueDataNode?.StuffId).OfType<string>().Distinct();
        Realm.Wallet.Refund(player, common.Select(id => Realm.ToStuff(EStuffType.Item, id, Each)!));
    }

    private EResultCS Teach(Player player, CS_COMMANDER_LEVELEXP_ADD_ITEM message)
    {
        if (!player.Part<Army>().Commanders.TryGetValue(message.commanderTemplateId, out var commander))
            return EResultCS.FailedCommanderNotExist;
        var rarity = Realm.Tables.CommanderBasic.GetDataNodeByIndex(commander.templateId)!.Rarity;
        // Experience is refused if there is no row for the next level, or if that level needs a
        // higher grade than the commander has. A level 10 commander is checked against the row for
        // level 11.
        if (Realm.Tables.CommanderLevel.GetDataNode(rarity, commander.level + 1) is not { } next || next.NeedGrade > commander.grade)
            return EResultCS.FailedCommanderMaxLevel;
        // Finds the stack and at the same time requires that the item gives experience; other
        // items are refused as if missing.
        if (Items.Find(player, message.itemObjectId) is not { LevelUpInfoNode: { } gives } book)
            return EResultCS.FailedInsufficientItem;
        var result = Items.Spend(player, book, message.amount);
        // The cast comes before the multiplication, so that the product is computed as a long.
        if (result == EResultCS.Success)
            Realm.Feature<CommanderFeature>().GiveExperience(player, commander.templateId, (long)gives.LevelExp * message.amount);
        return result;
    }

    private SC_STATUE_EXCHANGE Exchange(Player player, CS_STATUE_EXCHANGE message)
    {
        var commander = Realm.Tables.CommanderBasic.GetDataNodeByIndex(message.commanderTemplateId);
        var offer = Realm.Tables.StatueExchange.GetDataNodeByIndex(message.exchangeTemplateId);
        var common = Items.Find(player, message.commonStatueId);
        if (commander is null || !player.Part<Army>().Commanders.ContainsKey(commander.TemplateId))
            return new SC_STATUE_EXCHANGE { result = EResultCS.FailedCommanderNotExist };
        // The statue must be the very one that belongs to this commander. A commander without a
        // common statue never matches, so the exchange is refused.
        if (offer is null || common is null || common.Id != commander.CommonStatueDataNode?.StuffId)
            return new SC_STATUE_EXCHANGE { result = EResultCS.FailedCommonStatueNotExist };
        var result = Items.Spend(player, common, offer.NeedCommonStatue);
        if (result != EResultCS.Success)
            return new SC_STATUE_EXCHANGE { result = result };
        // One request takes the offer's price once and makes one draw, in which Prob is the weight
        // of each entry.
        var gained = Realm.Wallet.Pick(offer.ReturnDataList, one => one.Prob)!.ReturnStatue;
        Realm.Wallet.Give(player, [Realm.ToStuff(EStuffType.Item, commander.StatueDataNode.StuffId, gained)!]);
        return new SC_STATUE_EXCHANGE { addedAmount = gained };
    }
}
