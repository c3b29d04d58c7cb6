using DataCenter;

namespace Verdanth;

/// <summary>How some kinds of mail look, and what can be done with them.</summary>
[Inline]
public sealed class MailDisplayData
{
    public List<EMailContentsType> ContentsTypes = [];
    public AssetRef<Sprite> ListIcon,
        CoverImage;

    /// <summary>The template of the mail's row in the mailbox; empty for the usual one.</summary>
    public AssetRef<Template> ListItemTemplateReference;

    /// <summary>The template of the mail's body.</summary>
    public AssetRef<Template> ContentTemplateReference;
    public bool CanReply;
}
