/*
 * Adds up the soldiers and ability points that one commander of a troop gains, and shows the sums.
 * Binding clears the sums, counts the commander's latest gain by calling the handler directly,
 * then listens for more until the binding ends. The handler redraws through `UpdateProperty` after
 * each gain.
 */
namespace Verdanth;

/// <summary>
/// Appears over one of the player's troops when a commander in it has gained levels. It shows the soldiers and ability points that these
/// levels have brought.
/// </summary>
public sealed class UICommanderLevelupFloating : UIFloatingTypeBase<Troop>
{
    private Label? _txtzTroopsCapacity,
        _txtzAbilityPoint;
    private SceneObject? _abilityLine;
    private Picture? _portrait;
    private bool _isSubCommander;
    private int _increaseTroops,
        _increaseAbilityPoint;

    private int CommanderId =>
        (_isSubCommander ? Floatable?.TroopObjectData?.SecondaryCommanderId : Floatable?.TroopObjectData?.PrimaryCommanderId) ?? 0;

    protected override bool CheckActive() =>
        LODViewResource.IsVillageView(CameraManager.Instance.CurrentLod) || LODViewResource.IsFieldView(CameraManager.Instance.CurrentLod);

    protected override void BindProperty(Lifetime until)
    {
        // Must precede the direct call below, which already adds to the sums; otherwise gains from
        // an earlier binding would remain.
        _increaseTroops = _increaseAbilityPoint = 0;
        OnCommanderLevelup(CommanderManager.Instance.GetCommander(CommanderId));
        Floatable?.TroopObjectData?.OnLevelup.Listen(until, OnCommanderLevelup);
    }

    protected override void UpdateProperty()
    {
        _txtzTroopsCapacity.SetTextSafe($"+{_increaseTroops.ToThousandSeperated()}");
        _txtzAbilityPoint.SetTextSafe($"+{_increaseAbilityPoint.ToThousandSeperated()}");
        _abilityLine.SetActiveSafe(_increaseAbilityPoint > 0);
    }

    private void OnCommanderLevelup(CommanderData? commander)
    {
        // Skips level-ups of a commander other than the one `_isSubCommander` selects.
        if (commander is null || commander.TemplateId != CommanderId)
            return;
        // Adds rather than assigns: gains of 100 and then 150 soldiers read +250.
        _increaseTroops += commander.GetAvailableTroopsCount() - commander.GetPreviousTroopsCount();
        _increaseAbilityPoint += commander.GetAvailableAbilityPoint() - commander.GetPreviousAbilityPoint();
        _portrait.SetSpriteSafe(CommanderResource.Instance.FindPortrait($"{commander.FacePortraitPath}-round"));
        UpdateProperty();
    }
}
