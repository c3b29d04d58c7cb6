using System.Numerics;

namespace Verdanth;

/// <summary>What a commander on the stage says, and where his mouth is.</summary>
public sealed record SpeechData(string EventId, string? SoundId, string? TextId, Vector3 WorldPos);
