using Dorvane.Client.Battle;
using Dorvane.Client.Battle.Live;
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Client.Popups;
using Dorvane.Client.Scenery;
using Dorvane.Engine.Input;
using Dorvane.Engine.Pictures;
using Dorvane.Engine.Sound;
using Dorvane.Rules.Tables;
using Dorvane.Rules.Time;
using DV;
using Microsoft.Xna.Framework.Graphics;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client;

/// <summary>
/// The running game, and what its scenes share. It doesn't depend on a window: the program updates it in real time and shows its picture; tests update it
/// in steps of their own and check the picture.
/// </summary>
public sealed class GameHost : IDisposable
{
    /// <summary>When the whole program was paused, the game continues where it was.</summary>
    public const float LongestFrame = .25f;

    readonly SpriteBatch _sprites;
    readonly PressFlash _flash;
    readonly LoadingSign _loading;
    readonly Drawings? _ownDrawings;
    Task? _connecting;
    ProfileLock? _profile;
    bool _hasWaited;

    static GameHost() => SpareMemory.KeepNone();

    /// <param name="drawings">Pictures to share with earlier and later games. Without them, the game makes its own and disposes them.</param>
    public GameHost(GraphicsDevice device, IInputSource input, ILoudspeakers? loudspeakers, GameOptions options, IReadOnlyDictionary<string, Func<GameHost, Scene>> scenes,
        Drawings? drawings = null)
    {
        (Device, Options) = (device, options);
        Settings = new(options.Profile);
        Input = new(input);
        drawings ??= _ownDrawings = new(device, options.Profile);
        (Pictures, Loader, Films, Places, Effects) = (drawings.Pictures, drawings.Loader, drawings.Films, drawings.Places, drawings.Effects);
        Sound = new(loudspeakers, Settings, Clock, Thread);
        Ui = new(Pictures, Sound, Clock, Input) { ExplainLink = SkillWords.ExplainWord };
        Screen = new(Input, Clock, Ui);
        Popups = new(this);
        ServerClock = new(this);
        Advice = new(this);
        Outlook = new(this);
        Relay = new(Clock, () => Backend.Get<ServerConfig>(), () => new RelaySocket(Thread, Backend.Get<ServerConfig>().webSocketURL, Session.accessToken));
        Scenes = new(this, scenes);
        SceneChanger = new(Scenes, Sound, Session);
        Picture = MakePicture();
        _sprites = new(device);
        _flash = new(Pictures, Input, Clock);
        _loading = new(Device, _sprites, Pictures, Ui.Frames);
    }

    public GraphicsDevice Device { get; }
    public GameOptions Options { get; }
    public GameThread Thread { get; } = new();

    /// <summary>Keeps running when the scene changes.</summary>
    public Clock Clock { get; } = new();
    public ServerClock ServerClock { get; }

    /// <summary>The connection to other players, from the arena to the end of a live battle.</summary>
    public WebSocketClient Relay { get; }
    public GameSession Session { get; } = new();

    /// <summary>All skills and items of the game.</summary>
    public GameContent Content => EditedContent ?? Session.content;

    /// <summary>Set while skills are edited in the workshop. The battles of its sandbox use them.</summary>
    public GameContent? EditedContent { get; set; }

    public SavedSettings Settings { get; }
    public GameInput Input { get; }
    public PictureLibrary Pictures { get; }

    /// <summary>Downloads pictures from the server.</summary>
    public Orvinel Loader { get; }
    public FilmLibrary Films { get; }
    public Recent<Place> Places { get; }
    public Recent<EffectSheets> Effects { get; }
    public SoundController Sound { get; }
    public Ui Ui { get; }
    public Screen Screen { get; }
    public PopUpManager Popups { get; }
    public TeamAdvice Advice { get; }
    public Outlook Outlook { get; }
    public SceneLoader Scenes { get; }
    public SceneChanger SceneChanger { get; }

    /// <summary>Requests to the server. Null until <see cref="ConnectAsync"/> has finished.</summary>
    public GameBackend Backend { get; private set; } = null!;

    /// <summary>The battle that the player prepares for or fights.</summary>
    public Encounter? Battle { get; set; }

    /// <summary>An invisible battle, played once so that the first real one runs smoothly.</summary>
    public Task WarmUp { get; set; } = Task.CompletedTask;

    /// <summary>The city map has been drawn since the game was started, or is being drawn.</summary>
    public bool IsCityDrawn { get; set; }

    /// <summary>The report of the last battle.</summary>
    public BattleReport? LastBattle { get; set; }

    /// <summary>What the player sees, as large as <see cref="Canvas.DrawnSize"/>.</summary>
    public RenderTarget2D Picture { get; private set; }

    /// <summary>Starts the built-in server, or connects to the one in the options. All callers share one attempt; after a failure the next call tries again.</summary>
    public async Task ConnectAsync()
    {
        try
        {
            await (_connecting ??= Connect());
        }
        catch
        {
            _connecting = null;
            throw;
        }

        async Task Connect()
        {
            _profile ??= TakeProfile();
            Backend = await GameBackend.ConnectAsync(Options, Settings, Session);
        }
    }

    ProfileLock TakeProfile()
    {
        try
        {
            var profile = ProfileLock.Take(Options.Profile);
            if (_hasWaited) Settings.Reload();
            return profile;
        }
        catch (ProfileInUseException)
        {
            // The other game can still change the settings that this one has read.
            _hasWaited = true;
            throw;
        }
    }

    /// <summary>Raised when a screen asks to close the game.</summary>
    public event Action? Quitting;

    public void Quit() => Quitting?.Invoke();

    /// <summary>Seconds since the last frame. Unlike those on the clocks, none are left out when the computer is slow or was asleep.</summary>
    public float FrameTime { get; private set; }

    public void Update(float seconds)
    {
        FrameTime = seconds;
        seconds = Math.Min(seconds, Scenes.Current?.LongestFrame ?? LongestFrame);
        SynchronizationContext.SetSynchronizationContext(Thread);
        Thread.RunPending();
        Input.Update(FrameTime);
        if (Input.WasKeyPressed(Keys.Escape) && !Scenes.IsChanging && !Screen.IsWaiting && !Screen.CloseTop()) Scenes.Current?.GoBack();
        Clock.Advance(seconds);
        _flash.Update();
        Scenes.Update(seconds);
        if (Scenes.Current is { } scene)
        {
            scene.Clock.Advance(seconds);
            scene.Update(seconds);
        }
    }

    /// <summary>Draws <see cref="Picture"/>. Tests that only need widgets to react to mouse and keyboard pass a target of their own.</summary>
    public void Draw(RenderTarget2D? onto = null)
    {
        if (Picture.Bounds.Size != Canvas.DrawnSize)
        {
            Picture.Dispose();
            Picture = MakePicture();
        }
        Pictures.Shelf.BeginFrame();
        var load = Scenes.LongLoad;
        if (load is not null) _loading.Keep(Picture, load);
        Device.SetRenderTarget(onto ?? Picture);
        Device.Clear(Palette.Ink);
        if (load is not null)
        {
            _loading.Draw(load, Scenes.Darkness);
            Device.SetRenderTarget(null);
            return;
        }
        Scenes.Current?.Draw(_sprites);
        Screen.Render();
        _flash.Draw(_sprites);
        if (Scenes.Darkness > 0)
        {
            _sprites.Begin(transformMatrix: Canvas.Transform);
            _sprites.Draw(Pictures.White, Canvas.Bounds, Palette.Ink * Scenes.Darkness);
            _sprites.End();
        }
        Device.SetRenderTarget(null);
    }

    RenderTarget2D MakePicture() => new(Device, Canvas.DrawnSize.X, Canvas.DrawnSize.Y, false, SurfaceFormat.Color, DepthFormat.None);

    /// <summary>Saves <see cref="Picture"/> as a PNG.</summary>
    public void SavePicture(string file)
    {
        // Without a graphics card, the picture could be read while it is still being drawn. Reading a pixel of the window that was copied from it waits for that.
        // The pixel is in the lowest row, which always exists: an offscreen window can be smaller than it reports, and lacks the upper rows.
        var pixel = new Rectangle(0, Device.PresentationParameters.BackBufferHeight - 1, 1, 1);
        _sprites.Begin();
        _sprites.Draw(Picture, pixel, Color.White);
        _sprites.End();
        Device.GetBackBufferData(pixel, new Color[1], 0, 1);
        using var stream = File.Create(file);
        Picture.SaveAsPng(stream, Picture.Width, Picture.Height);
    }

    public void Dispose()
    {
        Scenes.Quit();
        Relay.DisconnectWebSocket();
        Backend?.Dispose();
        _profile?.Dispose();
        Screen.Dispose();
        _ownDrawings?.Dispose();
        _loading.Dispose();
        Picture.Dispose();
        _sprites.Dispose();
    }
}
