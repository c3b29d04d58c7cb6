namespace Verdanth;

/// <summary>What the balloon of a waiting scout asks for.</summary>
public sealed partial class ScoutManager
{
    /// <summary>Lets the player choose where the scout explores next.</summary>
    public void ExploreNearestFog(FieldObjectScoutTroop scout) => UIManager.Instance.OpenPopupAsync("UIScoutInfoPopup");
}
