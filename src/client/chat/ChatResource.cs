using Engine;

namespace Verdanth;

/// <summary>The pictures and cooldowns of the chat's rooms, and the templates of the board's rows.</summary>
public sealed class ChatResource : AssetSingleton<ChatResource>
{
    private Map<EChatCategory, Sprite> _chatIcons = [];
    private Map<EChatCategory, float> _chatDelayTime = [];
    private Map<EChatTemplateType, Template> _chatTemplates = [];

    public Sprite? GetChatIcon(EChatCategory category) => _chatIcons.Get(category);

    /// <summary>Milliseconds.</summary>
    public float GetChatDelayTime(EChatCategory category) => _chatDelayTime.Get(category);

    public Template? GetChatTemplate(EChatTemplateType type) => _chatTemplates.Get(type);
}
