namespace Verdanth.Entries;

/// <summary>The map's drawings take no memory while the city hides them. They come back as soon as the camera rises.</summary>
internal sealed class FieldSpritesFeature : GameFeature
{
    public override void Arrived()
    {
        var camera = CameraManager.Instance;
        var distance = camera.DistanceFromViewPoint;
        camera.OnZoomChanged.Listen(
            GameStarter.DisposablesOnGameExit,
            change =>
            {
                if (change.Distance > distance)
                    FieldSprites.ExpectMap();
                distance = change.Distance;
            }
        );
    }
}
