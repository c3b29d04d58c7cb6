using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>Tells which step of the start runs, and what to do when one has failed.</summary>
public sealed class GameStarterUI : Component
{
    private Label? _text,
        _textException;
    private SceneObject? _exceptionPanel;
    private UIORVEKButton? _button;

    protected override void OnCreated()
    {
        _button?.OnClick.Listen(Life, OnClickButton);
        GameStarter.CurrentStep.Subscribe(Life, UpdateStep);
        GameStarter.ThrewException.Subscribe(Life, ShowError);
    }

    /// <summary>
    /// In the player's language where there is a text for the step, else by its name. Before the language is known, nothing is said.
    /// </summary>
    public void UpdateStep(IGameStartStep? step)
    {
        if (step is null || _text is null || DataManager.ForLoadCachedISOLanguage is null)
            return;
        var name = GameStarter.NameOf(step);
        _text.Text = TextOf($"Start_{name}") ?? name;
    }

    public void OnClickButton()
    {
        ShowError(null);
        GameStarter.ResumeOnError();
    }

    // Without any texts, the template's own tells that something is wrong.
    private void ShowError(Exception? error)
    {
        var failed = error is not null;
        _button.SetActiveSafe(failed);
        _exceptionPanel.SetActiveSafe(failed);
        if (!failed || GameStarter.CurrentStep.CurrentValue is not { } step)
            return;
        if (_textException is not null && (TextOf($"StartFailed_{GameStarter.NameOf(step)}") ?? TextOf("StartFailed")) is { } text)
            _textException.Text = text;
        if (_button is not null && TextOf("Start_TryAgain") is { } again)
            _button.Text = again;
    }

    private static string? TextOf(string id) =>
        DataManager.IsCreated && DataManager.Instance.StringBuiltInUI is not null ? StringTable.GetBuiltInUIString(id) : null;
}
