namespace Verdanth.Entries;

/// <summary>Connects the adventure, in which the player fights one stage after another, to its server messages.</summary>
internal sealed class AdventureEntry : GameFeature
{
    private static AdventureFieldStateMachine? Stage => AdventureFieldStateMachine.Current;

    protected override void Bind()
    {
        On<SC_ADVENTURE_DATA>(message => AdventureManager.Instance.OnSC_ADVENTURE_DATA(message));
        On<SC_ADVENTURE_INGAME_START>(message => Stage?.OnSC_ADVENTURE_INGAME_START(message));
        On<SC_ADVENTUREAREA_CLEAR>(message => Stage?.OnSC_ADVENTUREAREA_CLEAR(message));
        On<SC_ADVENTUREAREA_DEFAULT>(message => Stage?.OnSC_ADVENTUREAREA_DEFAULT(message));
        On<SC_ADVENTURE_RECONNECT>(message =>
        {
            if (message.instanceDungeonIndex >= 0)
                return;
            // A negative index says that the server has ended the stage, since the connection was lost.
            if (Stage is { } stage && stage.GetCurrState() != EAdventureFieldState.Result)
                UIToastManager.Instance.ShowToast("AdventureStageLost");
            AdventureFieldStateMachine.Leave();
        });
    }

    public override void Start() => UISceneManager.Instance.Afar.UnionWith(["AdventureScene", "AdventureScene_Instage"]);
}
