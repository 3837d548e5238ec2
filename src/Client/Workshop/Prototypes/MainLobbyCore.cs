/*
 * Runs the offline lobby as a scene: it loads the pictures, shows the first figure and the start
 * page, and then passes frames and key presses to whichever page is open. Two flags tell the pages
 * apart, and Update, Draw and GoBack branch on them. The figure, the map and the fighter teams
 * belong to one visit.
 */
using System.Runtime.CompilerServices;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Tables;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Workshop.Prototypes;

/// <summary>A lobby without a server, for trying out inventories, teams, a figure and a map. Changes are lost when the player leaves.</summary>
public sealed partial class MainLobbyCore(GameHost game) : PlaceScene(game, new(150, 136, 184))
{
    /// <summary>Only the teams of pictures are kept until the game ends.</summary>
    static readonly ConditionalWeakTable<GameHost, TeamGrid<Sprite>> PictureTeams = [];

    readonly MainLobbyCreateCha _figure = new(game);
    readonly NextButtonMap _map = new(game);
    readonly TeamGrid<PlayerFighterData> _teams = new();
    /// <summary>
    /// Never both true. Both are false on the inventory and team pages.
    /// </summary>
    bool _isLobby, _isMap;

    protected override string Place => "Screen/Lobby";

    public override Task Prepare(IProgress<float> progress) => Task.WhenAll(
        base.Prepare(progress), _map.Prepare(), Game.Films.Prepare([MainLobbyCreateCha.LookOf(FighterClasses.Each.First())!]));

    public override void Start()
    {
        // Fills the stand, which would otherwise be empty until a class is chosen.
        ShowFigure(0);
        OpenLobby();
        var mode = Game.Settings.GetString(ModeSelectSetting.Key);
        if (mode == "ADVENTURE") Game.Popups.ShowNotice("ADVENTURE Mode isSelected");
        else if (mode == "BATTLE") Game.Popups.ShowNotice("Battle Mode isSelected");
    }

    public override void Update(float seconds)
    {
        base.Update(seconds);
        // Runs on all pages, so the map goes on gliding to its pin while it is hidden.
        _map.Update();
        if (_isLobby) _figure.Update(Game.Input);
    }

    public override void Draw(SpriteBatch sprites)
    {
        if (_isMap) _map.Draw(sprites);
        else base.Draw(sprites);
    }

    public override void End()
    {
        _map.End();
        base.End();
    }

    public override void GoBack()
    {
        // From another page, back leads to the start page first, and only from there out of the
        // scene.
        if (_isLobby) Game.SceneChanger.PreviousScene();
        else OpenLobby();
    }
}
