using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The looks and the buttons of each kind of mail.</summary>
public sealed class MailResource : AssetSingleton<MailResource>
{
    public sealed record ButtonData(bool IsReplyButton, bool IsFavoriteButton, bool IsDeleteButton);

    private List<MailDisplayData> DisplayDatas = [];

    /// <summary>All drafts look alike.</summary>
    private MailDisplayData? TemporaryDisplayData;

    /// <summary>Null for a kind that the game cannot show.</summary>
    public MailDisplayData? GetDisplayData(EMailContentsType type, bool isTemporaryMail) =>
        isTemporaryMail ? TemporaryDisplayData : DisplayDatas.Find(look => look.ContentsTypes.Contains(type));

    /// <summary>Null where such a mail cannot lie: a stack is never among the favourites.</summary>
    public ButtonData? GetButtonData(EMailContentsType type, EMailCategory category)
    {
        var isStack = DataContext.Tables.MailBasic.GetDataNode(type)?.IsList == true;
        var isKept = category == EMailCategory.Favorites;
        if (GetDisplayData(type, isTemporaryMail: false) is not { } look || isStack && isKept)
            return null;
        return new ButtonData(look.CanReply, IsFavoriteButton: !isStack && !isKept, IsDeleteButton: true);
    }
}
