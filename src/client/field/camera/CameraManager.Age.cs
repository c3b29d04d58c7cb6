using Engine;

namespace Verdanth;

// What waits until the player looks at the own city under the main screen: the show of a new age, and a tutorial's next step.
public sealed partial class CameraManager
{
    /// <summary>The show of a new age may be due.</summary>
    public bool PrepareEffectRender { get; private set; }

    /// <summary>Set by whoever waits for `OnCityViewReached`; cleared when that is raised.</summary>
    public bool WaitAgeChange { get; set; }

    public Signal OnCityViewReached { get; } = new();

    private bool IsAtHome => IsCurrentViewCityMine && !CameraLocked && UISceneManager.Instance.CurrentUIScene is UIHUD;

    public void PrepareAgePromteEffectRenderOn() => PrepareEffectRender = true;

    private void ReleaseWaitsForMyCity()
    {
        if (PrepareEffectRender && IsAtHome)
        {
            PrepareEffectRender = false;
            VillageManager.Instance.CheckAndRunAgePromoteEffectRender();
        }
        if (WaitAgeChange && IsAtHome)
        {
            WaitAgeChange = false;
            OnCityViewReached.Raise();
        }
    }
}
