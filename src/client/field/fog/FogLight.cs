using Engine;

namespace Verdanth;

/// <summary>The light of the hour on the fog's clouds, which the moon keeps from being lost in the dark.</summary>
internal static class FogLight
{
    /// <summary>`isClosed` where no hollow is open. `sheer` is how much of the land shines through.</summary>
    public static void FallOn(WorldMesh clouds, float seen, float sheer, bool isClosed = false)
    {
        var world = WorldView.Current;
        clouds.Color = Color.Mix(world.Ambient, Color.White, world.Night).WithAlpha(seen);
        clouds.Effect = isClosed && world.Night == 0 && sheer == 0 ? DrawEffect.ClosedClouds : DrawEffect.Clouds;
        clouds.EffectAmount = world.Night;
        clouds.Sheer = sheer;
    }
}
