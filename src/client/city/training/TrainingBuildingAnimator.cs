namespace Verdanth;

/// <summary>Shows before a barracks which tier it trains: one soldier stands guard for each tier above the first.</summary>
public sealed class TrainingBuildingAnimator : Component, IPooled
{
    private List<SceneObject> _guards = [];

    public void ShowTier(int tier)
    {
        for (var i = 0; i < _guards.Count; i++)
            _guards[i].Active = i + 1 < tier;
    }

    public void OnReused() => ShowTier(1);

    public void OnReturn() { }
}
