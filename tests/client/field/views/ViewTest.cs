/*
 * Prepares a networked test of the field in a fixed order: the setting assets are initialised
 * first, then the manager objects, and only after five steps does it enter. Derived tests reach
 * the managers through static properties, which ask for the singleton on each access. Look moves
 * the camera and then lets frames pass, so that the field can follow.
 */
using System.Numerics;
using Engine;

namespace Verdanth.Tests;

/// <summary>A test of the map after the login, with its ground and views. The camera begins at the player's city.</summary>
public abstract class ViewTest : NetworkTest
{
    protected ViewTest()
        : base(Verdanth.Game.ContentFolder)
    {
        // A file's name without its extension is the asset's key, and an asset without a value is
        // skipped.
        foreach (
            var name in Directory.GetFiles(Path.Combine(Verdanth.Game.ContentFolder, "settings")).Select(Path.GetFileNameWithoutExtension)
        )
            Assets.Get<AssetSingletonBase>(name).Value?.Initialize();
        GameController.InitializeManagerObject();
        Runtime.Step(5);
        Enter();
    }

    protected static FieldManager Fields => FieldManager.Instance;
    protected static FieldObjectManager Views => FieldObjectManager.Instance;
    protected static CameraManager Camera => CameraManager.Instance;
    protected static FieldObjectContextManager Objects => FieldObjectContextManager.Instance;
    protected static MyCharacterContextManager Me => MyCharacterContextManager.Instance;

    protected void Look(Vector2 place, float distance, int frames = 60)
    {
        Camera.DistanceFromViewPoint = distance;
        Camera.SetViewPointOnField(place, teleport: true);
        Runtime.Step(frames);
    }
}
