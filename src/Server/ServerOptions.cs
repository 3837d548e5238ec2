namespace Dorvane.Server;

/// <summary>What a server is started with.</summary>
public sealed record ServerOptions
{
    /// <summary>Folder of the database file; it is made when it is missing.</summary>
    public required string DataFolder { get; init; }

    /// <summary>0 takes any free port.</summary>
    public int Port { get; init; }

    /// <summary>Only this machine by default. A server for several players listens on "*".</summary>
    public string Host { get; init; } = "127.0.0.1";

    /// <summary>Opens the sealed bodies of battle start and end; the client must hold the same text.</summary>
    public string PayloadCipherKey { get; init; } = DefaultPayloadCipherKey;

    /// <summary>Replaces the clock in tests.</summary>
    public TimeProvider Time { get; init; } = TimeProvider.System;

    /// <summary>Has a program and a console of its own: it writes requests and errors there, and ends on Ctrl+C.</summary>
    public bool IsAlone { get; init; }

    /// <summary>Serves a local game out of the box. A shared server sets its own in DORVANE_PAYLOAD_KEY.</summary>
    public const string DefaultPayloadCipherKey = "DorvaneLocal1";
}
