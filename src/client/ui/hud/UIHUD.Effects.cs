using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>What comes over the main screen for a moment: a new age, a victory, the name of a world.</summary>
public sealed partial class UIHUD
{
    /// <summary>Seconds that a victory over a city is shown.</summary>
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

    public Observable<long> OnAgeChangingEffect(float duration)
    {
        UIToastManager.Instance.ClosePassing();
        _newAge.SetActiveSafe(Me.Age > EAge.AGE1);
        return After(TimeSpan.FromSeconds(duration), () => _newAge.SetActiveSafe(false));
    }

    public Observable<long> OnSuccessOccupiedBuildingEffect(TimeSpan duration, string occupiedBuildingName) =>
        ShowVictory(StringUtil.FormatUI("SuccessOccupiedBuildingDesc", occupiedBuildingName), duration);

    public bool OnFieldObjectBattleWinCityEffect(string targetAllianceInitial, string targetCharacterName)
    {
        var text = StringTable.GetUIString("SuccessCityDesc") ?? "";
        // Nobody's alliance has no brackets either.
        if (string.IsNullOrWhiteSpace(targetAllianceInitial))
            text = text.Replace("[", "").Replace("]", "");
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

    private Observable<long> ShowVictory(string text, TimeSpan duration)
    {
        _txtmSuccessOccupiedBuilding.SetTextSafe(text);
        _objVictory.SetActiveSafe(true);
        return After(duration, () => _objVictory.SetActiveSafe(false));
    }

    // The effect ends by itself; who awaits the answer goes on then.
    private Observable<long> After(TimeSpan duration, Action action)
    {
        var over = new ReplaySubject<long>();
        Observable
            .Timer(duration)
            .Subscribe(
                _disposables,
                _ =>
                {
                    action();
                    over.OnNext(0);
                    over.OnCompleted();
                }
            );
        _disposables.Add(over);
        return over;
    }
}
