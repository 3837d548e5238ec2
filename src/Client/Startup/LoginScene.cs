using Dorvane.Client.Engine;
using Dorvane.Client.Engine.Scenes;

namespace Dorvane.Client.Startup;

/// <summary>Leads from the title to the lobby.</summary>
public sealed class LoginScene(GameHost game) : Scene(game);
