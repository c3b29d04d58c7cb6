namespace Verdanth;

/// <summary>Gives the fog's clouds the light of the present hour. By night they stay bright enough to be seen.</summary>
internal static class FogLight
{
    /// <summary>
    /// Gives a mesh of clouds the light of the present hour. `seen` is the mesh's opacity, and `sheer` how much of the land shines through,
    /// both from 0 to 1. `isClosed` says that the clouds have no gaps, which saves time.
    /// </summary>
    public static void FallOn(WorldMesh clouds, float seen, float sheer, bool isClosed = false)
    {
        var world = WorldView.Current;
        clouds.Color = Color.Mix(world.Ambient, Color.White, world.Night).WithAlpha(seen);
        clouds.Effect = isClosed && world.Night == 0 && sheer == 0 ? DrawEffect.ClosedClouds : DrawEffect.Clouds;
        clouds.EffectAmount = world.Night;
        clouds.Sheer = sheer;
    }
}
