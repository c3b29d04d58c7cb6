/*
 * Connects the play time rewards to the login message, the statue's button and the floating
 * display over buildings. The state itself lives in `AccessTimeReward`; this class only forwards
 * to it and reads from it.
 */
namespace Verdanth.Entries;

/// <summary>Rewards for the time played each day, given out by the city's statue.</summary>
internal sealed class AccessTimeEntry : GameFeature
{
    private static AccessTimeReward Rewards => MyCharacterContextManager.Instance.AccessTimeReward;

    protected override void Bind() =>
        On<SC_DAILY_LOGIN_TIME_DATA_WHEN_LOGIN>(message => Rewards.OnSC_DAILY_LOGIN_TIME_DATA_WHEN_LOGIN(message));

    public override void Start() => BuildingButtons.Actions[EButtonType.AccessTimeReward] = static _ => Rewards.OpenPopup().Forget();

    /// <summary>
    /// A building of another type gets null, not false. For the statue the answer is true in the
    /// states `Progress` and `Complete`, provided that it is neither under construction nor
    /// temporary.
    /// </summary>
    public override void Answer(FloatingFacts facts) =>
        facts.OfBuilding(
            EFloatingEventConditionType.IsAccessTimeRewardInProgressOrComplete,
            static building =>
                building.BuildingType == EBuildingType.Statue
                    ? Rewards.StateReactive.Value != AccessTimeReward.State.None
                        && !building.IsUnderConstruction
                        && !building.IsTemporaryBuilding
                    : null
        );

    public override void BindFloating(UIFloatingEventControl floating)
    {
        Rewards.StateReactive.Subscribe(floating.Life, _ => TellStatues());
        VillageManager.Instance.OnCompleteMyVillageInitilizedObservable.Subscribe(floating.Life, _ => TellStatues());
        ConstructionManager.Instance.OnCompleteConstruction.Subscribe(floating.Life, _ => TellStatues());

        // Each of the three sources can change that answer, so all end here. Without a tiler or a
        // statue nothing is triggered.
        void TellStatues()
        {
            if (ConstructionManager.Instance.Tiler?.GetBuilding(EBuildingType.Statue) is { } statue)
                floating.ExecuteTrigger(EFloatingEventTriggerType.AccessTimeRewardStateChange, statue);
        }
    }
}
