using Engine;

namespace Verdanth;

/// <summary>A commander standing large and still inside a window.</summary>
public sealed class UICommanderRenderTexture : UIWidget
{
    [Required]
    private Picture _figure = null!;
    private TweenPlayer? _arrival;
    private CommanderData? _shown;

    /// <summary>Null leaves the place empty.</summary>
    public void SetCommander(CommanderData? commander)
    {
        _figure.Sprite = commander is null
            ? null
            : CommanderResource.Instance.FindSpriteFromCommandAtlas($"bust-{commander.FacePortraitPath}");
        if (commander is not null && commander != _shown && _arrival is not null)
        {
            _arrival.Rewind();
            _arrival.Play().Forget();
        }
        _shown = commander;
    }
}
