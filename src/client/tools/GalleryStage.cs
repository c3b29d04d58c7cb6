namespace Verdanth;

/// <summary>
/// The first object of a scene that shows templates without a game. It loads the texts that the scene's other objects need.
/// </summary>
public sealed class GalleryStage : Component
{
    protected override void OnCreated() => Preview.Prepare();
}
