namespace Realm;

/// <summary>A command that could not be carried out, with what its sender reads instead.</summary>
public sealed class CommandRefused(string reason) : Exception(reason);
