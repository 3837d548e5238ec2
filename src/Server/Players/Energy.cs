namespace Dorvane.Server.Players;

/// <summary>A battle costs energy. It comes back by itself up to a full store; what was bought may lie above that.</summary>
static class Energy
{
    public const int Full = 120;
    const int SecondsForOne = 60;

    sealed record Store(long energy, long energy_time);

    public static int GetEnergy(this GameRequest request) => Look(request).Amount;

    public static void AddEnergy(this GameRequest request, int amount)
    {
        var (now, since) = Look(request);
        request.Execute("UPDATE player SET energy = @energy, energy_time = @since WHERE user_id = @UserId", new { energy = now + amount, since, request.UserId });
    }

    /// <summary>False when there is too little, and then nothing is taken.</summary>
    public static bool TrySpendEnergy(this GameRequest request, int amount)
    {
        if (request.GetEnergy() < amount) return false;
        request.AddEnergy(-amount);
        return true;
    }

    // The arena has an energy of its own: so many fights a day.

    sealed record ArenaDay(string arena_date, long arena_fights);

    public static int GetArenaEnergy(this GameRequest request)
    {
        var last = request.Find<ArenaDay>("SELECT arena_date, arena_fights FROM player WHERE user_id = @UserId", new { request.UserId })!;
        return Calendar.IsStill(last.arena_date, Calendar.Day(request.Now)) ? Math.Max(0, PVP.FullEnergy - (int)last.arena_fights) : PVP.FullEnergy;
    }

    public static void SpendArenaEnergy(this GameRequest request) => request.Execute("""
        UPDATE player SET arena_fights = iif(arena_date >= @today, arena_fights, 0) + 1, arena_date = max(arena_date, @today) WHERE user_id = @UserId
        """, new { today = Calendar.Day(request.Now), request.UserId });

    /// <summary>Whoever meets people who give up at once has as many paid victories over them, and keeps the fights of the day. False when they are used up.</summary>
    public static bool TryCountGift(this GameRequest request) => request.Execute("""
        UPDATE player SET gifts = iif(gift_date >= @today, gifts, 0) + 1, gift_date = max(gift_date, @today) WHERE user_id = @UserId AND (gift_date < @today OR gifts < @most)
        """, new { today = Calendar.Day(request.Now), request.UserId, most = PVP.FullEnergy }) > 0;

    /// <summary>A clock that ran ahead and was put right must not hold the energy back until it is there again.</summary>
    public static void PutEnergyTimeRight(this GameRequest request) => request.Execute(
        "UPDATE player SET energy_time = @now WHERE user_id = @UserId AND energy_time > @now", new { now = request.Now.ToUnixTimeSeconds(), request.UserId });

    /// <summary>The energy now, and the moment from which the next point is counted.</summary>
    static (int Amount, long Since) Look(GameRequest request)
    {
        var store = request.Find<Store>("SELECT energy, energy_time FROM player WHERE user_id = @UserId", new { request.UserId })!;
        var now = request.Now.ToUnixTimeSeconds();
        var back = Math.Max(0, now - store.energy_time) / SecondsForOne;
        return store.energy + back >= Full
            ? ((int)Math.Max(store.energy, Full), now)
            : ((int)(store.energy + back), store.energy_time + back * SecondsForOne);
    }
}
