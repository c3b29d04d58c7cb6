using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>Keeps its place under another part of the main screen, as high as that is now, though both hang in groups of their own.</summary>
public sealed class StandsBelow : Component
{
    [Required]
    private SceneObject _other = null!;
    private Vector2? _place;

    protected override void OnFrame()
    {
        var rect = Owner.MakeRect();
        var place = _place ??= rect.Offset;
        rect.Offset = place - new Vector2(0, _other.MakeRect().Height);
    }
}
