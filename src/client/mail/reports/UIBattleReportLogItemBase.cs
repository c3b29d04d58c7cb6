/*
 * Shows one side of a fight, the player's or the enemy's, from a `BattleEngagement`. `Set` picks
 * the side by `isMine`, fills in commanders, name and portrait itself, and leaves the soldier
 * numbers to `SetCommonInfo` and loot, losses and rewards to `SetSpoils`. Experience, loot and
 * losses are for the player's side alone, so `isMine` also keeps them off the enemy's. Troop
 * details aren't part of the engagement: `OpenTroopInfo` downloads them when the button is tapped.
 */
using DataCenter;

namespace Verdanth;

/// <summary>One side of a fight: its name and commanders, its losses, and what it has gained.</summary>
public sealed class UIBattleReportLogItemBase : UIBase
{
    [Required]
    private UIBattleReportCommanderItemBase PrimaryCommander,
        SecondaryCommander;

    [Required]
    private UIUserThumbnailWidget ThumbnailWidget;

    [Required]
    private UIBattleCounts Counts;

    [Required]
    private UIORVEKButton TroopInfoButton,
        ShowLootDetail;

    [Required]
    private UIBaseItemList LootItems,
        LossItems,
        RewardItems;
    private Label? CharacterNameText,
        DamagePercentageText,
        RemainPowerPercentageText,
        DeltaPowerText;
    private Slider? RemainPowerRatioSlider;
    private UIPositionShortcutBase? PositionShortcut;
    private SceneObject? Won,
        Defeated,
        Power,
        Loot,
        NoLoot,
        LootOverloading,
        Loss,
        NoLoss,
        Reward;

    public void Set(BattleEngagement engagement, bool isMine)
    {
        var side = isMine ? engagement.Log.me : engagement.Log.opponent;
        var isNpc = !isMine && engagement.IsOpponentNpc;
        // The parentheses make `not` cover both types; without them a raid boss would count as
        // having a level to show. Where this is false, the commanders appear by name only.
        var showsLevel = side.objectType is not (EFieldObjectType.NPC or EFieldObjectType.RaidBoss);
        // Null hides the experience line of both commanders, as it does for the enemy's side.
        // Otherwise both get the same full amount; it isn't split between them.
        long? exp = isMine && engagement.IsExpVisible ? side.npcReward.exp : null;
        var place = isNpc ? engagement.Log.position : side.position;
        PrimaryCommander.Set(side.mainCommanderTID, side.mainCommanderLevel, showsLevel, exp);
        SecondaryCommander.Set(side.subCommanderTID, side.subCommanderLevel, showsLevel, exp);
        CharacterNameText.SetTextSafe(BattleEngagement.GetName(side));
        // Without a sprite the side's own `characterImage` is used, as for a player, for whom
        // `GetPortrait` gives null.
        if (FieldSprites.Get(BattleEngagement.GetPortrait(side)) is { } face)
            ThumbnailWidget.UpdateProfileImage(face);
        else
            ThumbnailWidget.UpdateProfileImage(side.characterImage);
        PositionShortcut?.Set(place.X, place.Y);
        Power.SetActiveSafe(!isNpc);
        SetCommonInfo(side);
        // A city whose own soldiers are beaten isn't lost, and can't be plundered, while an ally's troop still defends it.
        var isCityLost = engagement.Log.opponent is { objectType: EFieldObjectType.City, result: EBattleResult.Lose };
        // The last argument can be true only for the player's side, since it needs this side to
        // win and the opponent, a city, to lose.
        SetSpoils(side, isMine, side.result == EBattleResult.Win && isCityLost);
        TroopInfoButton.SetActiveSafe(engagement.Version >= EBattleReportVersion.SinceM34 && (isMine || engagement.Log.isPC));
        TroopInfoButton.OnClick.Listen(
            _disposables,
            () => _disposables.Run(token => OpenTroopInfo(engagement.TroopInfoURL, isMine, token))
        );
        ShowLootDetail.OnClick.Listen(
            _disposables,
            () =>
                UIManager.Instance.OpenPopupAsync<UIResourcePlunderPopupBase>(
                    "UIResourcePlunderPopup",
                    popup => popup.SetData(side.cityLoot)
                )
        );
    }

    private static async Task OpenTroopInfo(string address, bool isMine, CancellationToken token)
    {
        // Both sides load the same address, and `isMine` is handed on to tell them apart.
        // Cancelling ends the wait with an exception, so neither popup nor toast appears then; the
        // toast is for a null result.
        if (await AzureBlobManager.Instance.GetDataFromJson<LocalFullLogSchema>(address).WaitAsync(token) is { } troops)
            _ = UIManager.Instance.OpenPopupAsync<UIBattleTroopInfoPopup>("UIBattleTroopInfoPopup", popup => popup.SetData(troops, isMine));
        else
            UIToastManager.Instance.ShowToast("Mail_DocumentFailed");
    }

    private void SetCommonInfo(LocalSummaryMemberSchema side)
    {
        // A side may end with more soldiers than it had, since wounded from earlier fights are healed, too.
        var remaining = side.start == 0 ? 0 : MathF.Min(1, (float)side.end / side.start);
        DamagePercentageText.SetActiveSafe(side.start > 0);
        // With 400 soldiers before and 300 after, `remaining` is 0.75, so the damage reads 25.00%
        // and the rest 75.0%. With none before, the damage would read 100.00%, which is why the
        // label is hidden in that case.
        DamagePercentageText.SetTextSafe(StringUtil.FormatUI("CombatReport_Damage", $"{100 * (1 - remaining):0.00}%"));
        RemainPowerPercentageText.SetTextSafe($"{100 * remaining:0.0}%");
        RemainPowerRatioSlider?.SetQuietly(remaining);
        DeltaPowerText.SetTextSafe(side.godPowerDelta.ToThousandSeperated());
        Counts.SetData(side.start, side.heal, side.dead, side.heavyDamaged, side.slightDamaged, side.end);
        Won.SetActiveSafe(side.result == EBattleResult.Win);
        Defeated.SetActiveSafe(side.result == EBattleResult.Lose);
    }

    private void SetSpoils(LocalSummaryMemberSchema side, bool isMine, bool hasBeatenCity)
    {
        // Each troop lists its own currencies, so equal types are added up: 300 and 200 of one
        // type become a single entry of 500.
        var loot = side
            .cityLoot.lootData.SelectMany(static troop => troop.currencies)
            .GroupBy(static one => one.type)
            .Select(static same => new CurrencyData { type = same.Key, amount = same.Sum(static one => one.amount) });
        LootItems.ShowCurrencies(isMine && side.cityLoot.lootResult == ECityLootResult.Success ? loot : []);
        LossItems.ShowCurrencies(isMine ? side.cityLose.loseCurrencies : []);
        // Unlike loot and losses, rewards aren't limited to the player's side. Entries without a
        // positive amount are dropped, so they can't make the reward section appear.
        RewardItems.ShowStuffs(MailUtil.SortMailRewards(side.npcReward.stuffs.Where(static one => one.amount > 0)));
        // Shown whenever the player has beaten a city. If there was nothing to take, the section says so.
        Loot.SetActiveSafe(isMine && hasBeatenCity && side.cityLoot.lootResult == ECityLootResult.Success);
        NoLoot.SetActiveSafe(LootItems.Count == 0);
        ShowLootDetail.Owner.Active = LootItems.Count > 0;
        LootOverloading.SetActiveSafe(isMine && side.cityLoot.lootResult == ECityLootResult.FailedTroopCargoIsFull);
        // Shown whenever the player's city was defeated. If no resources were lost, the section says so.
        Loss.SetActiveSafe(isMine && side is { objectType: EFieldObjectType.City, result: EBattleResult.Lose });
        NoLoss.SetActiveSafe(LossItems.Count == 0);
        Reward.SetActiveSafe(RewardItems.Count > 0);
    }
}
