using DataCenter;

namespace Verdanth;

/// <summary>Shows a soldier's values with the player's bonuses, and which categories of soldiers it beats.</summary>
public sealed class UISoldierInfoPanel : UIWidget
{
    public enum EInfoStatType
    {
        AttackPower,
        DefensePower,
        HealthPower,
        MoveSpeed,
        ResourceLoad,
        GodPower,
    }

    // Speeds are shown times this, as whole numbers, since the table's speeds have fractions.
    private const int SpeedScale = 100;

    // In the order of `EInfoStatType`. Each is also a button that opens its tooltip.
    [Required]
    private List<UIStatItem> _infoStats;

    // Shows for each category a picture of the categories that it beats and loses to.
    [Required]
    private UIWidgetSwitcherList _compatibility;

    [Required]
    private UIORVEKButton _campatibilityTooltipButton;

    // The first values of `_infoStats` again, bonuses included, and their names, for the part of the window that starts the training.
    private List<Label> _glance = [],
        _glanceNames = [];

    private Color _negativeColor;
    private EUnitCategory _category;

    public void SetData(DataCenter.Soldier.DataNode soldier)
    {
        _category = soldier.UnitCategory;
        _compatibility.SetActiveSwitch(_category.ToString());
        _infoStats.ShowEach(Enum.GetValues<EInfoStatType>(), (item, type) => Show(item, type, soldier));
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        foreach (var (item, type) in _infoStats.Zip(Enum.GetValues<EInfoStatType>()))
            item.Find<UIORVEKButton>()
                ?.OnClick.Listen(
                    _disposables,
                    () => Explain("ToolTip_UnitInfoStat", item.Owner, StringTable.GetUnitInfoStatString(type.ToString()))
                );
        _campatibilityTooltipButton.OnClick.Listen(
            _disposables,
            () => Explain("ToolTip_UnitInfo", _campatibilityTooltipButton.Owner, StringTable.GetUnitInfoString(_category.ToString()))
        );
    }

    private static void Explain([RowOf("UIToolTip")] string tooltipId, SceneObject target, string? text) =>
        UITooltip.ShowTooltip<UITooltipTextOnly>(tooltipId, target, tooltip => tooltip.SetText(text));

    private void Show(UIStatItem item, EInfoStatType type, DataCenter.Soldier.DataNode soldier)
    {
        var (plain, percent) = type switch
        {
            EInfoStatType.AttackPower => (soldier.AttackPower, Bonus(EStatType.TroopsAttackUp) - Bonus(EStatType.TroopsAttackDown)),
            EInfoStatType.DefensePower => (soldier.DefensePower, Bonus(EStatType.TroopsDefenceUp) - Bonus(EStatType.TroopsDefenceDown)),
            EInfoStatType.HealthPower => (soldier.HealthPower, Bonus(EStatType.TroopsHealthUp) - Bonus(EStatType.TroopsHealthDown)),
            EInfoStatType.MoveSpeed => (
                (int)MathF.Round(soldier.MoveSpeed * SpeedScale),
                Bonus(EStatType.MoveSpeedUp) - Bonus(EStatType.MoveSpeedDown)
            ),
            EInfoStatType.ResourceLoad => (soldier.ResourceLoad, StatManager.Instance.GetTotal(EStatType.TroopsLoadage)),
            _ => (soldier.GodPower, 0),
        };
        var formula = StatManager.Instance.GetStatFormula("IncreaseByPercentage");
        var boosted = formula?.GetResult((EStatCalcArg.Arg0, plain), (EStatCalcArg.Arg1, percent)) ?? plain;
        // The cast rounds the bonus towards 0.
        var extra = (long)(boosted - plain);
        var (title, value) = (StringTable.GetUnitInfoTitleString(type.ToString()), ((long)plain).ToThousandSeperated());
        _glance.ElementAtOrDefault((int)type).SetTextSafe((plain + extra).ToThousandSeperated());
        _glanceNames.ElementAtOrDefault((int)type).SetTextSafe(title);
        if (extra < 0)
            item.SetData(title, $"{value} {extra.ToThousandSeperated().ApplyColorTag(_negativeColor)}", null);
        else
            item.SetGain(title, value, extra);
    }

    private float Bonus(EStatType type) =>
        StatManager.Instance.GetTotal(type) + StatManager.Instance.GetTotal(type, EStatTargetType.UnitCategory, _category.ToString());
}
