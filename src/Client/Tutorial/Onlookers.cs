using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Tutorial;

/// <summary>The door in the wall behind a battlefield, and members of the club who watch from there and cheer.</summary>
public sealed class Onlookers
{
    const float JoyTime = .9f, Size = .52f;

    /// <summary>Darkens them, because they are further away from the light.</summary>
    static readonly Color Shade = new(166, 156, 202);

    /// <summary>Their places at the wall behind the player's team, in units of the battlefield.</summary>
    static readonly System.Numerics.Vector2[] Places = [new(-7.9f, -3.2f), new(-6.8f, -3.25f)];

    readonly GameHost _game;
    readonly List<FigureAnimation> _people;
    float _joy;

    public Onlookers(GameHost game, IEnumerable<Fighter> people, PlaceLight light)
    {
        _game = game;
        _people = [.. people.Take(Places.Length).Select(fighter => new FigureAnimation(game.Films.Get(FighterLooks.Of(fighter).In(light))))];
        foreach (var (index, person) in _people.Index()) person.Skip(index * .4f);
    }

    public Task Prepare() => Task.WhenAll(_people.Select(static person => person.Film.Prepare(FigurePose.Idle, FigurePose.Cheer)));

    /// <summary>Only the training hall has one.</summary>
    public HallDoor? Door { get; init; }

    public void Cheer() => _joy = JoyTime;

    public void Update(float seconds)
    {
        _joy -= seconds;
        Door?.Update(seconds);
        foreach (var person in _people)
        {
            person.Rest = _joy > 0 ? FigurePose.Cheer : FigurePose.Idle;
            person.Update(seconds);
        }
    }

    public void Draw(SpriteBatch sprites, BattleCamera camera, Color light)
    {
        light = new(light.R * Shade.R / 255, light.G * Shade.G / 255, light.B * Shade.B / 255, (int)light.A);
        Door?.Draw(sprites, camera, light);
        var scale = camera.Zoom * Battle.FighterBody.FigureScale * Size;
        for (var i = 0; i < _people.Count; i++)
        {
            if (_people[i].Frame is not { } frame) continue;
            var feet = camera.ToScreen(Places[i]);
            sprites.Draw(_game.Films.Shadow, feet, null, Color.White * (.7f * light.A / 255), 0, new Vector2(100, 22), scale * 1.35f, SpriteEffects.None, 0);
            sprites.Draw(frame.Texture, feet, null, light, 0, new Vector2(frame.FootX, frame.FootY), scale, SpriteEffects.None, 0);
        }
    }
}
