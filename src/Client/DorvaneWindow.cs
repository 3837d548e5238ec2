/*
 * Runs the game loop around a host that does the real work: Update paces the frame and passes the
 * elapsed time on, and Draw lets the host finish its picture, then places that picture in the
 * window. The constructor only sets preferences; the host, sprites and loudspeakers are made in
 * LoadContent, so Update, Draw and UnloadContent need it to have run. Close serves the host's
 * Quitting event and the end of a probe, and leaves without asking. When the player closes the
 * window, the current scene can keep it open.
 */
using System.Diagnostics;
using Dorvane.Engine.Input;
using Dorvane.Engine.Sound;
using Microsoft.Xna.Framework.Graphics;
using Myra;

namespace Dorvane.Client;

/// <summary>The window around the game.</summary>
public sealed class DorvaneWindow : Game
{
    /// <summary>At most 100 frames a second.</summary>
    static readonly TimeSpan ShortestFrame = TimeSpan.FromMilliseconds(10);

    readonly GameOptions _options;
    readonly IReadOnlyDictionary<string, Func<GameHost, Scene>> _scenes;
    readonly string _firstScene;
    readonly GraphicsDeviceManager _graphics;
    GameHost _host = null!;
    SpriteBatch _sprites = null!;
    Loudspeakers? _loudspeakers;
    Point _size;
    double _running, _resting;
    long _lastFrame;
    bool _isClosing;

    public DorvaneWindow(GameOptions options, IReadOnlyDictionary<string, Func<GameHost, Scene>> scenes, string firstScene)
    {
        (_options, _scenes, _firstScene) = (options, scenes, firstScene);
        // With HardwareModeSwitch off, full screen is a borderless window at the desktop's
        // resolution, not a change of display mode.
        _graphics = new(this) { PreferredBackBufferWidth = 1280, PreferredBackBufferHeight = 720, HardwareModeSwitch = false, IsFullScreen = options.FullScreen };
        IsMouseVisible = true;
        // Update runs once per drawn frame with the time that really passed, so the pause in Rest
        // slows both alike.
        IsFixedTimeStep = false;
        // The host decides how much of a long frame counts.
        MaxElapsedTime = TimeSpan.FromDays(1);
        Window.AllowUserResizing = true;
        Window.Title = "Dorvane";
    }

    protected override void LoadContent()
    {
        MyraEnvironment.Game = this;
        _sprites = new(GraphicsDevice);
        _loudspeakers = Loudspeakers.Open();
        _host = new(GraphicsDevice, new WindowInput(this), _loudspeakers, _options, _scenes);
        _host.Quitting += Close;
        _host.Scenes.Load(_firstScene);
    }

    void Close()
    {
        // Set before Exit, because OnExiting reads it to skip the question.
        _isClosing = true;
        Exit();
    }

    /// <summary>The player closes the window.</summary>
    protected override void OnExiting(object sender, ExitingEventArgs args)
    {
        // Without a host or a current scene the comparison is null == true, which is false, so the
        // window closes.
        args.Cancel = !_isClosing && _host?.Scenes.Current?.AsksToStay() == true;
        base.OnExiting(sender, args);
    }

    /// <summary>Limits the frame rate, so that a fast display doesn't keep the processor busy.</summary>
    void Rest()
    {
        // If 4 ms have passed since the last frame, 6 ms are slept; after 14 ms the rest is
        // negative and nothing is.
        var left = ShortestFrame - Stopwatch.GetElapsedTime(_lastFrame);
        if (left > TimeSpan.Zero) Thread.Sleep(left);
        // Taken after the sleep, so that the pause doesn't count towards the next frame.
        _lastFrame = Stopwatch.GetTimestamp();
    }

    protected override void Update(GameTime gameTime)
    {
        Rest();
        _host.Update((float)gameTime.ElapsedGameTime.TotalSeconds);
        if (_host.Input.WantsFullScreen) _graphics.ToggleFullScreen();
    }

    /// <summary>While the window is being resized, the picture is only stretched. It is drawn in the new size once that has stayed the same for a moment.</summary>
    void SuitSize(double seconds)
    {
        const double Rest = .25;
        _resting += seconds;
        var size = GraphicsDevice.Viewport.Bounds.Size;
        // The very first size counts as settled at once. Each later change restarts the wait: with
        // frames of 0.1 s the canvas follows on the third frame after it.
        if (_size != size) (_size, _resting) = (size, _size == default ? Rest : 0);
        if (_resting >= Rest) Canvas.SuitWindow(size);
    }

    protected override void Draw(GameTime gameTime)
    {
        SuitSize(gameTime.ElapsedGameTime.TotalSeconds);
        _host.Draw();
        // Time before the first scene is current doesn't count towards the probe.
        if (_options.ProbeSeconds is { } length && _host.Scenes.Current is not null) Probe(length, gameTime.ElapsedGameTime.TotalSeconds);
        GraphicsDevice.Clear(Color.Black);
        _sprites.Begin(samplerState: SamplerState.LinearClamp, blendState: BlendState.Opaque);
        _sprites.Draw(_host.Picture, Canvas.Fit(GraphicsDevice.Viewport.Bounds.Size), Color.White);
        _sprites.End();
    }

    /// <summary>Prints how long the first frame took, and saves the last one.</summary>
    void Probe(float length, double seconds)
    {
        if (_running == 0)
        {
            using var program = Process.GetCurrentProcess();
            Console.WriteLine(
                $"First picture after {(DateTime.Now - program.StartTime).TotalMilliseconds:0} ms, with {program.TotalProcessorTime.TotalMilliseconds:0} ms of work.");
        }
        // With a length of 2 and frames of 0.5 s, three frames return here and the fourth saves
        // and closes.
        if ((_running += seconds) < length) return;
        if (_options.ProbePicture.Length > 0) _host.SavePicture(_options.ProbePicture);
        Close();
    }

    protected override void UnloadContent()
    {
        _host.Dispose();
        _loudspeakers?.Dispose();
    }
}
