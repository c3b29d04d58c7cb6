namespace Verdanth;

/// <summary>Colours and times that many screens share, and the button sprites for the colours that the table of popups names.</summary>
public sealed class UIDefaultConfig : AssetSingleton<UIDefaultConfig>
{
    private readonly Dictionary<string, Sprite> _buttonColors = [];
    private readonly Dictionary<string, Sprite> _pressedColors = [];

    // Characters that all texts show as pictures.
    private Map<string, Sprite> _textPictures = [];

    /// <summary>The colour of an amount of which the player has too little.</summary>
    public Color ResourceLackTextColor = Color.White;

    /// <summary>The colour of the text on a gold button.</summary>
    public Color TextOnGold = Color.Black;

    /// <summary>The colour of a slider's number when the slider is at its end.</summary>
    public Color SliderOverChargeColor = Color.White;

    /// <summary>How many seconds each of the two texts on a building's progress bar is shown.</summary>
    public float BuildingProgressTextFadeKeepTime = 2;

    /// <summary>How many seconds the texts on a building's progress take to fade in or out.</summary>
    public float BuildingProgressTextFadingTime = 0.5f;

    /// <summary>Returns the sprite of a button of this colour; null while it is loading, and for an unknown colour.</summary>
    public Sprite? GetButtonSprite(string colorId) => _buttonColors.GetValueOrDefault(colorId);

    public Sprite? GetPressedSprite(string colorId) => _pressedColors.GetValueOrDefault(colorId);

    public Running BuildingProgressFadeRoutine(Graphic time, Graphic exp, Lifetime until, Action? onSetExpText = null) =>
        FadeRoutine(time, exp, until, BuildingProgressTextFadeKeepTime, BuildingProgressTextFadingTime, onSetExpText);

    /// <summary>
    /// Shows two texts by turns until the lifetime ends. `onSetExpText` updates the second text each time before it appears.
    /// </summary>
    public static Running FadeRoutine(
        Graphic time,
        Graphic exp,
        Lifetime until,
        float textFadeKeepTime,
        float textFadingTime,
        Action? onSetExpText = null
    )
    {
        return until.Run(async token =>
        {
            await Wait.Seconds(textFadeKeepTime, token);
            while (true)
            {
                await Fade(time, 0, token);
                onSetExpText?.Invoke();
                await Fade(exp, 1, token);
                await Wait.Seconds(textFadeKeepTime, token);
                await Fade(exp, 0, token);
                await Fade(time, 1, token);
                await Wait.Seconds(textFadeKeepTime, token);
            }
        });

        async Task Fade(Graphic text, float alpha, CancellationToken token)
        {
            var tween = Tween
                .Float(until, () => text.Color.A, value => text.Color = text.Color.WithAlpha(value), alpha, textFadingTime)
                .Ease(Ease.Linear);
            await using var stop = token.Register(tween.Kill);
            await tween.Ended;
            token.ThrowIfCancellationRequested();
        }
    }

    protected override void OnInitialize()
    {
        var pictures = Font.Pictures;
        foreach (var (character, sprite) in _textPictures)
            pictures[character[0]] = sprite;
        _disposables.Add(R3.Disposable.Create(pictures.Clear));
        foreach (var color in DataCenter.DataContext.Tables?.UIPopup?.CommonNode?.ButtonColorSettingNode?.ColorDataList ?? [])
        {
            Load(color.ColorImage, color.Id, _buttonColors);
            if (Assets.Has<Sprite>(color.ColorImage + "-pressed"))
                Load(color.ColorImage + "-pressed", color.Id, _pressedColors);
        }
    }

    protected override void OnRelease()
    {
        _buttonColors.Clear();
        _pressedColors.Clear();
    }

    private void Load(string address, string id, Dictionary<string, Sprite> into) =>
        _disposables.Add(
            Assets.Load<Sprite>(
                address,
                sprite =>
                {
                    if (sprite is not null)
                        into[id] = sprite;
                }
            )
        );
}
