/*
 * Walks through the commanders' screens, the pub and the formation, and takes a picture at each
 * stop. Begin must come first in every test, as it brings up the main screen in the wanted
 * language and sets the prefix of the pictures' names. See lets the screen move on before its
 * picture, and Go presses a button and waits for the screen of the given type. Cheats give the
 * player what the next steps cost, so their order among the presses matters.
 */
using Engine;
using NetworkMessage;
using Verdanth;
using Xunit;

namespace Tests.Play;

/// <summary>The commanders' screens and the pub in the window, for their pictures.</summary>
public sealed class CommanderPlayTests() : GameTest(grown: true)
{
    /// <summary>
    /// Keeps the languages' pictures apart, as in commanders/en-06-grade and
    /// commanders/ko-06-grade.
    /// </summary>
    private string _language = "";

    private void Begin(string language)
    {
        _language = language;
        AwaitMainScreen(language);
        Runtime.Run(2, 0.1);
        UIManager.Instance.ClosePopupAll();
    }

    private void See(string name, double after = 0.6)
    {
        Runtime.Run(after, 0.05);
        Picture($"commanders/{_language}-{name}");
    }

    private void Go<T>(string button)
    {
        Press(button);
        // Scene is null while the screen changes, so this holds only once the change is over.
        Until(() => Scene is T);
        Runtime.Run(0.4, 0.1);
    }

    [Theory]
    [InlineData("en")]
    [InlineData("ko")]
    public void A_commander_is_summoned_and_grows_in_every_way(string language)
    {
        Begin(language);
        UISceneManager.Instance.OpenScene("CommanderScene");
        See("01-recruit", 1.2);
        InOtherShapes(() => AssertFillsScreen("land"));
        Press("Summon");
        See("02-introduction", 1.7);
        Press("Welcome");
        See("03-owned");
        Press("Figure");
        See("04-action", 0.8);
        Press("Troops");
        See("05-troops", 0.2);
        // The tooltip is closed before the next presses, which go to the screen beneath.
        UITooltip.CloseAllTooltip();

        Cheat("CommanderCreateAll", "10 1 4 1");
        Cheat("ItemCreate", "Statue_Nefira 30");
        Go<UICommanderGradeScene>("GradeUp");
        See("06-grade");
        Press("AllGrades");
        See("07-grades");
        Press("close");
        Runtime.Run(0.4, 0.1);
        Go<UICommanderGradeUpScene>("Upgrade");
        See("08-graded", 0.5);
        Go<UICommanderScene2>("Confirm");

        Go<UICommanderSkillScene>("Skills");
        See("09-skills");
        Press("Upgrade");
        See("10-skill-risen", 1.4);
        Runtime.Run(8, 0.1);
        Go<UICommanderScene2>("Back");
        Go<UICommanderBlessingScene>("Blessing");
        Press("Upgrade");
        See("11-blessing", 1.4);
        Runtime.Run(8, 0.1);
        Go<UICommanderScene2>("Back");

        // A second cheat raises the commanders further, before the abilities are opened.
        Cheat("CommanderCreateAll", "50 5 5 1");
        Go<UICommanderAbilityScene>("Abilities");
        Press("Node01");
        // Three pictures, each taken before its press, show the ability at every step up to the
        // third.
        for (var level = 0; level < 3; level++)
        {
            See("12-ability", 0.4);
            Press("Learn");
        }
        See("13-learnt", 0.4);
        Press("Reset");
        See("14-reset");
        Press("close");
        Runtime.Run(8, 0.1);
        Go<UICommanderScene2>("Back");
        Go<UICommanderSkillScene>("Skills");
        Press("Awaken");
        See("15-awake", 4);
    }

    [Theory]
    [InlineData("en")]
    [InlineData("ko")]
    public void Chests_are_opened_in_the_pub(string language)
    {
        Begin(language);
        UISceneManager.Instance.OpenScene("Pub");
        See("20-pub", 1);
        // The shape of the room doesn't hang on the language, so one run checks it.
        if (language == "en")
            InOtherShapes(() => AssertFillsScreen("room"));
        Press("GoldChest/Ways/OpenFree");
        See("21-opening", 1.5);
        See("22-cards", 0.9);
        // IsShown is asked again and again here and closes each commander's own screen that has
        // come up, until the pub is back.
        Until(IsShown, 30);
        See("23-rewards");
        Press("Confirm");
        See("24-waiting");
        Press("GoldChest/Ways/OpenMany");
        Press("button1");
        See("25-many", 3);
        Press("take");
        Runtime.Run(1, 0.1);
        Cheat("PointCreate", "HighPubMileage 20");
        // Force is on only around this one chest and goes off before its rewards are confirmed.
        ForcedTutorialManager.Instance.Force = true;
        Press("SilverChest/Ways/OpenFree");
        Until(IsShown, 30);
        See("26-commander");
        ForcedTutorialManager.Instance.Force = false;
        Press("Confirm");
        Runtime.Run(0.5, 0.1);
        Press("Claim");
        See("27-stamps");
        Runtime.Run(3, 0.1);
        // Only the English run shows these seven; for any other language Take(0) leaves the loop
        // empty.
        foreach (var id in new[] { "Sylva", "Theron", "Bjorulf", "Seojin", "Kagemori", "Guoheng", "Devran" }.Take(language == "en" ? 7 : 0))
        {
            // The task is let go, because it may last until Welcome is pressed, which happens two
            // lines on.
            UIPubScene.ShowNewCommanderSceneOnly(id).Forget();
            See($"30-{id}", 1.9);
            Press("Welcome");
        }

        // More than a question: every call closes an open commander screen, and the answer is yes
        // only when the pub is shown and no opening is in progress.
        bool IsShown()
        {
            UIManager.Instance.GetOpenedUI<UIPubCommanderScene>()?.Close();
            return Scene is UIPubScene { IsOpenInProgress: false };
        }
    }

    [Fact]
    public void Commanders_stand_in_the_formation_and_show_a_new_level_over_their_troop()
    {
        Begin("en");
        var city = MyCharacterContextManager.Instance.MyCityData!;
        // The target lies 8 and -6 from the city, which is a distance of 10.
        city.MarchToTarget(city.Position + new System.Numerics.Vector2(8, -6), null, ETargetType.Action);
        Until(() => Seen("March") is not null);
        See("40-formation");
        Press("March");
        // The march has been accepted once the formation window is gone; only then does the view
        // change.
        Until(() => Seen("UIOrganizeTroopPopup") is null);
        Wheel(new System.Numerics.Vector2(640, 360), -10);
        Runtime.Run(2, 0.1);
        Cheat("CommanderCreateAll", "40 4 1 1");
        Until(() => Seen("CommanderLevelup") is not null);
        See("41-level", 0.4);
    }
}
