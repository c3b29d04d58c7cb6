/*
 * Shows one stage of a ranking as past, current or locked, by comparing its number with the stage
 * that the given logic reports as current.
 */
using DataCenter;

namespace Verdanth;

/// <summary>One stage in the row of all stages: over, running with its countdown, or locked.</summary>
public sealed class UIEventStageRankingStageTab : UIWidget
{
    private readonly AssetSlot<Sprite> _numeral = new();

    private Picture? _stageNumImage;
    private Label? _txtmExplain;
    private UIORVEKText? _txtmCountdown;
    private SceneObject? _past;
    private SceneObject? _current;
    private SceneObject? _locked;

    public void SetTabData(int stageNumber, StageRankingLogic logic)
    {
        var isCurrent = stageNumber == logic.CurrentStageNumber;
        // In the notice stage no tab is locked, whatever its number. Otherwise, with current stage
        // 3, stage 2 is past and stage 4 is locked.
        var isPast = logic.IsNoticeStage || stageNumber < logic.CurrentStageNumber;
        _stageNumImage.SetSpriteSafe(_numeral.Get($"calendar/numeral-{stageNumber}", Life));
        var label = isCurrent ? "EventStageRankingStage" : "EventStageRankingStageName";
        _txtmExplain.SetTextSafe(StringTable.GetUIString($"{label}_{stageNumber}"));
        _past.SetActiveSafe(isPast);
        _current.SetActiveSafe(isCurrent);
        _locked.SetActiveSafe(!isPast && !isCurrent);
        if (isCurrent)
            _txtmCountdown.SetTimeTextSafe(logic.CurrentStageEnd);
    }
}
