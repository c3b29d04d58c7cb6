using Engine;

namespace Verdanth;

/// <summary>Shows something only where the screen leaves its object enough width.</summary>
public sealed class ShownWithRoom : Component
{
    [Required]
    private SceneObject _content = null!;
    private float _least;

    protected override void OnLateFrame() => _content.Active = Owner.MakeRect().Width >= _least;
}
