namespace Verdanth;

/// <summary>Draws a memorial on the map, so that the player sees how far it has been dug out and restored.</summary>
public sealed class MemorialPlace : PlaceView
{
    [Required]
    private MemorialEffect _effect;

    public FieldObjectMemorial? MemorialObjectData => FieldObjectData as FieldObjectMemorial;

    public override void Initialize(FieldObjectCommon data, FieldObjectCommon.EObjectSpawnReason reason)
    {
        base.Initialize(data, reason);
        if (MemorialObjectData is not { } memorial)
            return;
        _effect.Begin(memorial.State, DrawnRadius);
        memorial.OnUpdate.Listen(
            Use,
            _ =>
            {
                ShowLook();
                Recolor();
                _effect.UpdateState(memorial.State);
                UIFloatingManager.Instance.FloatingEventControl.ExecuteTrigger(EFloatingEventTriggerType.MemorialUpdate, this);
            }
        );
    }
}
