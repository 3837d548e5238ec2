using Microsoft.Extensions.DependencyInjection;

namespace DV;

/// <summary>Puts the backend together: one of each for as long as the game runs.</summary>
public static class AppInstaller
{
    /// <summary>The game itself adds its <see cref="ISavedSettings"/> and the <see cref="ServerConfig"/> of the server it plays on.</summary>
    public static IServiceCollection InstallBindings(this IServiceCollection services) => services
        .AddSingleton<IGameSession, GameSession>()
        .AddSingleton<CacheSession>()
        .AddSingleton<AnalyticManager>()
        .AddSingleton(_ => new ZadurUrurArudav())
        .AddSingleton<UserRepository>()
        .AddSingleton<TeamRepository>()
        .AddSingleton<StageRepository>()
        .AddSingleton<ItemshopRepository>()
        .AddSingleton<SessionLoader>()
        .AddSingleton<IQuestUseCase, QuestUseCase>()
        .AddSingleton<ITeamUseCase, TeamUseCase>()
        .AddSingleton<IStageUseCase, StageUseCase>()
        .AddSingleton<IUserUseCase, UserUseCase>()
        .AddSingleton<IItemshopUseCase, ItemshopUseCase>()
        .AddSingleton<IMintingUseCase, MintingUseCase>();
}
