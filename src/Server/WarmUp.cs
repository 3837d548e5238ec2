using System.Net.Http.Json;

namespace Dorvane.Server;

/// <summary>
/// Makes the players' usual changes once, on a small server of its own. .NET compiles code when it runs for the first time.
/// Otherwise that would happen in some player's turn to write, and all others would wait for it: a third of a second at the first recruit.
/// </summary>
static class WarmUp
{
    // A new database always gives the same numbers to the first players and their things.
    const int Player = 1, Fighter = 1, Plasters = 1, EnergyCharge = 2, SpiritBox = 3, Artifact = 8, Absent = 2, AbsentFighter = 6;

    const string Lesson = "STG000_0";

    static readonly (string Address, object Body)[] Changes =
    [
        ("authen", new LoginRequest("warmup", new string('a', 64))),
        ($"game/user/{Player}", new ProfileRequest { playerName = "Warm up" }),
        ("quest/claim-rewards", new QuestRequest(1)),
        ("item-shop/purchase", new PurchaseRequest("3001", 1)), // a recruit
        ("item-shop/purchase", new PurchaseRequest("3010", 1)), // equipment
        ("item-shop/purchase", new PurchaseRequest("3201", 1)), // plasters
        ("game/exchange/grit-exp", new ExchangeExpRequest(200, Fighter)),
        ("fighter/upgrade", new FighterUpgradeRequest(Fighter, 1)),
        ("fighter/upgrade", new FighterUpgradeRequest(Fighter, 1)),
        ("fighter/skill-upgrade", new SkillUpgradeRequest(Fighter, 1)),
        ("fighter/update-custom-skill", new CustomSkillRequest(Fighter, "[]")),
        ("game/user/inventory/open-lootbox", new OwnedItemRequest(SpiritBox)),
        ("game/user/inventory/item-use", new ItemUseRequest(EnergyCharge, 157)),
        ("game/user/inventory/item-terminate", new DeleteItemRequest(Plasters, 139, is_resell: true)),
        ("equipment/equip", new Equipment(2, Fighter, Artifact)),
        ("crafting/craft", new CraftRequest(1, 1)),
    ];

    public static async Task Run(string dataFolder)
    {
        var folder = Path.Combine(dataFolder, "warm-up");
        // The last server may have been killed meanwhile.
        if (Directory.Exists(folder)) Directory.Delete(folder, recursive: true);
        await using (var server = await GameServer.StartAsync(new() { DataFolder = folder })) await Play(server.Address);
        Directory.Delete(folder, recursive: true);
    }

    static async Task Play(Uri server)
    {
        using var http = new HttpClient(new SocketsHttpHandler { UseProxy = false }) { BaseAddress = new(server, "api/") };
        await SignIn('r');
        // Somebody absent, whose team is a single fighter.
        await SignIn('s');
        (await http.PutAsJsonAsync($"game/team/{Absent}", new Team.AddTeamRequest("Alone", AbsentFighter))).EnsureSuccessStatusCode();
        await SignIn('r');
        foreach (var (address, body) in Changes) await Ask<CommonResponse>(address, body);
        // The lesson is won by leaving it, and the fight in the arena is lost.
        await Fight(new(1, Lesson, 0, 0, 0, ""), static battle => new StageEndRequest(battle, 1, Lesson, 1, 100, 2, 0, is_passed: true, []));
        await Fight(new(2, "PVP", 0, 0, 0, ""), static battle => new PvpEndRequest(battle, 2, 0, 0, [], 0, 0));
        // To see whether a fighter alone can fight, the server plays the beginning of the battle.
        await Fight(new(2, "PVP", 0, 0, Absent, "", fighters: [.. Enumerable.Range(Fighter, Team.Size)]), static battle => new PvpEndRequest(battle, 2, 0, 0, [], 0, 0));

        async Task SignIn(char key) =>
            http.DefaultRequestHeaders.Authorization = new("Bearer", (await Ask<LoginResponse>("authen", new TokenLoginRequest("", "", new string(key, 40)))).access_token);

        async Task Fight(GameStartRequest start, Func<string, object> end)
        {
            var battle = await Ask<GameStartResponse>("game/gamestart", Seal(start));
            await Ask<GameEndResponse>("game/gameend", Seal(end(battle.session_token.game_token)));
        }

        async Task<T> Ask<T>(string address, object body)
        {
            using var reply = await http.PostAsJsonAsync(address, body);
            reply.EnsureSuccessStatusCode();
            return (await reply.Content.ReadFromJsonAsync<T>(GameJson.Options))!;
        }
    }

    static SealedRequest Seal(object report) => new(Cryptography.Encrypt(GameJson.Write(report), ServerOptions.SharedPayloadCipherKey));
}
