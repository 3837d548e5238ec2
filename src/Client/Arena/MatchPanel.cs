/*
 * Keeps the player's team on the left and swaps the right side as the search proceeds. The owner
 * calls ShowSearch, then ShowFound and ShowAccept, or ShowAgain if the opponent doesn't accept,
 * and feeds ShowTime with the clock. Each of these states sets its headline through Say and
 * switches the buttons it needs. The buttons only call the actions passed to the constructor, so
 * the panel itself decides nothing about the match.
 */
using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Myra.Graphics2D.Brushes;

namespace Dorvane.Client.Arena;

/// <summary>Covers the whole screen during the search for an opponent: first with silhouettes of unknown fighters, then with the opponent.</summary>
sealed class MatchPanel : Panel
{
    const int SideWidth = 860, SideHeight = 700, StrangerHeight = 860, Floor = 850;

    /// <summary>The height kept for the ACCEPT button, even while it is hidden.</summary>
    const int AcceptHeight = 134;

    /// <summary>The looks of the unknown fighters.</summary>
    public static readonly FigureLook[] Strangers = [FigureLooks.ForFighter(7, 7), FigureLooks.ForFighter(3, 3),
        FigureLooks.ForFighter(5, 5), FigureLooks.ForFighter(2, 2)];

    readonly GameHost _game;
    readonly TextView _headline, _time, _about, _versus;
    readonly Panel _others = new Panel().Sized(SideWidth, Canvas.Height).FromRight(20);
    /// <summary>
    /// Created once and reused by each search. They are hidden until the cycle in ShowSearch shows
    /// one at a time.
    /// </summary>
    readonly List<FighterView> _strangers;
    readonly Button _cancel, _accept;
    /// <summary>
    /// The key under which the clock runs the cycle of silhouettes, so that it can be stopped
    /// without touching the other animations.
    /// </summary>
    readonly object _search = new();
    /// <summary>
    /// The second now on display. -1 matches no real time, so the next ShowTime writes its text.
    /// </summary>
    int _second = -1;

    public MatchPanel(GameHost game, ArenaSide own, Action onCancel, Action onAccept)
    {
        _game = game;
        var ui = game.Ui;
        (Width, Height, Background) = (Canvas.Width, Canvas.Height, new SolidBrush(Palette.Ink));
        _strangers = [.. Strangers.Select(look => new FighterView(game, look, StrangerHeight) { IsMirrored = true, IsShadow = true, Visible = false })];
        this.With(
            ui.Image(VersusLight.Picture(game), Canvas.Width, Canvas.Height),
            new SideView(game, own, SideWidth, SideHeight).At(20, Floor - SideHeight),
            new PlayerPlate(game, own, isMirrored: false).At(40, 900),
            _others,
            _versus = VersusLight.Sign(ui).At(-6, 150).Centered(),
            _headline = ui.Text("", TextStyles.Headline with { Size = 84, Outline = 6 }, TextAlign.Center).At(0, 34).Centered(),
            new VerticalStackPanel { Spacing = 6 }.Centered().FromBottom(26).With(
                _time = ui.Text("", TextStyles.Headline with { Size = 92, LowerColor = null }).Centered(),
                _about = ui.Text("", TextStyles.Subtitle, TextAlign.Center).Centered(),
                new Panel { Height = AcceptHeight }.Centered().With(_accept = ui.Button("ACCEPT", onAccept, ButtonRole.Primary, 400, 124).FromBottom())),
            // Far from ACCEPT, so that a quick click doesn't hit the wrong one.
            _cancel = ui.Button("CANCEL", onCancel, ButtonRole.Quiet, 260, 84).At(0, 34).FromRight(40));
        game.Screen.NextStep = _accept;
        // Both grow and shrink around their centre. Otherwise they would drift sideways while they
        // are scaled.
        _versus.TransformOrigin = _headline.TransformOrigin = new(.5f, .5f);
    }

    /// <summary>Whether the player can cancel: only during the search.</summary>
    public bool CanCancel => _cancel is { Visible: true, Enabled: true };

    /// <param name="seconds">The time after which bots take the place of an opponent.</param>
    public void ShowSearch(int seconds)
    {
        Say("SEARCHING FOR AN OPPONENT", $"If nobody turns up by {Clock(seconds)}, you'll face bots of your rank.");
        (_accept.Visible, _cancel.Visible, _cancel.Enabled, _versus.Visible) = (false, true, true, false);
        _others.Widgets.Clear();
        foreach (var stranger in _strangers) _others.Widgets.Add(stranger.At((SideWidth - StrangerHeight) / 2, Floor - StrangerHeight));
        // Ends the cycle of an earlier search first, so that two don't switch the silhouettes at
        // once.
        _game.Clock.Stop(_search);
        _game.Clock.Start(_search, Pass());

        IEnumerator<float> Pass()
        {
            // The first turn runs even if the panel has no parent yet. Later the cycle ends by
            // itself once the panel has been removed.
            for (var turn = 0; Parent is not null || turn == 0; turn++)
            {
                // Exactly one is visible. With four strangers, turn 5 shows the one at index 1,
                // for .7 seconds.
                foreach (var (index, stranger) in _strangers.Index()) stranger.Visible = index == turn % _strangers.Count;
                yield return .7f;
            }
        }
    }

    /// <summary>
    /// CANCEL stays in sight but is disabled, which also makes CanCancel false. ACCEPT remains
    /// hidden until ShowAccept.
    /// </summary>
    public void ShowFound(ArenaSide opponent)
    {
        Say("OPPONENT FOUND!", "");
        (_accept.Visible, _cancel.Enabled, _time.Text) = (false, false, "");
        // The silhouettes are about to leave the panel, so nothing needs to switch them any more.
        _game.Clock.Stop(_search);
        _others.Widgets.Clear();
        var side = new SideView(_game, opponent, SideWidth, SideHeight, isMirrored: true).At(0, Floor - SideHeight);
        _others.With(side, new PlayerPlate(_game, opponent, isMirrored: true).At(0, 900).FromRight(20));
        // The opponents start 900 to the right and slide to 0. They taunt only after they have
        // arrived.
        _game.Clock.Animate(side, .35f, t => side.Left = (int)((1 - t) * 900), then: () => side.Play(_game, FigurePose.Taunt));
        _versus.Visible = true;
        _game.Clock.Animate(_versus, .4f, t => _versus.Scale = new Vector2(4 - 3 * t), Ease.In, () => _game.Sound.PlaySFX("GAME_VS"));
    }

    /// <param name="isAccepted">Whether the player has accepted, and waits for the other one.</param>
    /// <param name="accepted">How many of the two have accepted.</param>
    public void ShowAccept(bool isAccepted, int accepted)
    {
        // Say clears the line below the time, so the count of ShowAccepted must be written after
        // it.
        Say(isAccepted ? "WAITING FOR YOUR OPPONENT" : "ACCEPT THE FIGHT?", "");
        (_accept.Visible, _cancel.Visible) = (!isAccepted, false);
        ShowAccepted(accepted);
    }

    public void ShowAccepted(int accepted) => _about.Text = $"Accepted {accepted}/2";

    /// <summary>
    /// Empties the right side without starting the silhouettes again, and leaves CANCEL as it was.
    /// Only ShowSearch brings both back.
    /// </summary>
    public void ShowAgain()
    {
        Say("SEARCHING AGAIN", "Your opponent didn't accept.");
        (_accept.Visible, _versus.Visible, _time.Text) = (false, false, "");
        _others.Widgets.Clear();
    }

    /// <summary>Called in each frame, but updates the text only once a second.</summary>
    public void ShowTime(float seconds, bool isUrgent)
    {
        // Cuts off the fraction, so 9.9 shows as 9. A change of isUrgent alone doesn't recolour
        // the text; it takes effect with the next second.
        var second = (int)seconds;
        if (second == _second) return;
        _second = second;
        _time.Text = (isUrgent ? "<color=red>" : "") + Clock(second);
    }

    /// <summary>
    /// Minutes and seconds with two digits each: 75 gives "01 : 15".
    /// </summary>
    static string Clock(int seconds) => $"{seconds / 60:00} : {seconds % 60:00}";

    /// <summary>
    /// Resets the remembered second too, so that the time is written again in the new state even if
    /// the second hasn't changed.
    /// </summary>
    void Say(string headline, string about)
    {
        (_headline.Text, _about.Text, _second) = (headline, about, -1);
        _game.Clock.Animate(_headline, .25f, t => _headline.Scale = new Vector2(1.4f - .4f * t), Ease.Overshoot);
    }
}
