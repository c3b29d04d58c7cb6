/*
 * Pressing the menu's button clears the quest badge and then opens the quest popup; the press
 * listener is tied to Life.
 */
namespace Verdanth;

/// <summary>The menu's button that opens the tasks' window.</summary>
public sealed class UIHUDQuest : Component
{
    protected override void OnCreated() => Find<UIORVEKButton>()?.OnClick.Listen(Life, OnQuestIconClicked);

    public static void OnQuestIconClicked()
    {
        ContentsManager.Instance.DelReddot(DataCenter.EContentsType.Quest);
        UIManager.Instance.OpenPopupAsync<UIQuestPopup>("Quest");
    }
}
