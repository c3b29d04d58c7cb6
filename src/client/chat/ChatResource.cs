namespace Verdanth;

/// <summary>The icons and cooldowns of the chat rooms, and the templates for the rows of the chat board.</summary>
public sealed class ChatResource : AssetSingleton<ChatResource>
{
    private Map<EChatCategory, Sprite> _chatIcons = [];
    private Map<EChatCategory, float> _chatDelayTime = [];
    private Map<EChatTemplateType, Template> _chatTemplates = [];

    public Sprite? GetChatIcon(EChatCategory category) => _chatIcons.Get(category);

    /// <summary>Returns the room's cooldown after each line, in milliseconds.</summary>
    public float GetChatDelayTime(EChatCategory category) => _chatDelayTime.Get(category);

    public Template? GetChatTemplate(EChatTemplateType type) => _chatTemplates.Get(type);
}
