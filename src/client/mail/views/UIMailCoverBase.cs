/*
 * Fills the head of an open mail by binding widgets to properties of the mail's view model.
 * SetupProperties registers the bindings, and the detail state drives the loading and failure
 * objects through ShowDownload. The retry button sends the detail request for this mail again
 * through MailManager.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The head of an open mail: titles, date and picture, and whether the mail's details are loading or failed to load.</summary>
public sealed class UIMailCoverBase : UIMailBase
{
    private Label? FirstTitleText,
        SecondTitleText;
    private UIORVEKText? DateTimeText;
    private SceneObject? ReplyPrefix,
        Loading,
        Failed;
    private UIWidgetTranslateBase? Translate;
    private Picture? CoverImage,
        Emblem;
    private UIORVEKButton? RetryButton;

    protected override void SetupProperties()
    {
        var mail = MainViewModel!;
        BindFirstTitle(FirstTitleText);
        BindTranslated(SecondTitleText, EMailCommonPropertyID.SecondTitle, LetterParts.Title);
        Bind<DateTime>(EMailCommonPropertyID.DateTime, time => DateTimeText.SetTimeTextSafe(time));
        Bind(EMailCommonPropertyID.IsReplyMail, false, isReply => ReplyPrefix.SetActiveSafe(isReply));
        Bind<Sprite?>(EMailCommonPropertyID.CoverImage, picture => CoverImage.SetSpriteSafe(picture));
        Bind<Sprite?>(EMailCommonPropertyID.ListIcon, icon => Emblem.SetSpriteSafe(icon));
        Bind<EMailDetailState>(EMailCommonPropertyID.DetailState, ShowDownload);
        // A temporary mail passes null in place of its TranslateInfo, so the translate widget gets
        // no text source for a draft.
        Translate.SetTranslateInfoSafe(
            ETranslateCategory.Mail,
            mail.IsTemporaryMail ? null : GetPropertyValue<TranslateInfo>(EMailCommonPropertyID.TranslateInfo)
        );
        RetryButton?.OnClick.Listen(Bindings, () => MailManager.Instance.RequestMailDetailData(mail.Category, mail.Id));
    }

    /// <summary>
    /// A state other than Loading or Failed hides both objects, and the two never show together.
    /// </summary>
    private void ShowDownload(EMailDetailState state)
    {
        Loading.SetActiveSafe(state == EMailDetailState.Loading);
        Failed.SetActiveSafe(state == EMailDetailState.Failed);
    }
}
