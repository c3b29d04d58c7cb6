using Engine;

namespace Verdanth;

/// <summary>A commander standing large inside a window. The template says how much of the figure is seen.</summary>
public sealed class UICommanderRenderTexture : UIWidget
{
    /// <summary>Where the feet are.</summary>
    [Required]
    private SceneObject _commanderRoot = null!;

    /// <summary>Shows the portrait of a commander who has no figure.</summary>
    private Picture? _standIn;
    private TweenPlayer? _arrival;

    /// <summary>Otherwise the figure stands still.</summary>
    private bool _rejoices;
    private Commander3D? _figure;
    private string? _commanderId;

    /// <summary>Null leaves the place empty.</summary>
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
