using Engine;

namespace Verdanth;

/// <summary>Lights the fog's clouds by the hour. By night the moon keeps them visible.</summary>
internal static class FogLight
{
    /// <summary>
    /// Gives the present light to a mesh of clouds. `seen` is its opacity, and `sheer` how much of the land shines through, both from 0 to
    /// 1. With `isClosed` the clouds have no gaps, and are drawn with less work.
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
