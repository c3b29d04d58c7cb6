using static Verdanth.CommanderSceneSetting;

namespace Verdanth;

/// <summary>Screen that shows the price and the gains of a commander's next grade, with the button that buys it.</summary>
public sealed class UICommanderGradeScene : UICommanderBaseScene
{
    [Required]
    private UIORVEKButton _btnUpgrade;

    [Required]
    private UICommanderCost _cost;
    private UIORVEKButton? _btnInfo;
    private UICommanderGrade? _curCommanderGrade,
        _nextCommanderGrade,
        _maxCommanderGrade;
    private Label? _curGradeName,
        _nextGradeName;
    private UICommanderGradeGains? _gains;

    // Hidden when the commander has the highest grade.
    private List<SceneObject> _rootGrade = [];
    private SceneObject? _fxLevelUp;

    // Seconds of the effect before the result screen opens.
    private float _moveGradeUpUIEffectDelay = 0.5f;

    protected override void SubscribeEvents()
    {
        base.SubscribeEvents();
        OnTap(_btnUpgrade, OnClickUpgrade);
        OnTap(_btnInfo, () => UICommanderGradeUpInfoPopup.Open(Commander));
    }

    protected override void UpdateProperty()
    {
        var grade = Commander.Grade;
        _curCommanderGrade?.Set(grade);
        _nextCommanderGrade?.Set(grade + 1);
        _maxCommanderGrade?.Set(Commander.GetMaxGrade());
        _curGradeName.SetTextSafe(new GradeGains(Commander, grade).Name);
        _nextGradeName.SetTextSafe(new GradeGains(Commander, grade + 1).Name);
        _gains?.SetData(Commander, grade + 1);
        _rootGrade.SetActiveSafe(!Commander.IsMaxGrade());
        _cost.SetData(Commander.GetGradeUpItem());
        _btnUpgrade.State = NormalIf(_cost.IsEnough && Commander.CanUpgradeNextGrade());
    }

    // While a grade is being bought this screen stays as it is, since the next screen shows the result.
    protected override void OnUpdateCommander() => OnOwnedChanged();

    protected override void OnOwnedChanged()
    {
        if (CanInput())
            UpdateProperty();
    }

    private void OnClickUpgrade()
    {
        if (Commander.GetGradeNode(Commander.Grade + 1) is not { } next)
            return;
        if (!Commander.CanUpgradeNextGrade())
            UIToastManager.Instance.ShowToastFormat("Fail_CommanderGradeUpNeedLevelUp", next.NeedLevel, next.Grade);
        else if (!_cost.IsEnough)
            UIToastManager.Instance.ShowToast("Fail_GradeUpNotEnoughRequiredItem");
        else
            RunBusy(GradeUp);
    }

    private async Task GradeUp(CancellationToken token)
    {
        _btnUpgrade.State = EUIButtonState.Disable;
        var reply = await CommanderManager.Instance.RequestGradeUp(Commander);
        token.ThrowIfCancellationRequested();
        if (reply?.result != EResultCS.Success)
        {
            UpdateProperty();
            return;
        }
        _fxLevelUp.Replay();
        SoundEventContainer.Play("commander_rise");
        await Wait.Seconds(_moveGradeUpUIEffectDelay, token);
        OpenCommanderScene(UIType.GradeUp, "CommanderGradeUpScene");
    }
}
