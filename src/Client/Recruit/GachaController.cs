using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;
using DV;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Recruit;

/// <summary>The entrance of a new fighter on a dark stage: spotlights find a silhouette, the light climbs through the rarities and goes out, and then the fighter appears.</summary>
public sealed partial class GachaController : PlaceScene
{
    /// <summary>
    /// The times in seconds at which the spotlights find the silhouette (<see cref="Found"/>), the light goes out, the fighter appears, and its song begins;
    /// the time between two rarities; and the lengths of a drum roll and a flicker.
    /// </summary>
    const float Found = 2.2f, Step = .5f, Night = 5.35f, Entrance = 5.8f, Song = 13, Roll = 2.2f, Flicker = .07f;

    /// <summary>For so many seconds after the fighter has appeared, Escape doesn't lead back, because it was probably meant to skip the entrance.</summary>
    const float Meeting = 2.5f;

    static readonly string[] Songs =
        ["Sound/Gacha/201_common_song", "Sound/Gacha/202_superior_song", "Sound/Gacha/203_rare_song", "Sound/Gacha/204_epic_song", "Sound/Gacha/205_legendary_song"];

    readonly Spotlights _light;
    readonly Celebration _celebration;
    readonly Fighter? _newcomer;

    /// <summary>The items that have come with the fighter. Empty once they have been spent on its training.</summary>
    IReadOnlyList<Item> _gifts;
    readonly int _rarity;

    /// <summary>The owner of all timed routines of the entrance.</summary>
    readonly object _suspense = new();

    /// <summary>Whether the fighter has joined for a victory. The player comes from a fight then, and goes on to the next.</summary>
    bool _isFriend;

    /// <summary>Whether the fighter has appeared, and whether Escape leads back.</summary>
    bool _isHere, _isMet;

    public GachaController(GameHost game) : base(game, Color.White, isShaded: false)
    {
        (_light, _celebration) = (new(game), new(game));
        // Without a new fighter, the screen shows the last one of the roster.
        _newcomer = game.Session.mintedFighter ?? game.Session.fighters?.LastOrDefault();
        _rarity = Math.Clamp(game.Settings.GetInt(SavedKeys.NewFighter, _newcomer?.rarity_id ?? 1), 1, Songs.Length);
        _gifts = game.Session.mintingGifts;
        (game.Session.mintedFighter, game.Session.mintingGifts) = (null, []);
    }

    FigureLook[] Looks => _newcomer is null ? [] : [FighterLooks.Of(_newcomer)];

    protected override string Place => "Screen/Lobby";

    public override Task Prepare(IProgress<float> progress) => Task.WhenAll(base.Prepare(progress), _light.Prepare(),
        Game.Films.Prepare(Looks, FigureFinish.Secret, FigurePose.Walk, FigurePose.OneFrameIdle), Game.Films.Prepare(Looks), LevelPrice.Learn(Game));

    public override void Start()
    {
        if (_newcomer is null)
        {
            Game.SceneChanger.PreviousScene();
            return;
        }
        BuildStage();
        _isFriend = MeetStep.Unmet(Game)?.fighter_id == _newcomer.fighter_id;
        Judge();
        // Needed only later, so there is no need to wait for these.
        _ = Game.Films.Prepare(Looks, FigureFinish.Secret, FigurePose.Idle);
        _ = Game.Films.Prepare(Looks, FigurePose.Taunt, FigurePose.Idle);
        // The player already knows fighters who have joined for a victory.
        if (_isFriend)
        {
            MeetStep.Meet(Game, _newcomer);
            StepOut();
            return;
        }
        Clock.Start(_suspense, ShowRarity());
        foreach (var end in (float[])[Found, Entrance]) Clock.After(_suspense, end - Roll, () => Game.Sound.PlaySFX("UI_DRUMROLL"));
    }

    public override void Update(float seconds)
    {
        base.Update(seconds);
        _light.Update(seconds);
        _celebration.Update(seconds, isRaining: _isHere && _rarity >= (int)Fighter.Rarity.Epic);
        if (!_isHere && _newcomer is not null && (Game.Input.WasPressed || Game.Input.WantsToGoOn)) Skip();
    }

    public override void Draw(SpriteBatch sprites)
    {
        base.Draw(sprites);
        _light.Draw(sprites, new(_middle, Floor - 30));
        _celebration.Draw(sprites);
    }

    /// <summary>Escape first skips the entrance.</summary>
    public override void GoBack()
    {
        if (_newcomer is not null && !_isHere) Skip();
        else if (_newcomer is null || _isMet) Game.SceneChanger.PreviousScene();
    }

    void Skip()
    {
        // Stops the drum roll, which would continue in the next scene.
        Game.Sound.StopSFX();
        StepOut();
    }

    /// <summary>The light climbs up to the fighter's rarity, never higher, and flickers there until it goes out.</summary>
    IEnumerator<float> ShowRarity()
    {
        yield return Found;
        _light.HasFound = true;
        _shape.Opacity = 1;
        var left = Night - Found;
        for (var rarity = 1; rarity <= _rarity; rarity++, left -= Step)
        {
            _light.Shine(Rarities.ColorOf(rarity), .25f + .11f * rarity);
            _ladder.Reach(rarity);
            Backdrop.Camera.Shake(3 * rarity);
            _celebration.Throw("critical", new(_middle, Floor - 300), .5f + .2f * rarity);
            Game.Sound.PlaySFX("GAME_COMBOHIT");
            yield return Step;
        }
        for (var isLarge = true; left > 0; isLarge = !isLarge, left -= Flicker)
        {
            _ladder.Tremble(_rarity, isLarge);
            yield return Flicker;
        }
        _light.GoOut();
        _shape.Visible = _ladder.Visible = false;
        yield return Entrance - Night;
        StepOut();
    }

    void StepOut()
    {
        if (_isHere) return;
        _isHere = true;
        Clock.Stop(_suspense);
        _light.HasFound = true;
        _light.Shine(Rarities.ColorOf(_rarity), 1);
        Backdrop.Camera.Shake(12 + 5 * _rarity);
        _celebration.Throw("victory", new(_middle, Floor - 330), 1 + .12f * _rarity);
        _celebration.Throw("critical", new(_middle, Floor - 330), 1.6f + .3f * _rarity);
        Game.Sound.PlaySFX("UI_REVEAL");
        Game.Sound.PlaySFX("UI_START");
        ShowFighter();
        Clock.After(_fighter, Meeting, () => _isMet = true);
    }

    void GoToTeam()
    {
        Game.Session.mintedFighter = _newcomer;
        Game.SceneChanger.LoadSceneReplacement("TeamSetup");
    }
}
