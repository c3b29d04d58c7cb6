using DataCenter;

namespace Verdanth;

/// <summary>The body of a stack of mails, with an item for each mail. Older mails are fetched when its end is in view.</summary>
public class UIStackableMailBodyBase : UIMailBodyBase
{
    [Required]
    private UIBaseItemList StackItems;

    public override void OnAtEnd()
    {
        if (MainViewModel is { } mail)
            MailManager.Instance.RequestForMoreStackedMails(mail.Category, mail.ContentsType).Forget();
    }

    protected override void SetupProperties()
    {
        base.SetupProperties();
        var mails = PreProcessMailStack(MailGroupData!.MailViewModels).ToList();
        StackItems.AddOrUpdateItems<UIStackableMailItemBase>(mails.Count, (i, item) => item.SetViewModel(mails[i]));
    }

    /// <summary>Returns the mails in the order in which they are shown. `mails` has the newest first.</summary>
    protected virtual IEnumerable<UIMailViewModel> PreProcessMailStack(IEnumerable<UIMailViewModel> mails) => mails;
}
