namespace Verdanth;

/// <summary>
/// Shows a commander's large figure inside a window. The template of `UICommanderRenderTexture` decides how much of the figure is seen.
/// </summary>
public sealed class UICommanderRenderTexture : UIWidget
{
    // The figure's parent, at the position of the feet.
    [Required]
    private SceneObject _commanderRoot;

    // Shows the portrait of a commander who has no figure.
    private Picture? _standIn;
    private TweenPlayer? _arrival;

    // Whether the figure breathes and laughs. Otherwise it stands still.
    private bool _rejoices;
    private Commander3D? _figure;
    private string? _commanderId;

    /// <summary>Shows a commander's figure; null shows none.</summary>
    public void SetCommander(CommanderData? commander)
    {
        if (commander?.Id == _commanderId)
            return;
        _commanderId = commander?.Id;
        _figure.OrNull()?.Owner.Destroy();
        _figure = commander is null ? null : Commander3D.Make(commander.DataNode, _commanderRoot);
        if (_rejoices)
            _figure?.Rejoice();
        _standIn.SetSpriteSafe(_figure is null ? CommanderResource.Instance.FindPortrait(commander?.FacePortraitPath ?? "") : null);
        _arrival?.Play().Forget();
    }

    public void RaiseWeapon() => _figure.OrNull()?.PlayActionAnim();
}
