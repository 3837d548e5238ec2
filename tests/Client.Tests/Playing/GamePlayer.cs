using System.Diagnostics;
using System.Runtime.CompilerServices;
using Dorvane.Client.Battle;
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

/// <summary>Somebody who plays the real game with a mouse and a keyboard, as fast as it goes.</summary>
public sealed class GamePlayer : IDisposable
{
    const float Frame = 1 / 30f, OwnTime = 1;

    /// <summary>What hasn't come after so many frames in which the game had nothing to do never comes. A busy machine takes longer for them, and for all else.</summary>
    const int IdleFrames = 10_000;

    static readonly TimeSpan Patience = TimeSpan.FromMinutes(3);
    static readonly TimeSpan Moment = TimeSpan.FromMilliseconds(1);
    static readonly bool TakesPictures = Environment.GetEnvironmentVariable("DORVANE_PICTURES") != "none";

    readonly ScriptedInput _input = new();
    readonly RenderTarget2D _nothing;
    bool _isGone;

    /// <param name="before">What the screens before this one would have left in the session.</param>
    /// <param name="drawings">What players before this one have seen needn't be drawn again.</param>
    public GamePlayer(GraphicsDevice device, GameOptions options, string scene = SceneTable.First,
        Action<GameHost>? before = null, ISpeakers? speakers = null, Drawings? drawings = null)
    {
        _nothing = new(device, 1, 1);
        Game = new(device, _input, speakers, options, SceneTable.For(options), drawings);
        before?.Invoke(Game);
        Game.Scenes.Load(scene);
        WaitForScene(scene);
    }

    public GameHost Game { get; }

    /// <summary>The battle on the screen.</summary>
    public PlayScene Fight => (PlayScene)Game.Scenes.Current!;

    /// <summary>The address of the server, for others who play there.</summary>
    public string Server => Game.Backend.Get<ServerConfig>().baseUrl[..^"/api".Length];

    /// <summary>At other computers, where the game goes on while this one plays.</summary>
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

    /// <summary>A frame in which the widgets look at mouse and keyboard.</summary>
    void Frames(int count)
    {
        for (; count > 0; count--)
        {
            Update();
            Game.Draw(_nothing);
        }
    }

    /// <summary>Lets the game run until something is so; what comes from the server takes its own time.</summary>
    public void WaitFor(Func<bool> holds, [CallerArgumentExpression(nameof(holds))] string what = "") => WaitFor(holds, what, Frame);

    /// <summary>Waits for another program, and lets none of the game's own time pass meanwhile.</summary>
    public void WaitStill(Func<bool> holds, [CallerArgumentExpression(nameof(holds))] string what = "") => WaitFor(holds, what, 0);

    /// <summary>Something is under way that may change what is on the screen.</summary>
    bool IsBusy => Others.Count > 0 || Game.Scenes.IsChanging || Game.Screen.IsWaiting || Game.Pictures.Unfinished > 0;

    void WaitFor(Func<bool> holds, string what, float frame, int mostIdle = int.MaxValue)
    {
        var watch = Stopwatch.StartNew();
        var idle = 0;
        for (var passed = frame > 0 ? 0 : OwnTime; !holds(); passed += frame)
        {
            idle = IsBusy ? 0 : idle + 1;
            if (watch.Elapsed > Patience || idle > mostIdle) throw new TimeoutException($"Waited in vain for: {what}. On the screen: {string.Join(" | ", Texts)}");
            // What the game does by itself needs no real time. Then it waits for somebody else.
            if (passed >= OwnTime) Game.Thread.WaitForWork(Moment);
            Update(frame);
        }
    }

    public void WaitFor(Task call) => WaitFor(() => call.IsCompleted, "the server's answer");

    public void WaitForScene(string name) => WaitFor(() => Game.Scenes.CurrentName == name && !Game.Scenes.IsChanging, $"scene {name}");

    /// <summary>Everything that can be read now.</summary>
    public IEnumerable<string> Texts => Widgets().OfType<TextView>().Select(view => TextMarkup.Strip(view.Text));

    public bool Sees(string text) => Texts.Any(one => one.Contains(text, StringComparison.Ordinal));

    /// <summary>Presses the widget of a name, or the one that shows a text.</summary>
    public void Click(string name)
    {
        WaitFor(() => !Game.Screen.IsWaiting && Find(name) is not null, $"\"{name}\" to click on", Frame, IdleFrames);
        // What has just appeared still has to find its place.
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

    /// <summary>Presses a button that asks the server for something, and waits for the answer.</summary>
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
        // What has just appeared still has to find its place.
        Frames(2);
        PointAt(MiddleOf(name));
    }

    public void PointAt(Point point)
    {
        _input.MoveTo(point);
        Frames(2);
    }

    /// <summary>Turns the wheel where the mouse is, 120 for each notch. Down is negative.</summary>
    public void Turn(float wheel)
    {
        _input.Turn(wheel);
        // A list glides to where it goes.
        Frames(20);
    }

    /// <summary>Presses a key, or several together.</summary>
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

    /// <summary>Empties the field that is being typed in.</summary>
    public void Erase()
    {
        for (var letter = 0; letter < 20; letter++) Press(Keys.Back);
    }

    /// <summary>The way of a new player into the lobby, as short as clicks allow. The fight that teaches is left out unless it is asked for.</summary>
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

    /// <summary>Leaves the battle to the fighters until it is won and paid for.</summary>
    public void FightOn()
    {
        var battle = Fight.Battle;
        Click("AUTO");
        for (var minutes = 0; !battle.gameEnd; minutes++)
        {
            if (minutes == 30) throw new TimeoutException("The battle does not end.");
            Wait(60);
        }
        WaitForScene("PlayResult");
        WaitFor(() => Sees("VICTORY"));
        WaitFor(() => Sees("EXP"));
    }

    /// <summary>Back and back again.</summary>
    public void GoHome()
    {
        while (Game.Scenes.CurrentName != "Lobby")
        {
            Press(Keys.Escape);
            WaitFor(() => !Game.Scenes.IsChanging);
        }
    }

    /// <summary>It waits in the lobby, once a day.</summary>
    public void TakeDailyReward()
    {
        Click("Daily rewards");
        Ask("CLAIM");
    }

    /// <summary>Saves what the player sees, for looking at it. A run of all tests leaves it out.</summary>
    public void Picture(string name)
    {
        if (!TakesPictures)
        {
            // The game goes on as if there was a picture.
            Frames(2);
            return;
        }
        Look();
        var folder = Directory.CreateDirectory(Path.Combine(Root(), "artifacts", "gallery"));
        Game.SavePicture(Path.Combine(folder.FullName, name + ".png"));
    }

    /// <summary>Draws the whole screen, with everything on it.</summary>
    public void Look()
    {
        // Rings on the floor follow what was drawn the frame before.
        Game.Draw();
        Game.Draw();
        // A look asks for pictures that are drawn in the background, and some of those ask for more. What the player sees doesn't move on meanwhile.
        while (Game.Pictures.Unfinished > 0)
        {
            WaitStill(() => Game.Pictures.Unfinished == 0);
            // What has come fades in.
            Wait(.15f);
            Game.Draw();
        }
    }

    /// <summary>The game ends, wherever it is.</summary>
    public void Dispose()
    {
        if (_isGone) return;
        _isGone = true;
        foreach (var other in Others) other.Others.Remove(this);
        // Half a drawing would be no use to the next player. The others' drawings lie in the same place, and need their own games to end.
        for (var watch = Stopwatch.StartNew(); Game.Pictures.Unfinished > 0 && watch.Elapsed < Patience;)
        {
            Game.Thread.RunPending();
            foreach (var other in Others) other.Game.Thread.RunPending();
        }
        Game.Dispose();
        _nothing.Dispose();
        // A fault while the game was drawing is what the test reports, not what follows from it.
        Game.Device.SetRenderTarget(null);
        // Textures that were given back go when a window shows its next picture but one, and nobody shows this one.
        for (var i = 0; i < 2; i++) Game.Device.Present();
    }

    /// <summary>The last one found lies on top.</summary>
    Widget? Find(string name) =>
        Widgets().LastOrDefault(widget => widget.Enabled && (widget.Id == name || widget is TextView view && TextMarkup.Strip(view.Text) == name));

    Point MiddleOf(string name) => Find(name) is { } widget ? widget.PlaceOf(widget.Bounds.Size.ToVector2() / 2) : throw new InvalidOperationException($"There is no \"{name}\" on the screen.");

    /// <summary>Everything that stands on the screen.</summary>
    public IEnumerable<Widget> Widgets()
    {
        // A list that has folded out lies over everything else.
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
