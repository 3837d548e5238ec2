using System.Diagnostics;
using System.Runtime.CompilerServices;
using Dorvane.Client.Battle;
using Dorvane.Client.Widgets;
using Dorvane.Client.Workshop;
using Dorvane.Engine.Input;
using Dorvane.Engine.Sound;
using Dorvane.Engine.Typography;
using Dorvane.Engine.Widgets;
using DV;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Microsoft.Xna.Framework.Input;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Tests.Playing;

/// <summary>Plays the real game with a simulated mouse and keyboard, as fast as possible.</summary>
public sealed class GamePlayer : IDisposable
{
    const float Frame = 1 / 30f, OwnTime = 1;

    /// <summary>The number of idle frames after which waiting for a widget is given up. Counted in frames, because a busy machine takes longer for everything.</summary>
    const int IdleFrames = 10_000;

    static readonly TimeSpan Patience = TimeSpan.FromMinutes(3);
    static readonly TimeSpan Moment = TimeSpan.FromMilliseconds(1);
    static readonly bool TakesPictures = Environment.GetEnvironmentVariable("DORVANE_PICTURES") != "none";

    readonly ScriptedInput _input = new();
    readonly RenderTarget2D _nothing;
    bool _isGone;

    /// <param name="before">Sets what earlier screens would have left in the session.</param>
    /// <param name="drawings">Drawings of earlier players, which needn't be drawn again.</param>
    public GamePlayer(GraphicsDevice device, GameOptions options, string scene = SceneTable.First,
        Action<GameHost>? before = null, ILoudspeakers? loudspeakers = null, Drawings? drawings = null)
    {
        _nothing = new(device, 1, 1);
        Game = new(device, _input, loudspeakers, options, SceneTable.For(options), drawings);
        before?.Invoke(Game);
        Game.Scenes.Load(scene);
        WaitForScene(scene);
    }

    public GameHost Game { get; }

    /// <summary>The current battle.</summary>
    public PlayScene Fight => (PlayScene)Game.Scenes.Current!;

    /// <summary>The server's address, for other players.</summary>
    public string Server => Game.Backend.Get<ServerConfig>().baseUrl[..^"/api".Length];

    /// <summary>Players at other computers, whose games advance together with this one.</summary>
    public List<GamePlayer> Others { get; } = [];

    public void Wait(float seconds)
    {
        for (; seconds > 0; seconds -= Frame) Update();
    }

    void Update(float seconds = Frame)
    {
        foreach (var other in Others) other.Game.Update(seconds);
        Game.Update(seconds);
    }

    /// <summary>Advances by frames in which the widgets also react to mouse and keyboard.</summary>
    void Frames(int count)
    {
        for (; count > 0; count--)
        {
            Update();
            Game.Draw(_nothing);
        }
    }

    /// <summary>Runs the game until the condition is met. Also waits for the server, which takes real time.</summary>
    public void WaitFor(Func<bool> holds, [CallerArgumentExpression(nameof(holds))] string what = "") => WaitFor(holds, what, Frame);

    /// <summary>Waits for another program without advancing the game's own time.</summary>
    public void WaitStill(Func<bool> holds, [CallerArgumentExpression(nameof(holds))] string what = "") => WaitFor(holds, what, 0);

    /// <summary>Whether something is in progress that may change the screen.</summary>
    bool IsBusy => Others.Count > 0 || Game.Scenes.IsChanging || Game.Screen.IsWaiting || Game.Pictures.Unfinished > 0;

    void WaitFor(Func<bool> holds, string what, float frame, int mostIdle = int.MaxValue)
    {
        var watch = Stopwatch.StartNew();
        var idle = 0;
        for (var passed = frame > 0 ? 0 : OwnTime; !holds(); passed += frame)
        {
            idle = IsBusy ? 0 : idle + 1;
            if (watch.Elapsed > Patience || idle > mostIdle) throw new TimeoutException($"Waited in vain for: {what}. On the screen: {string.Join(" | ", Texts)}");
            // The game itself needs no real time. If nothing has happened by now, it is waiting for a server or another thread.
            if (passed >= OwnTime) Game.Thread.WaitForWork(Moment);
            Update(frame);
        }
    }

    public void WaitFor(Task call) => WaitFor(() => call.IsCompleted, "the server's answer");

    public void WaitForScene(string name) => WaitFor(() => Game.Scenes.CurrentName == name && !Game.Scenes.IsChanging, $"scene {name}");

    /// <summary>All visible texts.</summary>
    public IEnumerable<string> Texts => Widgets().OfType<TextView>().Select(view => TextMarkup.Strip(view.Text));

    /// <summary>Whether a reward is shown, even if only pointing at it tells its name.</summary>
    public bool SeesReward(string name) => Widgets().OfType<ItemReward>().Any(reward => reward.Tooltip?.StartsWith($"{name}:", StringComparison.Ordinal) == true) || Sees($"{name}:");

    public bool Sees(string text) => Texts.Any(one => one.Contains(text, StringComparison.Ordinal));

    /// <summary>Clicks the widget with this id, or the one that shows this text.</summary>
    public void Click(string name)
    {
        WaitFor(() => Game.Screen is { IsWaiting: false, IsCovered: false } && Find(name) is not null, $"\"{name}\" to click on", Frame, IdleFrames);
        // New widgets need a frame to get their position.
        Frames(2);
        Click(MiddleOf(name));
    }

    public void Click(Point point)
    {
        _input.MoveTo(point);
        Frames(2);
        _input.Press();
        Frames(2);
        _input.Release();
        Frames(2);
    }

    /// <summary>Clicks a button that sends a request, and waits for the answer.</summary>
    public void Ask(string button)
    {
        Click(button);
        WaitFor(() => !Game.Screen.IsWaiting);
    }

    public void Drag(Point from, Point to)
    {
        _input.MoveTo(from);
        Frames(2);
        _input.Press();
        Frames(2);
        _input.MoveTo(to);
        Frames(2);
        _input.Release();
        Frames(2);
    }

    public void Hold(string name, float seconds) => Hold(MiddleOf(name), seconds);

    public void Hold(Point point, float seconds)
    {
        PointAt(point);
        _input.Press();
        Frames((int)(seconds / Frame));
        _input.Release();
        Frames(2);
    }

    public void PointAt(string name)
    {
        // New widgets need a frame to get their position.
        Frames(2);
        PointAt(MiddleOf(name));
    }

    public void PointAt(Point point)
    {
        _input.MoveTo(point);
        Frames(2);
    }

    /// <summary>Turns the mouse wheel by 120 per notch. Negative values scroll down.</summary>
    public void Turn(float wheel)
    {
        _input.Turn(wheel);
        // Waits until a list has stopped scrolling.
        Frames(20);
    }

    /// <summary>Presses one or several keys together.</summary>
    public void Press(params ReadOnlySpan<Keys> keys)
    {
        foreach (var key in keys) _input.Press(key);
        Frames(2);
        foreach (var key in keys) _input.Release(key);
        Frames(2);
    }

    public void Type(string text)
    {
        _input.Type(text);
        Frames(2);
    }

    /// <summary>Empties the focused text field.</summary>
    public void Erase()
    {
        for (var letter = 0; letter < 20; letter++) Press(Keys.Back);
    }

    /// <summary>Signs in a new player and goes to the lobby. Skips the tutorial unless <paramref name="learns"/> is true.</summary>
    public void SignIn(string name = "Riko", bool learns = false)
    {
        if (!learns) Game.Settings.SetInt(SavedKeys.TutorialCompleted, 1);
        Press(Keys.Space);
        WaitForScene("Login");
        Click("PLAY");
        Type(name);
        Click("THAT'S ME");
        if (Game.Options.Workshop)
        {
            WaitForScene(WorkshopMenu.Name);
            return;
        }
        WaitForScene(learns ? "Play" : "Lobby");
        if (!learns) TakeDailyReward();
    }

    /// <summary>Lets the fighters win automatically, and waits for the rewards.</summary>
    public void FightOn()
    {
        EndBattle();
        WaitForScene("PlayResult");
        WaitFor(() => Sees("VICTORY"));
        WaitFor(() => Sees("EXP"));
    }

    /// <summary>Lets the fighters fight automatically until the battle is over.</summary>
    public void EndBattle()
    {
        var (battle, panel) = (Fight.Battle, Fight.Panel);
        for (var minutes = 0; !battle.gameEnd; minutes++)
        {
            if (minutes == 100) throw new TimeoutException("The battle does not end.");
            // Automatic play stops when a boss comes, and when a fighter can be saved.
            if (panel is { IsOpen: true, Auto.Rescue: not null }) Press(Keys.Space);
            else if (!panel.Auto.GoesOn) Click("AUTO");
            var second = 0;
            do Wait(1);
            while (++second < 60 && panel.IsAuto && !battle.gameEnd);
        }
    }

    /// <summary>Goes back to the lobby with Escape.</summary>
    public void GoHome()
    {
        while (Game.Scenes.CurrentName != "Lobby")
        {
            Press(Keys.Escape);
            WaitFor(() => !Game.Scenes.IsChanging);
        }
    }

    /// <summary>Claims the daily reward in the lobby.</summary>
    public void TakeDailyReward()
    {
        Click("Daily rewards");
        Ask("CLAIM");
    }

    /// <summary>Saves a picture of the screen for viewing, unless pictures are switched off, as in a run of all tests.</summary>
    public void Picture(string name)
    {
        if (!TakesPictures)
        {
            // Takes as many frames as a picture would.
            Frames(2);
            return;
        }
        Look();
        var folder = Directory.CreateDirectory(Path.Combine(Root(), "artifacts", "gallery"));
        Game.SavePicture(Path.Combine(folder.FullName, name + ".png"));
    }

    /// <summary>Draws the complete screen.</summary>
    public void Look()
    {
        // Drawn twice, because the signs over fighters and the rings on the floor follow the previous frame.
        Game.Draw();
        var hasNew = Game.Pictures.Unfinished > 0;
        Update(0);
        Game.Draw();
        // Drawing requests pictures that are prepared in the background, and some of these request more. The game's time stands still meanwhile.
        for (; hasNew || Game.Pictures.Unfinished > 0; hasNew = false)
        {
            WaitStill(() => Game.Pictures.Unfinished == 0);
            // New pictures fade in.
            Wait(.15f);
            Game.Draw();
        }
    }

    /// <summary>Ends the game on any screen.</summary>
    public void Dispose()
    {
        if (_isGone) return;
        _isGone = true;
        foreach (var other in Others) other.Others.Remove(this);
        // Unfinished drawings would be useless for the next player. Other players share the drawings, so their games have to continue until all are done.
        for (var watch = Stopwatch.StartNew(); Game.Pictures.Unfinished > 0 && watch.Elapsed < Patience;)
        {
            Game.Thread.RunPending();
            foreach (var other in Others) other.Game.Thread.RunPending();
        }
        Game.Dispose();
        _nothing.Dispose();
        // After an error during drawing, the render target is still set. Without a reset, the next error would hide the first one.
        Game.Device.SetRenderTarget(null);
        // Released textures are freed two presented frames later, and nothing else presents a frame of this window.
        for (var i = 0; i < 2; i++) Game.Device.Present();
    }

    /// <summary>The last match is on top of the others.</summary>
    Widget? Find(string name) =>
        Widgets().LastOrDefault(widget => widget.Enabled && (widget.Id == name || widget is TextView view && TextMarkup.Strip(view.Text) == name));

    public Point MiddleOf(string name) => Find(name) is { } widget ? widget.PlaceOf(widget.Bounds.Size.ToVector2() / 2) : throw new InvalidOperationException($"There is no \"{name}\" on the screen.");

    /// <summary>All visible widgets.</summary>
    public IEnumerable<Widget> Widgets()
    {
        // An open drop-down list is on top of everything else.
        var list = Game.Screen.Root.Desktop.ContextMenu;
        return list is null ? Below(Game.Screen.Root) : Below(Game.Screen.Root).Concat(Below(list));

        static IEnumerable<Widget> Below(Widget widget)
        {
            if (!widget.Visible) yield break;
            yield return widget;
            foreach (var child in widget.GetChildren(false))
                foreach (var one in Below(child)) yield return one;
        }
    }

    static string Root([CallerFilePath] string here = "") => Path.GetFullPath(Path.Combine(Path.GetDirectoryName(here)!, "..", "..", ".."));
}
