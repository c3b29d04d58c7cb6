using DataCenter;

namespace Verdanth;

/// <summary>The pictures, templates and buttons for each kind of mail.</summary>
public sealed class MailResource : AssetSingleton<MailResource>
{
    public sealed record ButtonData(bool IsReplyButton, bool IsFavoriteButton, bool IsDeleteButton);

    private List<MailDisplayData> DisplayDatas = [];

    // The look of drafts, which is the same for all kinds of mail.
    private MailDisplayData? TemporaryDisplayData;

    /// <summary>Returns null for a kind of mail that the game cannot show.</summary>
    public MailDisplayData? GetDisplayData(EMailContentsType type, bool isTemporaryMail) =>
        isTemporaryMail ? TemporaryDisplayData : DisplayDatas.Find(look => look.ContentsTypes.Contains(type));

    /// <summary>
    /// Returns the buttons of an open mail. Null when this kind cannot be in this tab: stacks of mails are never favourites.
    /// </summary>
    public ButtonData? GetButtonData(EMailContentsType type, EMailCategory category)
    {
        var isStack = DataContext.Tables.MailBasic.GetDataNode(type)?.IsList == true;
        var isKept = category == EMailCategory.Favorites;
        if (GetDisplayData(type, isTemporaryMail: false) is not { } look || isStack && isKept)
            return null;
        return new ButtonData(look.CanReply, IsFavoriteButton: !isStack && !isKept, IsDeleteButton: true);
    }
}
