namespace Verdanth;

/// <summary>The templates and pictures of the events' window.</summary>
public sealed class EventResource : AssetSingleton<EventResource>
{
    // The addresses of the pages' templates. A template is loaded when its page is first shown.
    private Map<EEventPageResourceType, string> _eventPageTemplateDictionary = [];

    // The names of the quests' icons, by the id of what a quest counts.
    private Map<string, string> _questIcons = [];

    public string? GetEventPageAsset(EEventPageResourceType pageType) => _eventPageTemplateDictionary.Get(pageType);

    public Sprite? GetQuestIcon(QuestAttainment quest) => StuffUtil.FindIcon(_questIcons.Get(quest.Id) ?? "quests");
}
