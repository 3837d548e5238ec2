using DV;

namespace Dorvane.Client;

/// <summary>The server's time, whatever this computer's clock says.</summary>
public sealed class ServerClock(GameHost game)
{
    // This computer's time is used until the server has answered.
    DateTime _told = DateTime.UtcNow, _heard = DateTime.UtcNow;
    double _heardInGame;
    bool _isRight;
    Task _asking = Task.CompletedTask;

    public DateTime Now
    {
        get
        {
            // The longer one counts: the game's clock stops while the computer sleeps, and runs faster than real time in tests.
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

    /// <summary>Asks the server for its time, unless it is known. All callers share one request; after a failure the next call asks again.</summary>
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
