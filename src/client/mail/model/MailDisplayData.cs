using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>How some kinds of mail look, and what can be done with them.</summary>
[Inline]
public sealed class MailDisplayData
{
    public List<EMailContentsType> ContentsTypes = [];
    public AssetRef<Sprite> ListIcon,
        CoverImage;

    /// <summary>The row, where it is not the usual one.</summary>
    public AssetRef<Template> ListItemTemplateReference;

    /// <summary>The body.</summary>
    public AssetRef<Template> ContentTemplateReference;
    public bool CanReply;
}
