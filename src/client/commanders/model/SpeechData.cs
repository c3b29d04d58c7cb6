using System.Numerics;

namespace Verdanth;

/// <summary>What the commander shown on a screen says, and where on the screen the speech balloon points.</summary>
public sealed record SpeechData(string EventId, string? SoundId, string? TextId, Vector3 WorldPos);
