using NetworkMessage;

namespace Realm;

/// <summary>The whole map is uncovered from the start.</summary>
internal sealed class FogFeature : Feature
{
    protected override void Begin() { }

    public override void Login(Player player) =>
        player.Send(
            new SC_FOG_FULL_DATA
            {
                chunkClearInfo = new BitCollection { bitSize = 64, rawValue = [.. Enumerable.Repeat((byte)0xFF, 8)] },
                leftChunkDetail = [],
            }
        );
}
