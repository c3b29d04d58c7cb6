using DataCenter;

namespace Verdanth;

/// <summary>
/// Shows the story before the player's first city. At its end, or when the player skips it, the server is asked to create a character of
/// the chosen civilization.
/// </summary>
public sealed class UIVideoPrologue : UIScene
{
    private UIVideo? _video;
    private UIORVEKButton? _skipButton;

    // Clouds that cover the film until the city can be seen.
    private CloudCurtain? _curtain;
    private ECivilizationType _selectedType = ECivilizationType.None;
    private bool _reqInitCivil;
    private string _subtitleId = "";

    public void SetData(ECivilizationType civilization) => _selectedType = civilization;

    public void SetSubtitle(string id) => _subtitleId = id;

    protected override void HandleOpen()
    {
        base.HandleOpen();
        // The city is first shown by day, so the clouds before it need daylight, too.
        Daylight.Current.Holds.Take(_subscriptions, "Prologue");
        if (_selectedType == ECivilizationType.None)
            return;
        _skipButton.OrNull()?.OnClick.Listen(_subscriptions, OnSkipClicked);
        BWKelvarManager.Instance.Kelvar.SendFunnel("Introvideo_Start");
        // Without a film, the server is asked at once to create the character.
        if (_video is null || DataManager.Instance.SubtitleSetting.GetDataNode(_subtitleId) is not { } row)
        {
            RequestInitCivilization();
            return;
        }
        _video.SetSubtitleID(_subtitleId);
        _video.SetSource(row.Asset);
        _video.PlayDone(RequestInitCivilization);
        // Makes the land in the film's last shot that of the chosen civilization.
        FindBelow<PeoplesLand>()?.Show(_selectedType);
    }

    protected override void HandleClose()
    {
        base.HandleClose();
        _video?.StopVideo();
        _reqInitCivil = false;
    }

    // Pauses the film while the player is asked to confirm the skip. At the film's final frame it is skipped without a question.
    private void OnSkipClicked() =>
        _subscriptions.Run(async token =>
        {
            _video?.IsPaused = true;
            var skips = _video is { IsTold: true } || await UIManager.Instance.AskAsync("UISkipVideoPopup").WaitAsync(token);
            if (skips)
                RequestInitCivilization();
            else
                _video?.IsPaused = false;
        });

    // Asks the server to create the character, but only once: the film's end and a confirmed skip both call this.
    private void RequestInitCivilization()
    {
        ThirdPartyUtil.SendEventStartGame();
        if (_reqInitCivil)
            return;
        _reqInitCivil = true;
        _skipButton.SetActiveSafe(false);
        _curtain?.Close(_subscriptions.Token).Forget();
        MyCharacterContextManager.RequestInitCivilization(_selectedType);
    }
}
