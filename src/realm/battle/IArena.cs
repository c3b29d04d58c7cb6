using OBase.Network;

namespace Realm;

/// <summary>Where a fight takes place: it shows the rounds to who looks, and deals with the loser.</summary>
internal interface IArena
{
    /// <summary>A side's soldiers or rage have changed.</summary>
    void Show(Fighter one);

    void Tell(Fighter about, INetworkSerializable message);

    /// <summary>A round is over.</summary>
    void Played(Fight fight);

    /// <summary>The fight has a winner.</summary>
    void Decide(Fight fight);
}
