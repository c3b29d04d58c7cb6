namespace Verdanth;

/// <summary>Screen after a commander has got a new grade: the new star lights up, above a list of what the grade gives.</summary>
public sealed class UICommanderGradeUpScene : UICommanderBaseScene
{
    [Required]
    private UICommanderGrade _commanderGrade;
    private Label? _curGradeName;
    private UICommanderGradeGains? _gains;
    private UIORVEKButton? _btnConfirm;

    // The effect that is played on the new star.
    private SceneObject? _gradeEffect;
    private float _secondsBeforeStar = 0.6f;

    protected override void SubscribeEvents()
    {
        base.SubscribeEvents();
        OnTap(_btnConfirm, Back);
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        RunBusy(LightStar);
    }

    protected override void UpdateProperty()
    {
        _curGradeName.SetTextSafe(new GradeGains(Commander, Commander.Grade).Name);
        _gains?.SetData(Commander, Commander.Grade);
    }

    private async Task LightStar(CancellationToken token)
    {
        _commanderGrade.Set(Commander.Grade - 1);
        await Wait.Seconds(_secondsBeforeStar, token);
        _commanderGrade.Set(Commander.Grade);
        _gradeEffect?.SetParent(_commanderGrade.GetStar(Commander.Grade), keepWorld: false);
        _gradeEffect.Replay();
        SoundEventContainer.Play("commander_star");
        Stage?.CommanderInstance?.PlayActionAnim();
    }
}
