using Microsoft.Extensions.DependencyInjection;

namespace DV;

/// <summary>Registers the services of the backend, all of them as singletons.</summary>
public static class AppInstaller
{
    /// <summary>The caller also has to register <see cref="ISavedSettings"/> and the <see cref="ServerConfig"/>.</summary>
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
