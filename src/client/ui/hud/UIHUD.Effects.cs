using DataCenter;

namespace Verdanth;

/// <summary>Shows short effects over the main screen: a new age, a victory, the name of a world.</summary>
public sealed partial class UIHUD
{
    // How many seconds a victory over a city is shown.
    private float _uiFieldObjectWinCityDuration = 2;

    private SceneObject? _objVictory;
    private Label? _txtmSuccessOccupiedBuilding;

    private SceneObject? _newAge;

    public void OnHudChangedInAgePromoteTime(bool onStart)
    {
        if (onStart)
            HideForPromote();
        else
            ShowAll();
    }

    public Task OnAgeChangingEffect(float duration)
    {
        UIToastManager.Instance.ClosePassing();
        _newAge.SetActiveSafe(Me.Age > EAge.AGE1);
        return After(TimeSpan.FromSeconds(duration), () => _newAge.SetActiveSafe(false));
    }

    public Task OnSuccessOccupiedBuildingEffect(TimeSpan duration, string occupiedBuildingName) =>
        ShowVictory(StringUtil.FormatUI("SuccessOccupiedBuildingDesc", occupiedBuildingName), duration);

    public bool OnFieldObjectBattleWinCityEffect(string targetAllianceInitial, string targetCharacterName)
    {
        var text = StringTable.GetUIString("SuccessCityDesc") ?? "";
        // A player without an alliance has no initials for the brackets, so they are left out.
        if (string.IsNullOrWhiteSpace(targetAllianceInitial))
            text = text.Replace("[{0}] ", "");
        ShowVictory(
            StringUtil.SafeFormat(text, Markup.Literal(targetAllianceInitial ?? ""), Markup.Literal(targetCharacterName)),
            TimeSpan.FromSeconds(_uiFieldObjectWinCityDuration)
        );
        return true;
    }

    private void OnSvsEnterToast(bool onStart)
    {
        if (onStart)
            UIToastManager.Instance.ShowToast(
                "SvSWorldName",
                StringTable.GetString($"SvSWorldName_{SVSInfoManager.Instance.SeasonNumber}")
            );
    }

    private Task ShowVictory(string text, TimeSpan duration)
    {
        _txtmSuccessOccupiedBuilding.SetTextSafe(text);
        _objVictory.SetActiveSafe(true);
        return After(duration, () => _objVictory.SetActiveSafe(false));
    }

    // Runs the action after that time, and returns a task that ends when it has run.
    private Task After(TimeSpan duration, Action action) =>
        _disposables
            .Run(async token =>
            {
                await Wait.RealSeconds(duration.TotalSeconds, token);
                action();
            })
            .Ended;
}
