using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>A button of the cheat menu that sends a fixed series of commands to the server. One with "#" runs on the client.</summary>
[Inline]
public sealed class OneClickButton
{
    /// <summary>One command, for each of its subjects and so many times.</summary>
    [Inline]
    public sealed class Step
    {
        public string Command = "";

        /// <summary>Each stands in front of the arguments, in a command of its own.</summary>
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

    /// <summary>Each command waits for the answer to the one before. While another run waits, those of this one stay unsent.</summary>
    public async Task Run()
    {
        foreach (var command in Commands)
            if (command.cmd.StartsWith('#'))
                CheatCommandExecuter.ExecuteCommand(command.cmd);
            else if (NetworkManager.IsCreated && !GameStarter.GameWillExit)
                await NetworkManager.Instance.Send<SC_CMD>(command);
    }
}
