using Engine;

namespace Verdanth;

/// <summary>Keeps something on a canvas over a thing in the world.</summary>
public sealed class GalleryTag : Component
{
    [Required]
    public SceneObject Target = null!;

    protected override void OnFrame()
    {
        if (Lens.Main is { } lens && Owner.FindAbove<Canvas>() is { } canvas)
            Owner.MakeRect().Offset = (lens.ToScreen(Target.Position) - Screen.Size / 2) / canvas.Scale;
    }
}
