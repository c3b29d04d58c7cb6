using System.Numerics;
using Verdanth;

namespace Tests.Play;

/// <summary>The map around a grown city, at an hour and from a distance that the test chooses, to judge its look by.</summary>
public abstract class MapPictures : GameTest
{
    // Places in the cycle of day and night.
    protected const float Noon = 0.4f;
    protected const float Midnight = 0.9f;

    protected MapPictures()
        : base(grown: true)
    {
        Until(() => VillageManager.IsCreated && VillageManager.Instance.MyVillageInitialized, 60);
        // A slow machine would draw armies simply after a while, but does so only once.
        Options.IsShowSimplificationUI = true;
    }

    protected static Vector2 Home => MyCharacterContextManager.Instance.CityPosition;

    protected static float DistanceFromHome(FieldObjectCommon one) => Vector2.Distance(one.GetWorldPosition(), Home);

    protected void SetHour(float place)
    {
        var sky = Runtime
            .Scenes.All.SelectMany(static scene => scene.Roots)
            .SelectMany(root => root.FindAllBelow<FieldEnvironment>())
            .First();
        (sky.SampleMode, sky.FixedSampleValue) = (FieldEnvironment.AmbientColorSampleMode.Fixed, place);
    }

    protected void Look(Vector2 place, float distance, float seconds = 2)
    {
        CameraManager.Instance.DistanceFromViewPoint = distance;
        CameraManager.Instance.SetViewPointOnField(place, teleport: true);
        Wait(seconds);
    }
}
