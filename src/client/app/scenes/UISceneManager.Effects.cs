namespace Verdanth;

/// <summary>
/// Events of the map that need an effect over the whole screen. The main screen listens while it is open; without it no effect is shown.
/// </summary>
public sealed partial class UISceneManager
{
    /// <summary>Raised with the length in seconds of the effect for a new age. The listener's task ends with that effect.</summary>
    public event Func<float, Task>? OnAgeChangingEffect;
    public event Action<bool>? OnSvsEnterToast;
    public event Action<bool>? OnChangingHudStateInAgeChangingTime;
    public event Func<TimeSpan, string, Task>? OnSuccessOccupiedBuildingEffect;
    public event Func<string, string, bool>? OnFieldBattleWinCityEffect;

    public Task StartAgeChangingEffect(float effectDuration) => OnAgeChangingEffect?.Invoke(effectDuration) ?? Task.CompletedTask;

    public void ChangeHudStateInAgeChangingTime(bool onStart) => OnChangingHudStateInAgeChangingTime?.Invoke(onStart);

    public void ShowSvsEnterToast(bool isShow) => OnSvsEnterToast?.Invoke(isShow);

    public Task StartSuccessOccupiedBuildingEffect(float effectDuration, string occupiedBuildingName) =>
        OnSuccessOccupiedBuildingEffect?.Invoke(TimeSpan.FromSeconds(effectDuration), occupiedBuildingName) ?? Task.CompletedTask;

    public bool StartFieldBattleWinCity(string targetAllianceInitial, string targetCharacterName) =>
        OnFieldBattleWinCityEffect?.Invoke(targetAllianceInitial, targetCharacterName) ?? true;
}
