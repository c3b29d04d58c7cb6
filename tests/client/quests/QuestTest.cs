using Engine;
using NetworkMessage;
using Realm;

namespace Verdanth.Tests;

/// <summary>A test with a new player, who begins half a minute or a whole day before midnight.</summary>
public abstract class QuestTest : BootTest
{
    protected static QuestManager Quests => QuestManager.Instance;
    protected static GuideMissions Story => Quests.GetGuideMissions();

    protected void Begin(bool nearMidnight = false)
    {
        StartTime = new DateTime(2026, 3, 2, 0, 0, 0, DateTimeKind.Utc).AddSeconds(nearMidnight ? -40 : 1);
        StartGame();
        StartRealm();
        Enter();
    }

    protected void Do(DeedKind deed, long amount = 1, string subject = "") =>
        InRealm(player => Realm!.Raise(player, deed, amount, subject));

    protected static long Owned(ECurrencyType currency) => MyCharacterContextManager.Instance.GetResourceAmount(currency);

    /// <summary>Taps the topmost button of that name in the open window, and waits for its row to fade.</summary>
    protected void PressFirst(string button)
    {
        Runtime.Run(0.5, 1 / 60.0);
        var buttons = UIManager
            .Instance.GetLastOpenedPopup()!
            .FindAllBelow<UIORVEKButton>()
            .Where(one => one.IsActive && one.Name == button && one.Owner.Position.X > 0);
        Fingers.Tap(buttons.MaxBy(one => one.Owner.Position.Y)!.Owner);
        Runtime.Run(0.6, 1 / 60.0);
    }

    protected void Reconnect()
    {
        GameStarter.FlushGameState(FlushGameStateParam.Reconnect()).Forget();
        Until(() => SceneId != "DefaultScene");
        Enter();
    }
}
