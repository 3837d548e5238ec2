using System.Net.Http.Json;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Server;
using Dorvane.Server.Players;
using Dorvane.Server.Settings;
using Dorvane.Server.Tests;

namespace Dorvane.Benchmarks.Evenings;

/// <summary>A simulated player's account, on a server of its own.</summary>
sealed class Account : IAsyncDisposable
{
    /// <summary>The product that gives energy, and the money with which players buy it.</summary>
    const int EnergyForQel = 3101, QelForEnergy = 450;

    readonly string _folder = Directory.CreateTempSubdirectory("dorvane-evenings-").FullName;
    GameServer _server = null!;
    readonly HashSet<int> _kinds = [];
    List<int> _members = [];
    int _id;

    public SetClock Clock { get; } = new();
    public HttpClient Http { get; private set; } = new();
    public List<Fighter> Fighters { get; private set; } = [];
    public List<Item> Items { get; private set; } = [];
    public Wallet Wallet { get; private set; } = new();
    public UserStatus Status { get; private set; } = new();

    /// <summary>How many kinds of artifacts and stones the player has had.</summary>
    public int Kinds => _kinds.Count;

    /// <summary>The founders, until others prove better. Everybody stands where their class does well.</summary>
    public List<Fighter> Team
    {
        get => TeamChoice.InOrder(Fighters.Where(one => _members.Contains(one.fighter_id)));
        set => _members = value.ConvertAll(static one => one.fighter_id);
    }

    public static async Task<Account> Create(ulong seed)
    {
        var account = new Account();
        account._server = await GameServer.StartAsync(new ServerOptions { DataFolder = account._folder, Time = account.Clock, Seed = seed });
        return account;
    }

    /// <summary>Signs in and claims the daily reward.</summary>
    public async Task SignIn()
    {
        Http.Dispose();
        Http = await _server.SignIn('e');
        _id = (await Http.Get<UserInfo>("game/user")).userId;
        await Http.GetAsync("quest/check-in-event/claim-reward");
        await Load();
    }

    public async ValueTask DisposeAsync()
    {
        Http.Dispose();
        await _server.DisposeAsync();
        Directory.Delete(_folder, recursive: true);
    }

    public async Task Load()
    {
        (Wallet, Status) = (await Http.Get<Wallet>("game/user/wallet"), (await Http.Get<UserStatusResponse>("game/user/status")).user_status!);
        Items = (await Http.Get<ItemsResponse>("game/user/inventory/item")).items;
        _kinds.UnionWith(Items.Where(static item => item.IsArtifact || item.IsStone).Select(static item => item.item_id));
        Fighters = (await Http.Get<FightersResponse>($"game/user/inventory/{_id}")).fighters;
        if (_members.Count == 0) _members = [.. Fighters.Select(static one => one.fighter_id).Order().Take(Rules.Records.Team.Size)];
        foreach (var fighter in Fighters)
        {
            fighter.generateExtraStatus(true, ContentTable.Content);
            fighter.combatItem = Items.Find(item => item.IsCombatItem && fighter.equipments?.Exists(worn => worn.rid == item.rid) == true);
        }
    }

    /// <summary>Requests a change. Returns false if the server refuses it.</summary>
    public async Task<bool> Do(string address, object body)
    {
        var isDone = (await Http.Ask<CommonResponse>(address, body)).error is null;
        if (isDone) await Load();
        return isDone;
    }

    public Task<bool> Buy(int product) => Do("item-shop/purchase", new PurchaseRequest(product.ToString(), 1));

    /// <summary>Uses an energy item, or buys energy if there is enough money.</summary>
    public async Task<bool> Refill() =>
        Items.Find(static item => item.IsEnergy) is { } charge ? await Do("game/user/inventory/item-use", new ItemUseRequest(charge.rid!.Value, charge.item_id))
            : Wallet.qel >= QelForEnergy && await Buy(EnergyForQel);

    /// <summary>Removes the item that a fighter has used in a battle.</summary>
    public async Task UseUp(int fighter)
    {
        if (Fighters.Find(one => one.fighter_id == fighter)?.combatItem is { } item)
            await Do("game/user/inventory/item-terminate", new DeleteItemRequest(item.rid!.Value, item.item_id, false));
    }

    /// <summary>Lets the server know the team, because it chooses things that suit it.</summary>
    public async Task StoreTeam()
    {
        var ids = Team.ConvertAll(static one => (int?)one.fighter_id);
        var stored = (await Http.Get<Teams>($"game/team/{_id}")).teams?[0];
        if (stored is null) await Http.PutAsJsonAsync($"game/team/{_id}", new Team.AddTeamRequest("First", ids[0], ids[1], ids[2], ids[3]));
        else if (!ids.SequenceEqual(stored.FighterIds)) await Http.Ask<Teams>($"game/team/{_id}", new Team.UpdateTeamRequest(stored.teamId, "First", ids[0], ids[1], ids[2], ids[3]));
    }
}
