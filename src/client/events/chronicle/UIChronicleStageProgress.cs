namespace Verdanth;

/// <summary>How far a stage of the chronicle is: to come, running with bar and countdown, missed, or reached, with its last day.</summary>
public sealed class UIChronicleStageProgress : Component
{
    private SceneObject? _unopened;
    private SceneObject? _counting;
    private SceneObject? _ended;
    private SceneObject? _achieved;
    private Slider? _slider;
    private Label? _count;
    private UIORVEKText? _remainTime;
    private UIORVEKText? _goalDate;

    public void SetData(UIChronicleStageData stage)
    {
        var isRunning = stage.StageState == EChronicleStageState.Progress;
        _unopened.SetActiveSafe(!isRunning && !stage.IsOver);
        _counting.SetActiveSafe(isRunning || stage.IsFailed);
        _remainTime.SetActiveSafe(isRunning);
        _ended.SetActiveSafe(stage.IsFailed);
        _achieved.SetActiveSafe(stage.IsOver && !stage.IsFailed);
        _slider.SetValueSafe(stage.ProgressRatio);
        _count.SetTextSafe(stage.OfGoal(stage.CurrentAchieveAmount));
        if (isRunning)
            _remainTime.SetTimeTextSafe(stage.EndDate);
        else if (stage.IsOver)
            _goalDate.SetTimeTextSafe(stage.FinishDate);
    }
}
