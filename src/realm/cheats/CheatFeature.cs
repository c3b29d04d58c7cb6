namespace Realm;

/// <summary>Runs the commands of the developers' tools. Each gets exactly one answer, after all messages about its changes.</summary>
internal sealed class CheatFeature : Feature
{
    protected override void Begin()
    {
        On<CS_CMD>((player, message) => player.Send(new SC_CMD { message = Run(player, message) }));
        Command("NewDay", (Player _) => Realm.SkipToMidnight());
    }

    private string Run(Player player, CS_CMD message)
    {
        if (!Realm.Options.IsTestServer || player.IsGuest)
            return "This server takes no commands.";
        try
        {
            return Realm.Cheats.Run(player, message.cmd, message.arg);
        }
        catch (CommandRefused refused)
        {
            return refused.Message;
        }
        catch (Exception e)
        {
            Realm.LogFault($"The command {message.cmd}", e);
            return $"{message.cmd} failed: {e.Message}";
        }
    }
}
