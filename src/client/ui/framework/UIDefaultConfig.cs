using Engine;

namespace Verdanth;

/// Colours and times that many screens share, and the sprites of the button colours that popup rows name.
public sealed class UIDefaultConfig : AssetSingleton<UIDefaultConfig>
{
    private readonly Dictionary<string, Sprite> _buttonColors = [];
    private readonly Dictionary<string, Sprite> _pressedColors = [];

    /// An amount of which the player has too little.
    public Color ResourceLackTextColor = Color.White;

    /// A slider whose end is reached.
    public Color SliderOverChargeColor = Color.White;

    /// Null while it is loading, and for an unknown colour.
    public Sprite? GetButtonSprite(string colorId) => _buttonColors.GetValueOrDefault(colorId);

    public Sprite? GetPressedSprite(string colorId) => _pressedColors.GetValueOrDefault(colorId);

    protected override void OnInitialize()
    {
        foreach (var color in DataCenter.DataContext.Tables?.UIPopup?.CommonNode?.ButtonColorSettingNode?.ColorDataList ?? [])
        {
            Load(color.ColorImage, color.Id, _buttonColors);
            if (Assets.Has<Sprite>(color.ColorImage + "-pressed")) Load(color.ColorImage + "-pressed", color.Id, _pressedColors);
        }
    }

    protected override void OnRelease()
    {
        _buttonColors.Clear();
        _pressedColors.Clear();
    }

    private void Load(string address, string id, Dictionary<string, Sprite> into) => _disposables.Add(Assets.Load<Sprite>(address, sprite =>
    {
        if (sprite is not null) into[id] = sprite;
    }));
}
