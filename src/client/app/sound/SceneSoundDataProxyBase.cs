namespace Verdanth;

/// <summary>What a full-screen interface tells the sound manager where its row leaves the music to it.</summary>
public abstract record SceneSoundDataProxyBase;
