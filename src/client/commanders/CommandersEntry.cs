/*
 * Passes the server's commander messages to the CommanderManager singleton, which holds the
 * records, and ties commanders to the rest of the game. Start sets what the Deploy button on a
 * building opens, and BindFloating turns troop level-ups into floating effects. EndLogin makes the
 * commanders' summed power one part of the player's power and listens for the changes that must
 * refresh it.
 */
using static Verdanth.EFloatingEventTriggerType;

namespace Verdanth.Entries;

/// <summary>Receives the server's messages about commanders, and adds the commanders' combat power to the player's.</summary>
internal sealed class CommandersEntry : GameFeature
{
    private static CommanderManager Commanders => CommanderManager.Instance;

    protected override void Bind()
    {
        On<SC_INIT_COMMANDER_DATA>(message => Commanders.OnSC_INIT_COMMANDER_DATA(message));
        On<SC_CHANGE_COMMANDER_DATA>(message => Commanders.OnSC_CHANGE_COMMANDER_DATA(message));
        On<SC_WALL_STAY_COMMANDER_INFO>(message => Commanders.OnSC_WALL_STAY_COMMANDER_INFO(message));
        // Only a successful summon marks the commander as new; for other results this handler does
        // nothing.
        On<SC_COMMANDER_SUMMON>(message =>
        {
            if (message.result == EResultCS.Success)
                Commanders.SetCommanderAsNew(message.commanderTemplateId);
        });
    }

    public override void Start() =>
        BuildingButtons.Actions[EButtonType.Deploy] = static building => UIDeployPopup.Open(building.BuildingType);

    public override void BindFloating(UIFloatingEventControl floating) =>
        TroopManager.Instance.OnTroopLevelup.Listen(
            floating.Life,
            levelup => floating.ExecuteTrigger(levelup.IsSubCommander ? TroopSubCommanderLevelup : TroopCommanderLevelup, levelup.Troop)
        );

    public override void EndLogin()
    {
        var governor = GovernorManager.Instance;
        // Passes a function instead of a number, so that the sum can be taken anew from the list
        // as it then stands.
        governor.SetGodPower(
            EGodPowerType.CommanderGodPower,
            static () => Commanders.CommanderList.Sum(static one => one.GetTotalGodPower())
        );
        Commanders.OnCommandersUpdated.Listen(Commanders.Disposables, governor.UpdateGodPower);
        Commanders.OnUpdateCommander.Listen(Commanders.Disposables, TroopManager.Instance.OnCommanderUpdated);
    }
}
