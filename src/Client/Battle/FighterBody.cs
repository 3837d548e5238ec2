using Dorvane.Art.Figures;
using Dorvane.Client.Battle.Bodies;
using Dorvane.Client.Fighters;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using FieldPoint = System.Numerics.Vector2;

namespace Dorvane.Client.Battle;

/// <summary>A fighter as the player sees it, put together from its parts: where it stands, how its body moves, what it holds, how it strikes and suffers, and what is written above and below it.</summary>
public sealed class FighterBody
{
    /// <summary>Figures are drawn larger than they stand on the field, so that the camera can come near.</summary>
    public const float FigureScale = 300 / FigureFilm.Height;

    /// <summary>How high the leader of a wave leaps for an ordinary blow.</summary>
    public const float LeaderLeap = 150;

    /// <summary>Seconds that a blow into the air takes, and a bow to the opponents.</summary>
    public const float SparTime = .22f, BowTime = .9f;

    /// <summary>A heal gives back all that is missing.</summary>
    public const string FullHealth = "FULL HP";

    readonly string _material;
    float _busyUntil;

    public FighterBody(BattleWorld world, Character fighter)
    {
        (World, Fighter, Name, Look) = (world, fighter, FighterWords.NameOf(fighter), new FighterReports(this));
        (Footing, State, Mood, Load, Weapon, LastStand) = (new(this), new(this), new(this), new(this), new(this), new(this));
        (Figure, Picture, Striker, Victim, Reaction, Bars, Texts) = (new(this), new(this), new(this), new(this), new(this), new(this), new(this));
        var kind = $"{fighter.monsterID} {fighter.fighterName}";
        HitPlace = VFXCore.GetHitVFXPosition(fighter.characterType, kind);
        _material = VFXCore.GetHitVFXSound(fighter.characterType, kind) is var own and ("GAME_HIT_METAL" or "GAME_HIT_WOOD") ? own : "";
        if (fighter.CanTakeAim) Load.Prepare();
    }

    public Character Fighter { get; }
    public string Name { get; }

    /// <inheritdoc cref="BattleWorld.NameOf(Character)"/>
    public string FullName => World.NameOf(Fighter);

    /// <summary>It has resisted what would have marked it for a team combination, and hasn't been marked since.</summary>
    public bool HasResistedMark { get; internal set; }

    /// <summary>What it lifts to take aim: "whole crate". Empty if it has no hands for that.</summary>
    public string Burden => Figure.Look.Burden;

    /// <summary>Shows what the rules report about the fighter.</summary>
    public IFighterLook Look { get; }

    internal BattleWorld World { get; }
    internal Figure Figure { get; }
    internal BodyPicture Picture { get; }
    internal Posture Posture { get; } = new();
    internal Fall Fall { get; } = new();
    internal Footing Footing { get; }
    internal SeenState State { get; }
    internal Mood Mood { get; }
    internal HeavyLoad Load { get; }
    internal HeldWeapon Weapon { get; }
    internal Striker Striker { get; }
    internal Victim Victim { get; }
    internal Reaction Reaction { get; }
    internal LastStand LastStand { get; }
    internal FighterBars Bars { get; }
    internal FighterTexts Texts { get; }

    // What others ask most about the parts.
    public FieldPoint Ground => Footing.Ground;
    public int Slot => Footing.Slot;
    public FieldPoint? Elsewhere => Footing.Elsewhere;
    public bool IsDown => Fall.IsDown;
    public bool IsLifting => Load.IsHeld;
    public bool IsWindingUp => Striker.IsWindingUp;
    public bool IsInLastStand => State.IsInLastStand;
    public float SeenHealth => State.Health;
    public float Height => Figure.Height;
    public Rectangle Place => Picture.Place;
    public Rectangle PlaceWithBars => Picture.PlaceWithBars;
    public Rectangle Face => Picture.Face;
    public Rectangle ElementPlace => Bars.ElementPlace;
    public bool HasWords => !Texts.IsEmpty;
    public IEnumerable<string> Words => Texts.Shown.Select(static text => text.Text);
    public bool IsSpeaking => Texts.IsSpeaking;
    public Rectangle Bubble => Texts.Bubble;

    /// <summary>Seconds since the fighter has come, and the same in the time of the battle, which nearly stops when a blow lands.</summary>
    public float Age { get; private set; }
    public float Time { get; private set; }

    /// <summary>The player's own fighters stand on the left and look to the right, their enemies the other way.</summary>
    public bool LooksRight => World.IsOwn(Fighter);

    /// <summary>Where the fighter's back is: 1 on the right, -1 on the left.</summary>
    public float Away => LooksRight ? -1 : 1;

    /// <summary>The fighter's part in the current action.</summary>
    public FighterPart Part { get; private set; } = FighterPart.None;
    public bool IsActing => Part != FighterPart.None;

    /// <summary>The fighter has left the field, and fades.</summary>
    public bool HasLeft { get; internal set; }

    /// <summary>The fighter draws back while its great move is announced.</summary>
    internal bool IsGathering => World.Shown.IsGreat && World.Star == this && Figure.Animation.IsStriking;

    /// <summary>The fighter's blow has landed, and the arm is still out.</summary>
    public bool HasStruck => FigureMotion.IsBlow(Figure.Pose) && Figure.Animation is { IsStriking: false, Progress: >= FigureMotion.Hit and < FigureMotion.Return };

    /// <summary>How often the fighter's HP, spirit or buffs have changed.</summary>
    public int Changes { get; internal set; }

    /// <summary>Where the middle of the figure is on the field, from left to right. A fighter who falls over lies behind its feet.</summary>
    public float Centre => Ground.X + Away * (Posture.Slid / World.Camera.Zoom + Height * .7f * Fall.Way) / BattleCamera.Unit;

    /// <summary>Where the fighter stands or lies on the canvas, even after it has left in smoke. It trembles in a blow that stands still, and in great effort.</summary>
    public Vector2 Feet => World.Camera.ToScreen(Ground)
        + new Vector2(Posture.FindAside(Away, World.Camera.Zoom, (MathF.Sin(Age * 60), World.Tempo.IsStill && Victim.IsHit ? 5 : IsGathering ? 3 : IsLifting ? 2 : 0)), 0);

    public Vector2 Middle => Feet - new Vector2(0, Height / 2 * World.Camera.Zoom);

    /// <summary>The middle of its face.</summary>
    public Vector2 Head => Feet + Figure.Face * new Vector2(-Away, 1) * World.Camera.Zoom;

    /// <summary>The place of the hands, from which they throw light.</summary>
    public Vector2 Hands => Feet + new Vector2(-62 * Away, -Height * .66f) * World.Camera.Zoom;

    /// <summary>The height above the floor.</summary>
    public float Lift => IsDown ? Fall.Lift : Posture.Lift;

    /// <summary>How far the body leans on the canvas, clockwise and in radians.</summary>
    public float Leaning => Away * Posture.Lean;

    /// <summary>Where hits land, from the middle of the body.</summary>
    public Vector2 HitPlace { get; }

    /// <summary>Metal and wood sound the same whatever hits them, a body as the blow does.</summary>
    internal string HitSound => _material.Length > 0 ? _material : Victim.Sound;

    /// <summary>The fighter's HP in words. In last stand none are left that a hit could take.</summary>
    public static string HealthOf(Character fighter) => fighter is { lastStand: true, HP: > 0 } ? "<color=gold>LAST STAND</color>" : $"HP {fighter.HP}/{fighter.maxHP}";

    /// <summary>The pose of a skill when it lands.</summary>
    public static FigurePose PoseOf(SkillCore.Skill skill) => skill.actionList.Count > 0 ? PoseOf(skill, skill.actionList[0]) : FigurePose.Idle;

    internal static FigurePose PoseOf(SkillCore.Skill skill, SkillCore.Action action) =>
        (FigurePose)action.animationType is FigurePose.Taunt && skill.skillAttackType == SkillCore.SkillAttackType.CastBuff ? FigurePose.Cast : (FigurePose)action.animationType;

    /// <summary>Takes part in an action for at least this many seconds.</summary>
    internal void TakePart(FighterPart part, float seconds)
    {
        Mood.ClearHead();
        // A fighter who strikes or casts goes on with it, even if something hits it meanwhile.
        if (part is FighterPart.Strikes or FighterPart.Casts || Part is not (FighterPart.Strikes or FighterPart.Casts)) Part = part;
        _busyUntil = Math.Max(_busyUntil, Time + seconds);
    }

    /// <summary>All that the fighter does in the current action has been seen.</summary>
    internal bool HasPlayed => Time >= _busyUntil && !FigureMotion.IsBlow(Figure.Pose) && Figure.Pose is not (FigurePose.Damaged or FigurePose.Taunt);

    /// <summary>Ends the fighter's part once everything has been seen. The rules wait another second.</summary>
    internal void EndPart()
    {
        if (!IsActing || !HasPlayed) return;
        Part = FighterPart.None;
        Victim.Recover();
    }

    /// <summary>Begins to fall, if the fighter has lost its last HP.</summary>
    internal void Collapse()
    {
        if (IsDown || Fighter.HP > 0) return;
        Figure.Animation.Play(FigurePose.Beaten, holds: true);
        Fall.Begin();
        Posture.Fall();
        Load.Refresh();
        World.Game.Sound.PlaySFX("GAME_LEAP");
    }

    void HitFloor()
    {
        World.Films.Play("dust", this);
        if (World.Cast.IsLeader(Fighter)) World.Blows.Thud(this);
        else World.Camera.Shake(9);
    }

    /// <summary>Lights the whole figure up for a moment.</summary>
    internal void Shine(Color color, float seconds = .2f) => Picture.Shine(color, seconds);

    /// <param name="type">The effects on the user, or those on the targets.</param>
    /// <param name="since">Seconds since the user set out.</param>
    /// <param name="size">Relative to the size in the table.</param>
    /// <param name="bend">By how many degrees the blow comes from higher up than usual.</param>
    internal void ShowEffects(SkillCore.Skill skill, VFXCore.VFXType type, float since, float size = 1, float bend = 0)
    {
        foreach (var moment in skill.effectList)
            foreach (var effect in moment.vfxDataList)
                if (effect.vfxType == type) World.After(moment.timeStart - since, () => World.Films.Play(effect, this, size, bend));
    }

    /// <param name="seconds">Time of the frame, for light and words.</param>
    /// <param name="time">Time of the battle, for the body.</param>
    internal void Update(float seconds, float time)
    {
        (Age, Time) = (Age + seconds, Time + time);
        Figure.Update(time);
        Posture.Update(time);
        var stood = Fall.Way < 1;
        Footing.FlyOff(Fall.Update(time));
        if (stood && IsDown && Fall.Way == 1) HitFloor();
        Picture.Update(seconds);
        Victim.Update(seconds);
        Mood.Update(seconds);
        Bars.Update(seconds);
        Texts.Update(seconds);
    }
}
