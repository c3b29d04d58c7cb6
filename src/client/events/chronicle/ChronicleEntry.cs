/*
 * Routes the chronicle's server messages to ChronicleManager and its Reddot set, and has the
 * manager request the first data once the player has entered.
 */
namespace Verdanth.Entries;

/// <summary>The kingdom's chronicle, a story in stages that all its players go through together.</summary>
internal sealed class ChronicleEntry : GameFeature
{
    private static ChronicleManager Chronicle => ChronicleManager.Instance;

    protected override void Bind()
    {
        On<SC_ENTER_CHRONICLE>(message => Chronicle.OnSC_ENTER_CHRONICLE(message));
        // Replaces the whole set of claimable stages, while the next message adds one stage.
        On<SC_INIT_CHRONICLE_NOTIFICATION_REWARD>(message => Chronicle.Reddot.Update(message.canReceiveRewardStageNumbers));
        On<SC_CHRONICLE_NOTIFICATION_REWARD>(message => Chronicle.Reddot.Add(message.stageNumber));
        On<SC_FOG_ALL_CLEAR_BY_CHRONICLE_NOTIFY>(_ => Chronicle.OnSC_FOG_ALL_CLEAR_BY_CHRONICLE_NOTIFY());
    }

    public override void Entered() => Chronicle.EndLogIn();
}
