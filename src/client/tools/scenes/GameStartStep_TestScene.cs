using System.Numerics;

namespace Verdanth;

/// <summary>The last start step of a test scene, which runs without a server. It creates an object from the tested template.</summary>
public sealed class GameStartStep_TestScene : IGameStartStep
{
    public Template? Template;

    /// <summary>The position on the kingdom's map at which the camera looks; null for a scene without the map.</summary>
    public Vector2? MapPlace;

    public Task<bool> RunStep()
    {
        if (MapPlace is { } place)
            ShowMap(place);
        return Task.FromResult(Template?.Make() is not null);
    }

    /// <summary>Shows the kingdom's ground, with a camera that fingers can move.</summary>
    public static void ShowMap(Vector2 place)
    {
        CameraManager.Instance.ChangeField(new FieldChangeCameraDataBase(EClientFieldType.Kingdom, true, false));
        CameraManager.Instance.MyCityPosition = place;
        CameraManager.Instance.SetViewPointOnField(place, teleport: true);
        FieldObjectTouchManager.Instance.OpenEmptyField = static _ => Task.CompletedTask;
        _ = NewInputManager.Instance;
        new FieldChangeTerrainDataBase(EClientFieldType.Kingdom).Enter(
            FieldManager.FieldEntryData.CreateEntryParam(1, EClientFieldType.Kingdom)
        );
    }
}
