using OBase.Network;

namespace Realm;

/// <summary>Where a fight takes place. Sends its rounds to the players who see it, and deals with the loser.</summary>
internal interface IArena
{
    /// <summary>Called when a side's soldiers or rage have changed.</summary>
    void Show(Fighter one);

    void Tell(Fighter about, INetworkSerializable message);

    /// <summary>Called when a round is over.</summary>
    void Played(Fight fight);

    /// <summary>Called when the fight has a winner.</summary>
    void Decide(Fight fight);
}
