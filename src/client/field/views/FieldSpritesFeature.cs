namespace Verdanth.Entries;

/// <summary>Close above a city, the drawings that only the map shows take no memory. They come back as soon as the camera rises.</summary>
internal sealed class FieldSpritesFeature : GameFeature
{
    public override void Entered()
    {
        var camera = CameraManager.Instance;
        var distance = camera.DistanceFromViewPoint;
        FieldSprites.LetMapRest(IsClose(camera.CurrentLod));
        camera.OnZoomChanged.Listen(
            GameStarter.DisposablesOnGameExit,
            change =>
            {
                FieldSprites.LetMapRest(IsClose(change.Current));
                if (change.Distance > distance)
                    FieldSprites.ExpectMap();
                distance = change.Distance;
            }
        );
    }

    // From the city's last level the map is only one turn of the wheel away.
    private static bool IsClose(ELevelOfDetail level) => LODViewResource.IsVillageView(level + 1);
}
