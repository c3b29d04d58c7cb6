using Engine;

namespace Verdanth;

/// Stands first in a scene that only shows something: what comes after it finds its texts.
public sealed class GalleryStage : Component
{
    protected override void OnCreated() => Preview.Prepare();
}
