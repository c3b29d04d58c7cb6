namespace Verdanth;

/// <summary>Shows its content only while its own object is wide enough.</summary>
public sealed class ShownWithRoom : Component
{
    [Required]
    private SceneObject _content;

    // The smallest width at which the content is shown, in canvas units.
    private float _least;

    protected override void OnLateFrame() => _content.Active = Owner.MakeRect().Width >= _least;
}
