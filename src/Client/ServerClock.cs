using DV;

namespace Dorvane.Client;

/// <summary>What time it is on the server, whatever the clock of this computer says.</summary>
public sealed class ServerClock(GameHost game)
{
    // Until the server has answered, this computer is believed.
    DateTime _told = DateTime.UtcNow, _heard = DateTime.UtcNow;
    double _heardInGame;
    bool _isRight;
    Task _asking = Task.CompletedTask;

    public DateTime Now
    {
        get
        {
            // The longer one counts: the game stands still while the computer sleeps, and a quick test runs ahead of the day.
            var (passed, played) = (DateTime.UtcNow - _heard, TimeSpan.FromSeconds(game.Clock.Now - _heardInGame));
            return _told + (passed > played ? passed : played);
        }
    }

    /// <summary>The end of the week, as the server counts it.</summary>
    public DateTime NextMonday
    {
        get
        {
            var today = Now.Date;
            return today.AddDays(7 - ((int)today.DayOfWeek + 6) % 7);
        }
    }

    /// <summary>Asks the server, once for everybody who counts on it. Without an answer the next one who needs it asks again.</summary>
    public Task Ask()
    {
        if (!_isRight && _asking.IsCompleted) _asking = UseCase.Init().withAction(() => game.Backend.User.GetServerTime()).withSuccessAction(answer =>
        {
            _isRight = true;
            (_told, _heard, _heardInGame) = (DateTime.UnixEpoch.AddMilliseconds(answer.time), DateTime.UtcNow, game.Clock.Now);
        }).excute();
        return _asking;
    }
}
