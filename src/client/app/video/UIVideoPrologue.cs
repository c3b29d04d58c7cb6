using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// The story before the first city. Its end, or a skip that the player confirms, asks for the character with the chosen civilization.
/// </summary>
public sealed class UIVideoPrologue : UIScene
{
    private UIVideo? _video;
    private UIORVEKButton? _skipButton;

    /// <summary>Covers the film until the city is there.</summary>
    private CloudCurtain? _curtain;
    private ECivilizationType _selectedType = ECivilizationType.None;
    private bool _reqInitCivil;
    private string _subtitleId = "";

    public void SetData(ECivilizationType civilization) => _selectedType = civilization;

    public void SetSubtitle(string id) => _subtitleId = id;

    protected override void HandleOpen()
    {
        base.HandleOpen();
        // The city is first seen by day, and so are the clouds before it.
        Daylight.Current.Holds.Take(_subscriptions, "Prologue");
        if (_selectedType == ECivilizationType.None)
            return;
        _skipButton.OrNull()?.OnClick.Listen(_subscriptions, OnSkipClicked);
        BWKelvarManager.Instance.Kelvar.SendFunnel("Introvideo_Start");
        // Without a film there is no story to wait for.
        if (_video is null || DataManager.Instance.SubtitleSetting.GetDataNode(_subtitleId) is not { } row)
        {
            RequestInitCivilization();
            return;
        }
        _video.SetSubtitleID(_subtitleId);
        _video.SetSource(row.Asset);
        _video.PlayDone(RequestInitCivilization);
        // The film ends there.
        FindBelow<PeoplesLand>()?.Show(_selectedType);
    }

    protected override void HandleClose()
    {
        base.HandleClose();
        _video?.StopVideo();
        _reqInitCivil = false;
    }

    // The story waits for the answer. Nobody is asked once it is told.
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

    /// <summary>The film's end and a confirmed skip may both ask; the server is asked once.</summary>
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
