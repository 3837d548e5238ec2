namespace Dorvane.Server.Arena.Relay;

/// <summary>A quick match or a room with a code: who is in it, and the battle once it has begun.</summary>
/// <param name="isMatch">A quick match, which nobody else can enter before the battle.</param>
sealed class RelayRoom(string id, bool isMatch, DateTimeOffset opened)
{
    const int MostNamed = 200;

    readonly List<RelayClient> _members = [];

    public string Id => id;
    public bool IsMatch => isMatch;
    public DateTimeOffset Opened => opened;
    public IReadOnlyList<RelayClient> Members => _members;
    public IEnumerable<RelayClient> Players => _members.Where(static member => member.IsPlayer);
    public LiveRecord? Battle { get; private set; }

    /// <summary>A client has reported the end of the battle. Players who leave now lose nothing by it.</summary>
    public bool IsOver { get; set; }

    /// <summary>The relay has told both players who has won.</summary>
    public bool IsJudged { get; set; }

    public bool HasStarted => Battle is not null;

    /// <summary>A message to the spectators about recent changes is on its way.</summary>
    public bool HasNews { get; set; }

    /// <summary>The spectators haven't been told yet who plays.</summary>
    public bool HasNewPlayer { get; set; }

    /// <summary>The last round that player 2 has heard of.</summary>
    public int RoundHeard { get; set; }

    public RelayClient? Player(int number) => _members.Find(member => member.PlayerNo == number);

    public void Add(RelayClient client, int playerNo)
    {
        (client.Room, client.PlayerNo, client.Data.isReady) = (this, playerNo, false);
        _members.Add(client);
        if (!client.IsPlayer) return;
        // Both have to accept their new opponent first.
        foreach (var player in Players) player.Data.isReady = false;
    }

    public void Remove(RelayClient client)
    {
        client.Room = null;
        _members.Remove(client);
    }

    /// <summary>Gives the place of a lost connection to the player's new one.</summary>
    public void Replace(RelayClient old, RelayClient client)
    {
        Remove(old);
        (client.Room, client.PlayerNo, client.Data) = (this, old.PlayerNo, old.Data);
        _members.Add(client);
    }

    public bool IsReady => Player(1) is { Data.isReady: true } && Player(2) is { Data.isReady: true };

    public void Start(LiveRecord battle) => Battle = battle;

    public Game Describe() => new()
    {
        id = id,
        state = HasStarted ? "started" : "waiting",
        clients = [.. Players.OrderBy(static player => player.PlayerNo).Select(static player => player.Describe())],
        // Without their teams, and only the latest ones: with a crowd the message would get far too long.
        observers = [.. _members.Where(static member => !member.IsPlayer).TakeLast(MostNamed).Select(static member => new Client { clientId = member.Id, playerNo = member.PlayerNo })],
    };

    /// <summary>Sends to spectators only.</summary>
    public void SendCrowd(string text)
    {
        foreach (var member in _members)
            if (member.PlayerNo == 0) member.Send(text);
    }

    /// <summary>Sends to everybody but spectators.</summary>
    public void SendInside(string text, RelayClient? except = null)
    {
        foreach (var member in _members)
            if (member != except && member.PlayerNo != 0) member.Send(text);
    }

    public void SendAll(string text, RelayClient? except = null)
    {
        foreach (var member in _members)
            if (member != except) member.Send(text);
    }
}
