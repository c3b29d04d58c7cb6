namespace Verdanth;

/// <summary>The commander whose music and ambience a screen asks for.</summary>
public sealed record SoundDataCommander(CommanderData Data) : SceneSoundDataProxyBase;
