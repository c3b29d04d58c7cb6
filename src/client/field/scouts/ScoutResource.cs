namespace Verdanth;

/// <summary>The icons for the states of scouts.</summary>
public sealed class ScoutResource : AssetSingleton<ScoutResource>
{
    private Map<EScoutState, Sprite> _scoutStateIcons = [];

    public Sprite? FindScoutStateIcon(EScoutState state) => _scoutStateIcons.Get(state);
}
