using DataCenter;
using R3;
using static DataCenter.EForcedTutorialAction;
using static Verdanth.UIManager;

namespace Verdanth;

// The script's actions on the main screen and in windows, and those that steer the script.
public sealed partial class ForcedTutorialManager
{
    private const float DefaultDelay = 0.5f;

    // The main screen; null unless it is open and no longer moving.
    private static UIHUD? Hud =>
        UISceneManager.Instance is { IsSceneChanging: false, CurrentUIScene: UIHUD { TutorialHandleOpen: true } hud } ? hud : null;
    private static ContentsManager Contents => ContentsManager.Instance;

    private void AddInterfaceActions()
    {
        OnHud(HideAllUI, static (_, _) => Windows.TutorialHideAllUI());
        OnHud(DefaultUI, static (_, _) => Windows.TutorialDefaultUI());
        OnHud(HamburgerMenu, static (hud, given) => hud.HamburgerMenu(given.Flag(0)));
        OnHud(
            SetHudBottomRight,
            static (hud, given) =>
            {
                Contents.SetUnlcokContents(given.Names<EContentsType>());
                hud.SetMainMenuBottomRightContents(given.Names<EContentsType>());
            }
        );
        On(ToggleHUDUIAnchor, static given => Windows.TutorialToggleHUDUIAnchor(given[0], given.Flag(1)));
        On(HudCustomActive, SwitchHudElements);
        On(CloseCustomUI, static given => Windows.TutorialCloseCustomUI(given.Text));
        On(CloseHierarchyUI, static given => Windows.TutorialCloseHierarchyUI(given.Text));
        On(CloseAllToolTip, static _ => UITooltip.CloseAllTooltip());
        On(LockContents, static given => given.Names<EContentsType>().ForEach(Contents.LockContents));
        On(ClearLockContents, static _ => Contents.ClearLockContents());
        On(
            LockShortcutCommand,
            static given =>
            {
                if (Enum.TryParse<ShortcutManager.EShortcutCommand>(given[0], ignoreCase: true, out var command))
                    Contents.LockShortcutCommand(command, given[1]);
            }
        );
        On(ClearLockShortcutCommand, static _ => Contents.ClearLockShortcutCommand());
        On(LockPromoteBalloon, static given => Contents.LockPromoteBalloon(given.Text));
        On(ClearPromoteBalloon, static _ => Contents.ClearPromoteBalloon());
        On(HudUnlockPopup, static (given, token) => UntilClosed(UINewContentsOpenPopup.Open(given.Whole(0))).WaitAsync(token));
        On(EForcedTutorialAction.GuideEffect, PressGuide);
        On(SelectItemUseUI, PressItem);
        On(CheckScoutUI, SendScout);
        On(CheckGuideMission, CheckMission);
        On(Bwlog, static given => ThirdPartyUtil.SendEventTutorial(given.Text));
        On(Delay, static (given, token) => Wait.Seconds(given.Number(0), token));
        On(ForceRelease, _ => Release());
    }

    private void OnHud(EForcedTutorialAction action, Action<UIHUD, TutorialParameter> run) =>
        On(
            action,
            async (given, token) =>
            {
                await TutorialScreen.Expect(static () => Hud is not null, "the main screen", token);
                run(Hud!, given);
            }
        );

    private static void SwitchHudElements(TutorialParameter given)
    {
        var state = given[1].ToLowerInvariant();
        if (state is "on" or "off")
            Windows.TutorialHudCustomActive(given[0], state == "on", given[2].Split(';'));
        else if (state is "allon" or "alloff")
            Windows.TutorialHudAllActive(given[0], state == "allon");
    }

    private static Task PressGuide(TutorialParameter given, CancellationToken token)
    {
        var anchor = given[2].Length > 0 ? given.Name(2, otherwise: EAnchorPreset.LeftTop) : EAnchorPreset.CenterMiddle;
        EAnchorPreset? pointer = given[3].Length > 0 ? given.Name(3, otherwise: EAnchorPreset.LeftTop) : null;
        return TutorialScreen.Press(
            () => TutorialScreen.Registered(given[1]),
            given[1],
            given.Number(0, DefaultDelay),
            token,
            anchor,
            pointer
        );
    }

    // Has the player press an item's button until another action ends the step, since one item may not be enough. If a popup then asks a
    // question, the player first presses its button, whose `GuideId` is the third field of `given`.
    private static async Task PressItem(TutorialParameter given, CancellationToken token)
    {
        while (true)
            await TutorialScreen.Press(Way, given[1], given.Number(0, DefaultDelay), token);

        GuideEffect? Way() => Asked() is { IsActive: true } asked ? asked : TutorialScreen.GuideOn(Row()?.Button.Owner);

        GuideEffect? Asked() => given[2].Length > 0 ? TutorialScreen.Registered(given[2]) : null;

        UIItemUseListItem? Row() =>
            Windows
                .GetOpenedUI<UIItemUsePopupBase>()
                ?.FindAllBelow<UIItemUseListItem>()
                .Find(row => row.IsActive && row.Item is { IsOwnItem: true } item && item.Id == given[1]);
    }

    private static Task SendScout(TutorialParameter given, CancellationToken token)
    {
        if (Windows.GetOpenedUI<UIScoutProcessionLayerPopup>() is not { } popup)
            return Task.CompletedTask;
        popup.GetItems().FirstOrDefault()?.OnDispatchClicked();
        return TutorialScreen.Expect(() => popup.IsClosingOrClosed, "the scout", token);
    }

    // Checks the state of a story mission. The fields of `given` are the mission, the expected state (0 running, 1 done, 2 claimed), and
    // what to do in any other: "0, n" goes on behind step n, and "1, n" reports the tutorial's template n as finished.
    private void CheckMission(TutorialParameter given)
    {
        var state = QuestManager.Instance.GetGuideMissions().Current?.GetAttainmentData(given.Whole(0)) switch
        {
            null or { IsRewareded: true } => 2,
            { IsCompelete: true } => 1,
            _ => 0,
        };
        if (state == given.Whole(1))
            return;
        if (given.Whole(2) == 0)
            _jumpTo = given.Whole(3) + 1;
        else
            _clearEarly = given.Whole(3);
    }
}
