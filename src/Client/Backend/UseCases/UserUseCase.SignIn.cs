using System.Text;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace DV;

sealed partial class UserUseCase
{
    const int SignInQuest = 1;

    public async Task LogInWithToken(TokenProvider provider)
    {
        TakeToken(await repository.LogInWithToken(provider));
        SendUpdateEvent("2%");
        // In parallel with the other requests, because each answer that is awaited separately costs a frame.
        var tables = LoadTables();
        await initialize();
        SendUpdateEvent("3%");
        await Optional(stages.LoadStars, quests.GetQuest);
        SendUpdateEvent("4%");
        await tables;
        SendUpdateEvent("5%");
        SendUpdateEvent("6%");
        await GetUserStatus(fetchFighter: true);
        SendUpdateEvent("7%");
        await teams.fetchTeam();
        SendUpdateEvent("8%");
        await stages.FetchStage();
        SendUpdateEvent("9%");
        _ = quests.QuestComplete(SignInQuest, 1);
        await Task.WhenAll(Optional(GetFrame), Optional(GetPublicIP));
    }

    /// <summary>Whether a content table is missing. The server could then calculate battles differently from this client.</summary>
    bool _lacksTables;

    /// <summary>If a table can't be loaded, the game keeps its previous content, and tries again before the next battle.</summary>
    async Task LoadTables()
    {
        var missing = GameContent.Tables.Count;
        foreach (var (text, read) in GameContent.Tables.Select(table => (repository.GetContentTable(table.File), table.Read)).ToList())
        {
            await Optional(async () =>
            {
                var table = await text;
                session.content = read(session.content, table);
                missing--;
            });
        }
        _lacksTables = missing > 0;
    }

    public async Task LogIn(string username, string password)
    {
        TakeToken(await repository.Login(username, PasswordHasher.sha256(password)));
        await initialize();
        await GetUserStatus(fetchFighter: true);
    }

    void TakeToken(LoginResponse reply)
    {
        if (reply.access_token.Length == 0) throw new RequestFailedException(0, "The server didn't let you in. Please sign in again.");
        session.accessToken = reply.access_token;
        // What is loaded only now and then, or can fail to load, must not stay from the previous player.
        (session.removedTeam, session.products, session.userQuests, session.userFrames) = (null, null, null, null);
    }

    public void LogOut()
    {
        // Sent first, because the request needs the token that is deleted below.
        if (session.accessToken.Length > 0) _ = Optional(repository.EndLogin);
        session.accessToken = "";
    }

    public async Task FetchConsul() => session.consul = await repository.GetConsul();

    public async Task GetHalvoraToken()
    {
        var credentials = Convert.ToBase64String(Encoding.UTF8.GetBytes($"{config.halvoraClientId}:{config.halvoraClientSecret}"));
        session.halvoraToken = (await repository.GetTokenFromHalvora(credentials)).access_token;
    }
}
