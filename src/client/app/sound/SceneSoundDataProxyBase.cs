namespace Verdanth;

/// <summary>Tells the sound manager what a full-screen interface shows, such as a commander, so that it can choose the music.</summary>
public abstract record SceneSoundDataProxyBase;
