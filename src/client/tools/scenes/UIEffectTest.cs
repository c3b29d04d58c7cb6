namespace Verdanth;

/// <summary>Repeats the flight of a reward from an object in the world to one of the interface.</summary>
public sealed class UIEffectTest : Component
{
    public float RepeatTime = 4;
    public int ParticleCount = 1;
    public Sprite? TestEffect;

    [Required]
    public SceneObject FromObj;

    [Required]
    public SceneObject TargetUI;

    private float _tempDelay;

    protected override void OnFrame()
    {
        _tempDelay += TimeUtil.DeltaTime;
        if (_tempDelay <= RepeatTime)
            return;
        _tempDelay = 0;
        if (TestEffect is not null)
            TrailEffectManager.Instance.Fly(TestEffect, FromObj, TargetUI, ParticleCount, null);
    }
}
