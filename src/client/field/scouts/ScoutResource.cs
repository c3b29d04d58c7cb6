using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The pictures of scouts' states.</summary>
public sealed class ScoutResource : AssetSingleton<ScoutResource>
{
    private Map<EScoutState, Sprite> _scoutStateIcons = [];

    public Sprite? FindScoutStateIcon(EScoutState state) => _scoutStateIcons.Get(state);
}
