namespace Verdanth;

/// <summary>Reports to the platform how far players come in the game.</summary>
public static class ThirdPartyUtil
{
    public static void SendEventAppLaunch() { }

    public static void SendEventStartGame()
    {
        Step("Game_Start");
        Event("001_GameStart");
    }

    public static void SendEventAbnormalTermination() => Step("Abnormal_Termination");

    public static void SendEventTempleLevel(int level) => Step($"Temple_Level_{level}");

    public static void SendGuideMissionFunnel(string text) => Step(text);

    public static void SendEventChapter(string chapter) => Step($"Chapter_{chapter}");

    /// <summary>Reports a step of the tutorial, and an event if the parameter has the form "step/event".</summary>
    public static void SendEventTutorial(string dataParameter)
    {
        if (string.IsNullOrEmpty(dataParameter))
            return;
        var parts = dataParameter.Split('/');
        Step(parts[0]);
        if (parts.Length > 1)
            Event(parts[1]);
    }

    public static void SendEventBattlePvp() => Event("Battle_PvP");

    public static void SendAllianceCreate() => Event("Guild_Create");

    public static void SendAllianceJoin() => Event("Guild_Join");

    private static void Step(string step) => BWKelvarManager.Instance.Kelvar.SendFunnel(step);

    private static void Event(string name) => BWKelvarManager.Instance.TrackEvent(name);
}
