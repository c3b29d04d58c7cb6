namespace Verdanth;

/// <summary>
/// A button of the cheat menu that sends a fixed series of commands to the server. Commands that begin with "#" run on the client.
/// </summary>
[Inline]
public sealed class OneClickButton
{
    /// <summary>One command. It is sent once for each subject in `Each`, and `Times` repeats all of that.</summary>
    [Inline]
    public sealed class Step
    {
        public string Command = "";

        /// <summary>Sends the command once for each of these words, which is put in front of `Arguments`.</summary>
        public List<string> Each = [];
        public string Arguments = "";
        public int Times = 1;
    }

    public string Label = "";
    public List<Step> Steps = [];

    public IEnumerable<CS_CMD> Commands =>
        from step in Steps
        from time in Enumerable.Range(0, step.Times)
        from subject in step.Each.DefaultIfEmpty("")
        select new CS_CMD { cmd = step.Command, arg = $"{subject} {step.Arguments}".Trim() };

    /// <summary>
    /// Runs the commands. Each waits for the server's reply to the one before. They are dropped while another button's command waits for
    /// its reply.
    /// </summary>
    public async Task Run()
    {
        foreach (var command in Commands)
            if (command.cmd.StartsWith('#'))
                CheatCommandExecuter.ExecuteCommand(command.cmd);
            else if (NetworkManager.IsCreated && !GameStarter.GameWillExit)
                await NetworkManager.Instance.Send<SC_CMD>(command);
    }
}
