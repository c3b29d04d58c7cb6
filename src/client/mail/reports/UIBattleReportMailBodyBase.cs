using DataCenter;

namespace Verdanth;

/// <summary>The body of a battle report, with a block for each fight.</summary>
public sealed class UIBattleReportMailBodyBase : UIMailBodyBase
{
    [Required]
    private UIBaseItemList LocalLogs;

    // Shown after a defeat: its reason, and what to do next.
    [Required]
    private SceneObject _advice;

    [Required]
    private Label _txtmAdvice;

    [Required]
    private UIORVEKButton _btnHeal,
        _btnTrain;

    protected override void SetupProperties()
    {
        base.SetupProperties();
        LocalLogs.RemoveItemAll();
        _advice.Active = false;
        _btnHeal.OnClick.Listen(Bindings, static () => GoHome("SelectDesignatedBuilding(Hospital,SoldierCure)"));
        _btnTrain.OnClick.Listen(
            Bindings,
            static () => GoHome("SelectDesignatedBuilding(InfantryTraining,InfantryTraining,AccelerateSoldierTraining)")
        );
        Bind<GlobalLogSchema>(EMailCommonPropertyID.DetailData, battle => Bindings.Run(token => SetLocalLogs(battle, token)));
    }

    private async Task SetLocalLogs(GlobalLogSchema battle, CancellationToken token)
    {
        var version = GetPropertyValue<EBattleReportVersion>(EMailCommonPropertyID.BattleReportVersion);
        Advise(battle);
        var baseUrl = GetPropertyValue<string>(EMailCommonPropertyID.BaseURL) ?? "";
        foreach (var (index, log) in battle.localSummaryLogs.Index())
        {
            // The first fight fills the view. The others are added one in each frame, so that no frame takes long.
            if (index > 0)
                await Wait.NextFrame(token);
            LocalLogs.AddItem<UIBattleReportLogBase>(block => block.SetData(new BattleEngagement(log, battle, version, baseUrl)));
        }
    }

    private void Advise(GlobalLogSchema battle)
    {
        var lost = battle.localSummaryLogs.LastOrDefault(static log => log is { me.result: EBattleResult.Lose });
        var summary = GetPropertyValue<BattleReportMailSchema>(EMailCommonPropertyID.SummaryData);
        _advice.Active = lost is not null && !BattleReportMailData.IsOfGuest(summary, lost.me);
        if (!_advice.Active || lost is not { me: var me, opponent: var enemy })
            return;
        _btnHeal.Owner.Active = me.start > 0;
        var reason = enemy.start > me.start ? "Fewer" : "Weaker";
        var advice = lost switch
        {
            { me: { objectType: EFieldObjectType.City, start: 0 } } => "EmptyCity",
            { me.objectType: EFieldObjectType.City } => "City",
            { opponent.objectType: EFieldObjectType.City } => reason,
            // The watch of a fort or flag is whole again at once, so coming back soon would not help there.
            _ when OccupiedBuildingExtentions.IsOccupiedBuildingType(enemy.objectType) => "Watch",
            _ => $"{reason}Monsters",
        };
        _txtmAdvice.Text = StringUtil.FormatUI(
            $"CombatReport_Advice{advice}",
            me.start.ToThousandSeperated(),
            enemy.start.ToThousandSeperated()
        );
        // For a band of monsters, the tables tell which kind of soldier beats it.
        var band = enemy.objectType == EFieldObjectType.NPC ? NpcManager.GetNpcLevelDataNode(enemy.name, enemy.level) : null;
        if (FightOutlook.DescribeWeakness(DifficultyPowerHelper.SoldiersOf(band)) is { } weakness)
            _txtmAdvice.Text += $" {weakness}";
    }

    private static void GoHome(string shortcut)
    {
        UIManager.Instance.CloseAll();
        ShortcutManager.Instance.StartShortcut(shortcut);
    }
}
