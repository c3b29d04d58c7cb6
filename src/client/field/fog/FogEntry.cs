/*
 * Binds fog messages to their handlers, and lifts the fog when the world is cleared.
 */
namespace Verdanth.Entries;

/// <summary>Hands the server's messages about the fog to `FogManager`.</summary>
internal sealed class FogEntry : GameFeature
{
    protected override void Bind()
    {
        // `Instance` is looked up as each message arrives, not while binding.
        On<SC_FOG_FULL_DATA>(message => FogManager.Instance.OnSC_FOG_FULL_DATA(message));
        On<SC_FOG_CLEAR_UNIT>(message => FogManager.Instance.OnSC_FOG_CLEAR_UNIT(message));
        On<SC_EXPLORE_FOG>(FogManager.OnSC_EXPLORE_FOG);
        On<SC_EXPLORE_FOG_PROGRESS_FINISH>(FogManager.OnSC_EXPLORE_FOG_PROGRESS_FINISH);
    }

    /// <summary>
    /// This also drops the player's chosen block, so no selection outlives the world.
    /// </summary>
    public override void ClearWorld() => FogManager.Instance.FogClearFromChronicle();
}
