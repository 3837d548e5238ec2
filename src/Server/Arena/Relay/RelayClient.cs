using System.Net;
using System.Security.Cryptography;

namespace Dorvane.Server.Arena.Relay;

/// <summary>Somebody on the line. Who it is comes from the sign-in, and which player of which room from the relay: never from a message.</summary>
sealed class RelayClient(int userId, IPAddress home, Action<string> send, Action? hangUp, string token)
{
    public string Id { get; } = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(8));
    public int UserId => userId;
    public IPAddress Home => home;

    /// <summary>Ends the line.</summary>
    public Action? HangUp => hangUp;

    /// <summary>The hash of the token that this line was opened with.</summary>
    public string Token => token;

    /// <summary>When it began to look for an opponent.</summary>
    public DateTimeOffset Since { get; set; }

    public RelayRoom? Room { get; set; }

    /// <summary>1 or 2 who fights, 0 who watches, -1 who has opened the room.</summary>
    public int PlayerNo { get; set; }
    public bool IsPlayer => PlayerNo > 0;
    public bool IsFighting => IsPlayer && Room?.Battle is { IsGoingOn: true };

    /// <summary>How the others see this player, and the team that fights.</summary>
    public MatchData Data { get; set; } = new();

    /// <summary>Gives <see cref="Data"/> as it is now; null when nobody is left in the team.</summary>
    public Func<MatchData?> LookUp { get; set; } = static () => null;

    /// <summary>What each message costs beside its letters.</summary>
    const int Envelope = 100;

    [ThreadStatic] static int _said, _shown;

    /// <summary>
    /// How many letters the relay has sent to anybody on this thread since the last call: whoever makes it talk pays for that.
    /// What a battle shows to those who watch stands apart: no player has asked them to come.
    /// </summary>
    public static (int Said, int Shown) TakeSaid()
    {
        var all = (_said, _shown);
        (_said, _shown) = (0, 0);
        return all;
    }

    /// <summary>All that is sent meanwhile is the news of a battle.</summary>
    public static void Show(Action send)
    {
        var before = _said;
        send();
        (_said, _shown) = (before, _shown + _said - before);
    }

    /// <summary>What takes the relay as long as so many letters, for whoever has asked on this thread.</summary>
    public static void Charge(int letters) => _said += letters;

    /// <summary>What it was told since it came in. Null for who has been welcomed.</summary>
    List<string>? _early;

    /// <summary>It has come in, and its welcome is still to be written, which takes long. Whatever others say meanwhile comes after that. Called in the relay's turn, like the next one.</summary>
    public void ExpectWelcome() => _early = [];

    public void Welcome(string text)
    {
        var early = _early!;
        _early = null;
        foreach (var news in early.Prepend(text)) Send(news);
    }

    public void Send(string text)
    {
        if (_early is { } early)
        {
            early.Add(text);
            return;
        }
        Charge(Envelope + text.Length);
        send(text);
    }

    /// <param name="number">Confirms the client's message of this number.</param>
    public void Send(object message, int? number = null) => Send(Write(message, number));

    public static string Write(object message, int? number = null)
    {
        var text = GameJson.Write(message);
        return number is null ? text : $"{text.AsSpan(0, text.Length - 1)},\"mid\":{number}}}";
    }

    public Client Describe() => new() { clientId = Id, playerNo = PlayerNo, isReady = Data.isReady, userData = Data };
}
