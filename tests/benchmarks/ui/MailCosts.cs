/*
 * Fills the mail manager with 2,000 report mails through its message handler, then times how long
 * a popup takes until the body of a mail stands in it. Run gives Measure to the whole game; Fill
 * prepares the data once, and the second Measure opens one mail group 20 times and prints a row
 * for it. Fill has to come first, since both groups are taken from what it returns.
 */
using System.Diagnostics;
using DataCenter;
using Engine;
using NetworkMessage;
using Verdanth;

namespace Tests.Benchmarks;

/// <summary>Opens a mailbox of 2,000 mails (aim: 30 ms) and a report of 50 engagements (aim: 50 ms). Run with `mail`.</summary>
internal static class MailCosts
{
    private const int Mails = 2000;
    private const int Engagements = 50;
    private const int Openings = 20;

    public static int Run() => WholeGame.Play(Measure, isGrown: false);

    private static void Measure(Runtime runtime)
    {
        var reports = Fill();
        Measure(runtime, "a mailbox of 2,000 mails", reports.MailGroups[1]);
        Measure(runtime, "a report of 50 engagements", reports.MailGroups[0]);
    }

    // The newest mail is the battle report.
    private static MailListData Fill()
    {
        var message = new SC_MAIL_LIST();
        // Only id 2000 fails the test `id < Mails`, so just the last mail becomes the battle
        // report.
        for (var id = 1; id <= Mails; id++)
            message.loadedMails.Add(
                new MailData
                {
                    mailId = id,
                    sendTime = TimeUtil.Now,
                    category = EMailCategory.Report,
                    contentsType = id < Mails ? EMailContentsType.ActionPointReturn : EMailContentsType.BattleReport,
                    contents = "{}",
                }
            );
        MailManager.Instance.OnSC_MAIL_LIST(message);
        var side = new LocalSummaryMemberSchema
        {
            name = "Miru",
            start = 1000,
            end = 400,
            mainCommanderTID = DataContext.Tables.CommanderBasic.DataList[0].TemplateId,
        };
        var battle = new GlobalLogSchema();
        for (var i = 0; i < Engagements; i++)
            battle.localSummaryLogs.Add(new LocalSummaryLogSchema { me = side, opponent = side });
        var reports = MailManager.Instance.GetMailsOfCategory(EMailCategory.Report);
        // The detail text is set on the mail itself, so the 50 engagements are at hand when the
        // popup opens.
        reports.FindMail(Mails)!.MailDetailDataString = SchemaJson.Write(battle);
        return reports;
    }

    // Until the end of the frame in which the mail is open.
    private static void Measure(Runtime runtime, string what, MailGroup group)
    {
        List<double> times = [];
        while (times.Count < Openings)
        {
            // Closing the last popup and letting the game run on come before the timestamp, which
            // keeps them out of the measured time.
            UIManager.Instance.CloseAll();
            runtime.Run(0.5, 0.1);
            var started = Stopwatch.GetTimestamp();
            UIMailPopupBase.Open(EMailCategory.Report, group);
            runtime.RunUntil(() => UIManager.Instance.GetLastOpenedPopup()?.Owner.FindBelow<UIMailBodyBase>() is not null, 5);
            runtime.Step();
            times.Add(Stopwatch.GetElapsedTime(started).TotalMilliseconds);
        }
        // Taken before the sort, which loses the order of the openings. Of 20 sorted times, index
        // 10 is the upper of the two in the middle.
        var first = times[0];
        times.Sort();
        Console.WriteLine($"| {what} | {first:F1} ms the first time, {times[Openings / 2]:F1} ms later |");
    }
}
