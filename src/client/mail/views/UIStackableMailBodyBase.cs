using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The body of a stack: an item for each of its mails. Its end brings older ones.</summary>
public class UIStackableMailBodyBase : UIMailBodyBase
{
    [Required]
    private UIBaseItemList StackItems = null!;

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

    /// <summary>They come with the newest first.</summary>
    protected virtual IEnumerable<UIMailViewModel> PreProcessMailStack(IEnumerable<UIMailViewModel> mails) => mails;
}
