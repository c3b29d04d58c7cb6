/*
 * Puts load on the chat and on the change of worlds, and prints frame times and memory. `Flood`
 * and `Visit` drive the frames themselves through `WholeGame`, while `FloodWindow` hands
 * `TalkForAMinute` to `PlayersGame` and awaits the frames of a running window. Both floods feed
 * messages made by `Line` straight into the chat manager's handler, with no server between. Memory
 * is read by `Megabytes`, outside the timed frames.
 */
using System.Diagnostics;
using ClientNetwork;
using Engine;
using NetworkMessage;
using Verdanth;
using Verdanth.Luck;

namespace Tests.Benchmarks;

/// <summary>
/// A flood of chat on the open board (`chat`), and visits to another world (`visits`), in the whole game without a window. `chat window`
/// has the first minute as a player has it: with its pictures, and with garbage looked for while a frame waits for the next one.
/// </summary>
internal static class ChatCosts
{
    private const int LinesInSecond = 100;
    private const int FramesInSecond = 60;
    private const int Minutes = 10;
    private const int Visits = 10;

    public static int Flood() =>
        InGame(runtime =>
        {
            ChatManager.OpenChatPopupByRoom(ChatManager.Instance.GetOrCreateChatRoom(EChatCategory.KingdomChat));
            runtime.Run(1, 1.0 / FramesInSecond);
            // Begins well above the id of the latest line, so the made-up lines, which count up
            // from here, don't meet an id the room already has.
            var first = ChatManager.Instance.ChatRooms[0].LatestChatData!.Id + TimeSpan.MillisecondsPerDay;
            var sent = 0;
            Console.WriteLine("| minute | middle frame | 999 of 1,000 | slowest | memory |");
            for (var minute = 0; minute < Minutes; minute++)
            {
                var frames = new double[60 * FramesInSecond];
                for (var i = 0; i < frames.Length; i++)
                {
                    // Lines due since the start, not in this frame. At 100 lines and 60 frames a
                    // second whole-number division gives 0, 1, 3, 5 for the first frames, so they
                    // send 0, 1, 2 and 2 lines, and no fraction is lost over time. `sent`
                    // therefore has to outlive the frames and the minutes.
                    var due = (minute * frames.Length + i) * LinesInSecond / FramesInSecond;
                    frames[i] = WholeGame.Frame(
                        runtime,
                        () =>
                        {
                            for (; sent < due; sent++)
                                ChatManager.Instance.OnSC_SERVER_CHAT(Line(first + sent));
                        }
                    );
                }
                // Ascending, so of the 3600 frames `[^4]` has just three behind it, about one in a
                // thousand.
                Array.Sort(frames);
                Console.WriteLine(
                    $"| {minute + 1} | {frames[frames.Length / 2]:F2} ms | {frames[^4]:F1} ms | {frames[^1]:F1} ms | {Megabytes():F1} MB |"
                );
            }
        });

    public static int FloodWindow() => PlayersGame.Play("Chat", TalkForAMinute);

    private static async Task TalkForAMinute(Runtime runtime)
    {
        var window = (WindowHost)runtime.Host;
        await Wait.Until(static () => Sight.IsOnMainScreen);
        await Wait.RealSeconds(15);
        var frames = new List<(double Work, double Drawing)>(60 * FramesInSecond);
        // Shared by the two hooks below: work is the thread's processor time from `Poll` to
        // `Destroy`, so time spent waiting for the next frame doesn't count. It is stored with the
        // drawing time one frame later.
        var (began, worked) = (0.0, 0.0);
        runtime.At(
            FrameStep.Poll,
            () =>
            {
                // The last frame's drawing is known by now.
                if (worked > 0)
                    frames.Add((worked, window.DrawingTime.TotalMilliseconds));
                began = ProcessorTime.OfThread;
            }
        );
        runtime.At(FrameStep.Destroy, () => worked = ProcessorTime.OfThread - began);
        ChatManager.OpenChatPopupByRoom(ChatManager.Instance.GetOrCreateChatRoom(EChatCategory.KingdomChat));
        await Wait.RealSeconds(1);
        // Drops the frames measured so far, among them those in which the popup opened; only the
        // flood shall count.
        frames.Clear();
        var first = TimeUtil.Now.Ticks;
        var started = Stopwatch.GetTimestamp();
        // Waits for a frame after each batch. The inner loop follows the real clock, so a frame
        // that took 50 ms is followed by about five lines at once, and the last batch may go
        // slightly past 6000.
        for (var sent = 0; sent < 60 * LinesInSecond; await Wait.NextFrame())
        {
            // `HeapRest` would take the player for idle.
            Fingers.Move(System.Numerics.Vector2.Zero);
            for (var due = Stopwatch.GetElapsedTime(started).TotalSeconds * LinesInSecond; sent < due; sent++)
                ChatManager.Instance.OnSC_SERVER_CHAT(Line(first + sent));
        }
        var slowest = frames.MaxBy(static frame => frame.Work);
        // May be another frame than the one above: little work with long drawing can outlast the
        // frame with the most work.
        var longest = frames.MaxBy(static frame => frame.Work + frame.Drawing);
        Console.WriteLine($"| the slowest frame's work, without drawing | {slowest.Work:F1} ms |");
        Console.WriteLine($"| the slowest frame with drawing | {longest.Work + longest.Drawing:F1} ms |");
        runtime.Quit();
    }

    public static int Visit() =>
        InGame(runtime =>
        {
            // The memory is read at home after each visit, in the same scene, so growth from row
            // to row is what visits leave behind.
            for (var round = 1; round <= Visits; round++)
            {
                SocialServerManager.Instance.StartVisitServer(2);
                Await<UIHUDVisit>(runtime);
                SocialServerManager.Instance.ReturnWorld();
                Await<UIHUD>(runtime);
                Console.WriteLine($"| home from visit {round} | {Megabytes():F1} MB |");
            }
        });

    /// <summary>
    /// Derives the whole line from its number, so a flood is varied and yet repeatable. Number 120
    /// comes from Talker20 with picture 1, says "word120" twice as 120 % 17 is 1, and carries a
    /// position as a multiple of 10. A talker keeps one picture, since 50 is a multiple of 5.
    /// </summary>
    private static SC_SERVER_CHAT Line(long number)
    {
        var talker = new ChatUserInfo
        {
            socialId = 1,
            characterId = number % 50,
            name = $"Talker{number % 50}",
            profileImageIndex = (byte)(1 + number % 5),
        };
        var text = string.Join(' ', Enumerable.Repeat($"word{number % 1000}", 1 + (int)(number % 17)));
        var attachment =
            number % 10 == 0
                ? new ChatPositionData
                {
                    socialId = 1,
                    posX = 100,
                    posY = 200,
                }
                : new ChatMetaData();
        return new()
        {
            messages =
            [
                new()
                {
                    seqId = number,
                    talker = talker,
                    message = text,
                    messageDate = TimeUtil.Now,
                    metaData = attachment,
                },
            ],
        };
    }

    /// <summary>
    /// Collects garbage first, so the figure is what is still held, in millions of bytes. The
    /// forced collection is slow and must stay out of timed frames.
    /// </summary>
    private static double Megabytes() => GC.GetTotalMemory(forceFullCollection: true) / 1e6;

    private static void Await<TScene>(Runtime runtime)
    {
        // Throws when the scene isn't there in time, since a reading taken in the wrong scene
        // would look like a valid one. The 8 seconds after it let the scene settle before memory
        // is read.
        if (!runtime.RunUntil(static () => UISceneManager.IsCreated && UISceneManager.Instance?.CurrentUIScene is TScene, 60))
            throw new TimeoutException($"{typeof(TScene).Name} did not come.");
        runtime.Run(8, 1.0 / FramesInSecond);
    }

    private static int InGame(Action<Runtime> measure) => WholeGame.Play(measure, isGrown: false);
}
