namespace Verdanth;

/// <summary>
/// The camera's distances and the times of day at which a sound can be heard. The lists name what is allowed or, with
/// `UseRejectableCondition`, what is not.
/// </summary>
public abstract class PlayConditionBase : Component
{
    public List<ELevelOfDetail> AcceptableLOD { get; set; } = [];
    public List<FieldEnvironment.EDayNNight> AcceptableDayNNight { get; set; } = [];

    public bool UseRejectableCondition { get; set; }
    public List<ELevelOfDetail> RejectableLOD { get; set; } = [];
    public List<FieldEnvironment.EDayNNight> RejectableDayNNight { get; set; } = [];

    public virtual bool IsPlayable()
    {
        var level = CameraManager.Instance.CurrentLod;
        var time = SoundManager.Instance.NowDayNNight;
        return UseRejectableCondition
            ? !RejectableLOD.Contains(level) && !RejectableDayNNight.Contains(time)
            : AcceptableLOD.Contains(level) && AcceptableDayNNight.Contains(time);
    }
}
