namespace Verdanth;

/// <summary>Lets a city's sounds be heard while a circle around the city touches the view.</summary>
public sealed class VillageSoundVolume : Component
{
    private bool _isHeard;

    public List<PlaySoundBase> SoundList { get; private set; } = [];

    /// <summary>The radius of the circle around the city, in map units.</summary>
    public float Radius { get; private set; }

    protected override void OnFrame()
    {
        var view = CameraManager.Instance.ViewBox2D;
        var place = MathUtil.SwizzleXY(Owner.Position);
        var nearest = System.Numerics.Vector2.Clamp(place, view.Min, view.Max);
        SetHeard(!SoundManager.IsMapCovered && (nearest - place).Length() <= Radius);
    }

    protected override void OnDeactivated() => SetHeard(false);

    private void SetHeard(bool isHeard)
    {
        if (isHeard == _isHeard)
            return;
        _isHeard = isHeard;
        var sounds = SoundManager.Instance;
        SoundList.ForEach(isHeard ? sounds.RegisterSound : sounds.UnregisterSound);
    }
}
