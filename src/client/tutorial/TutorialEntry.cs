/*
 * Routes events to the tutorial managers and keeps no state of its own. Server messages are bound
 * in Bind, the login and arrival hooks pass straight on, and Start listens for training, research
 * and temple upgrades in the running game.
 */
namespace Verdanth.Entries;

/// <summary>Sets up the forced tutorial and the guides. Neither begins before the server has told how far the player is.</summary>
internal sealed class TutorialEntry : GameFeature
{
    protected override void Bind()
    {
        // Each handler looks up its manager only when a message comes in, so binding alone doesn't
        // touch the singletons.
        On<SC_TUTORIAL_COMPLETE_LIST>(static message => TutorialManager.Instance.OnSC_TUTORIAL_COMPLETE_LIST(message));
        On<SC_TUTORIAL_COMPLETE>(static message => TutorialManager.Instance.OnSC_TUTORIAL_COMPLETE(message));
        On<SC_TUTORIAL_FORCED_DATA>(static message => ForcedTutorialManager.Instance.SC_TUTORIAL_FORCED_DATA(message));
        On<SC_CLEAR_TUTORIAL_FORCED>(static message => ForcedTutorialManager.Instance.SC_CLEAR_TUTORIAL_FORCED(message));
        On<SC_TUTORIAL_FORCED_NPCSPAWN>(static message => ForcedTutorialManager.Instance.SC_TUTORIAL_FORCED_NPCSPAWN(message));
    }

    public override void EndLogin() => TutorialManager.Instance.OpenContents();

    public override void Arrived() => TutorialManager.Instance.OnPlayerArrived();

    public override void Start()
    {
        var until = GameStarter.DisposablesOnGameExit;
        TrainingManager.Instance.OnTrainingStarted.Listen(
            until,
            static started => TutorialManager.Instance.TryStartTutorialTrainingSoldier(started.Barracks, started.Order)
        );
        MyCharacterContextManager.Instance.OnMyTempleLevelUpUpdated.Listen(
            until,
            static _ =>
            {
                // Also called at the end of login, so OpenContents has to bear being run
                // repeatedly in one session.
                TutorialManager.Instance.OpenContents();
                // The level is read from the city data, not from the event, so that data must
                // exist and already hold the new level when the event is raised.
                TutorialManager.Instance.TellTempleNews(MyCharacterContextManager.Instance.MyCityData!.TempleLevel);
            }
        );
        ResearchManager.Instance.OnResearchStarted.Listen(
            until,
            static research => TutorialManager.Instance.TryStartTutorialResearch(research)
        );
    }
}
