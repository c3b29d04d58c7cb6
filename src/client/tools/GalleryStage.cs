using Engine;

namespace Verdanth;

/// <summary>Stands first in a scene that only shows something: what comes after it finds its texts.</summary>
public sealed class GalleryStage : Component
{
    protected override void OnCreated() => Preview.Prepare();
}
