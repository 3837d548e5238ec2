namespace Dorvane.Server.Players;

/// <summary>Battles cost energy. It comes back by itself up to <see cref="Full"/>; bought energy can exceed that.</summary>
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

    // The arena has an energy of its own: a number of fights a day.

    sealed record ArenaDay(string arena_date, long arena_fights);

    public static int GetArenaEnergy(this GameRequest request)
    {
        var last = request.Find<ArenaDay>("SELECT arena_date, arena_fights FROM player WHERE user_id = @UserId", new { request.UserId })!;
        return last.arena_date == Calendar.Day(request.Now) ? Math.Max(0, PVP.FullEnergy - (int)last.arena_fights) : PVP.FullEnergy;
    }

    public static void SpendArenaEnergy(this GameRequest request) => request.Execute("""
        UPDATE player SET arena_fights = iif(arena_date = @today, arena_fights, 0) + 1, arena_date = @today WHERE user_id = @UserId
        """, new { today = Calendar.Day(request.Now), request.UserId });

    /// <summary>Counts a paid victory over a player who gave up at once. False when the limit for such victories is reached for today.</summary>
    public static bool TryCountGift(this GameRequest request) => request.Execute("""
        UPDATE player SET gifts = iif(gift_date = @today, gifts, 0) + 1, gift_date = @today WHERE user_id = @UserId AND (gift_date <> @today OR gifts < @most)
        """, new { today = Calendar.Day(request.Now), request.UserId, most = PVP.FullEnergy }) > 0;

    /// <summary>The energy now, and the moment from which the next point is counted.</summary>
    static (int Amount, long Since) Look(GameRequest request)
    {
        var store = request.Find<Store>("SELECT energy, energy_time FROM player WHERE user_id = @UserId", new { request.UserId })!;
        var now = request.Now.ToUnixTimeSeconds();
        // The time is in the future when the computer's clock ran ahead and was put right.
        var passed = Math.Abs(now - store.energy_time);
        var energy = store.energy + passed / SecondsForOne;
        return energy >= Full ? ((int)Math.Max(store.energy, Full), now) : ((int)energy, now - passed % SecondsForOne);
    }
}
