using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Dorvane.Client.Battle;

/// <summary>What the player has chosen for a fighter, and the possible targets. Marks them, lets mouse and keys aim, and carries the choice out.</summary>
public sealed class Targeting(GameHost game, BattleWorld world)
{
    /// <summary>The distance between two links of a chain, and from the last one to the arrow.</summary>
    const int LinkStep = 34, LinkRoom = 46;

    /// <summary>Below the buttons. Arrows of giants can't be higher, so they end before the hair.</summary>
    const int HighestArrow = 178;

    /// <summary>The heights of the arrows, aimed or not.</summary>
    const int LargeArrow = 76, SmallArrow = 52;

    /// <summary>How long a fighter must be held for its details. A slow click still strikes.</summary>
    const float HoldTime = 1;

    /// <summary>The icons of the buffs that a skill brings, beside the arrow of the target or above the chain.</summary>
    const int SignSize = 46, SignsLeft = 44, SignsUp = 74, SignsOverChain = 108;

    /// <summary>The last one is for possible targets that aren't aimed at.</summary>
    static readonly Color AllyColor = new(110, 235, 140), EnemyColor = new(255, 96, 84), Unaimed = new(206, 196, 214);

    static readonly string[] PlaceNames = ["in front", "second", "third", "at the back"];

    readonly List<Character> _targets = [], _group = [], _hidden = [];
    readonly List<(Buff.BuffType Type, Texture2D Sign, TextLayout? Count)> _brought = [];

    /// <summary>For targets who resist, the chance of each buff in <see cref="_brought"/>.</summary>
    readonly Dictionary<Character, TextLayout[]> _chances = [];
    readonly Dictionary<Character, (int Low, int High)> _losses = [];
    SpriteTextPainter? _letters;
    Widget? _refusal;
    Player? _player;
    Character? _fighter, _aimed, _aimedBefore, _pressed, _struck;
    float _held, _markTime;
    bool _marksAllies;

    /// <summary>The player has to choose now.</summary>
    public bool IsOpen => _player is not null;

    /// <summary>The chosen skill; null for a change of places.</summary>
    public SkillCore.Skill? Skill { get; private set; }

    /// <summary>A change of places is chosen, and the team-mate still has to be.</summary>
    public bool IsMoving { get; private set; }

    /// <summary>The marks belong to a skill that the player only looks at.</summary>
    public bool IsPreview { get; private set; }

    /// <summary>The lesson says whom to strike, so only that target is marked.</summary>
    public bool IsGuided { get; set; }

    /// <summary>Whether the lesson hasn't explained a skill yet, or a change of places for null.</summary>
    public Predicate<SkillCore.Skill?> IsUntold { get; set; } = static _ => false;

    /// <summary>The target that the advice recommends.</summary>
    public Character? Advised { private get; set; }

    /// <summary>The fighter under the mouse.</summary>
    public Character? Pointed { get; private set; }

    public void Begin(Player player, Character fighter) => (_player, _fighter, Skill, IsMoving) = (player, fighter, null, false);

    public void End()
    {
        (_player, Skill, IsMoving, Advised) = (null, null, false, null);
        game.Screen.EndToast(_refusal);
        ClearMarks();
    }

    public void Choose(SkillCore.Skill? skill)
    {
        game.Screen.EndToast(_refusal);
        // Skills without damage find a target of their own, and the next attack goes on with that of the last one.
        if (skill != Skill && (skill is { maxDamage: <= 0 } || Skill is { maxDamage: <= 0 })) _aimed = _aimedBefore = null;
        (Skill, IsMoving) = (skill, false);
        ShowChosen();
    }

    /// <param name="mate">The team-mate to aim at, if there is a best one.</param>
    public void ChooseMove(Character? mate)
    {
        game.Screen.EndToast(_refusal);
        (Skill, IsMoving) = (null, true);
        ShowChosen();
        _aimed = mate ?? _aimed;
    }

    /// <summary>Marks the targets of another skill while the player looks at it.</summary>
    public void Preview(SkillCore.Skill? skill)
    {
        if (!IsPreview) _aimedBefore = _aimed;
        if (skill is null) ShowChosen();
        else if (CanAim(skill)) ShowTargets(skill);
        else ClearMarks();
        IsPreview = skill is not null && skill != Skill;
    }

    /// <summary>The skill can be used from the fighter's place.</summary>
    bool CanAim(SkillCore.Skill skill) => skill == _fighter!.ultimateSkill ? _fighter.SP >= _fighter.maxSP : skill.IsPositionCanUseSkill(_fighter.positionInTeam);

    // Refusals

    public void Refuse(string reason)
    {
        game.Sound.PlaySFX("Button_Unavaliable");
        _refusal = game.Screen.Toast(reason);
    }

    /// <summary>Why a skill can't be used now: because of the fighter, or because nobody within reach meets its conditions.</summary>
    public string GetRefusal(SkillCore.Skill skill)
    {
        if (IsUntold(skill)) return "You will hear of this in a moment.";
        var refusal = _player!.GetRefusal(_fighter!, skill);
        if (refusal.Length > 0) return refusal + SayWhenItUnlocks(skill) + SayWhereItWorks(skill);
        var aim = Aim.Of(_fighter!, skill);
        if (aim.Count == 0) return "There is nobody whom this reaches now.";
        var needs = aim.Singles.ConvertAll(target => GetNeed(skill, target));
        return aim.Group.Count > 0 || needs.Contains("") ? "" : needs[0];
    }

    /// <summary>A second line about an ultimate that the fighter hasn't reached yet.</summary>
    string SayWhenItUnlocks(SkillCore.Skill skill) => skill != _fighter!.ultimateSkill || _fighter.Core.settings.UltimateLevel is var unlock && _fighter.level >= unlock ? ""
        : $"\nTo look forward to: {FighterWords.NameOf(_fighter)} learns it at level {unlock}. Train in the GYM!";

    /// <summary>A second line with the places from which the skill works. Empty if the fighter lacks something else, which is said first.</summary>
    string SayWhereItWorks(SkillCore.Skill skill)
    {
        var (fighter, places) = (_fighter!, SayPlaces(skill.IsPositionCanUseSkill));
        return skill == fighter.ultimateSkill || skill == fighter.itemSkill || fighter.SP < skill.magnitue4 || skill.IsUsedUp(fighter.skillUseCount)
            || skill.IsPositionCanUseSkill(fighter.positionInTeam) || places.Length == 0 ? "" : $"\n{skill.name} works {places}: MOVE there.";
    }

    /// <summary>"in front or second": the places of the player's team that meet a condition.</summary>
    public string SayPlaces(Func<int, bool> holds) => string.Join(" or ", PlaceNames.Take(_player!.fighterList.Count).Where((_, place) => holds(place)));

    /// <summary>The team-mate whose place brings the fighter nearest to one where it can use a skill.</summary>
    public Character? FindWayOut()
    {
        var places = Enumerable.Range(0, _player!.fighterList.Count).Where(place => SkillsAt(place).Any()).ToList();
        return places.Count == 0 ? null : _player.GetSwapPartners(_fighter!).MinBy(mate => places.Min(place => Math.Abs(place - mate.positionInTeam)));
    }

    /// <summary>"Wild Hook, Rampage work in Rook's place: MOVE there."</summary>
    public string SayWhatWorksAt(Character mate)
    {
        var (skills, name) = (SkillsAt(mate.positionInTeam).Select(static skill => skill.name).ToList(), FighterWords.NameOf(mate));
        return skills.Count == 0 ? $"Nothing works in {name}'s place." : $"{string.Join(", ", skills)} work{(skills.Count == 1 ? "s" : "")} in {name}'s place: MOVE there.";
    }

    /// <summary>The skills that the fighter could pay for and use from a place.</summary>
    IEnumerable<SkillCore.Skill> SkillsAt(int place) =>
        _fighter!.skillList.Where(skill => skill.IsPositionCanUseSkill(place) && skill.magnitue4 <= _fighter.SP && !skill.IsUsedUp(_fighter.skillUseCount));

    /// <summary>The condition of a skill that this target doesn't meet, and in a second line a team-mate who could help.</summary>
    string GetNeed(SkillCore.Skill skill, Character target) =>
        skill.skillProcess.IsUseable(_fighter!, [target]) is { Length: > 0 } need ? need + SayWhoHelps(skill) : SayWaste(skill, target);

    /// <summary>Why an item, or a heal that costs spirit, would be wasted on this fighter.</summary>
    string SayWaste(SkillCore.Skill skill, Character target)
    {
        var isItem = skill == _fighter!.itemSkill;
        if (!isItem && (skill.magnitue4 <= 0 || skill.Icons.Any(static icon => icon.Type is not (Buff.BuffType.Heal or Buff.BuffType.FightingSpiritDown)))) return "";
        var name = FighterWords.NameOf(target);
        return Brings(Buff.BuffType.Heal) && target.HP >= target.maxHP ? $"{name} has all HP: nothing to heal."
            : !isItem ? ""
            : Brings(Buff.BuffType.Cure) && !target.buffList.Exists(static buff => BuffKind.Of(buff.buffType).IsDebuff) ? $"{name} has nothing to cure."
            : Brings(Buff.BuffType.FightingSpiritUp) && target.SP >= target.maxSP ? $"{name}'s spirit is full." : "";

        bool Brings(Buff.BuffType type) => skill.Icons.Any(icon => icon.Type == type);
    }

    /// <summary>"Jinx's Show Time! weakens." Prefers skills that can be used at once.</summary>
    string SayWhoHelps(SkillCore.Skill skill)
    {
        var help = _player!.fighterList
            .SelectMany(mate => _player.GetOfferedSkills(mate).Where(own => own != mate.ultimateSkill), static (mate, own) => (Mate: mate, Skill: own))
            .OrderBy(one => _player.GetRefusal(one.Mate, one.Skill).Length > 0)
            .SelectMany(static one => one.Skill.ListedIcons, static (one, icon) => (one.Mate, one.Skill, Icon: icon))
            .FirstOrDefault(one => one.Icon.Target == Buff.BuffTargetType.Enemy && skill.skillProcess.Needs.Contains(one.Icon.Type));
        if (help.Mate is null) return "";
        var does = help.Icon.Type switch
        {
            Buff.BuffType.Weakened => "weakens",
            Buff.BuffType.Stunned => "stuns",
            Buff.BuffType.Locked => "locks",
            var type => "brings " + FighterWords.Spoken(type.ToString()),
        };
        return $"\n{FighterWords.NameOf(help.Mate)}'s {help.Skill.name} {does}.";
    }

    /// <summary>Why the chosen action can't have this fighter as target.</summary>
    string GetAimRefusal(Character target)
    {
        if (IsMoving) return "Only a team-mate next to this fighter can change places with it.";
        if (Skill is not { } skill) return "Choose a skill first.";
        var isEnemy = target.side != _fighter!.side;
        if (isEnemy != (skill.useOnSide == SkillCore.SideName.Enemy)) return isEnemy ? $"{skill.name} is for the own team." : $"{skill.name} is for enemies.";
        if (target == _fighter && skill.useOnSide == SkillCore.SideName.AllyNotSelf) return $"{skill.name} is for the others of the team.";
        if (target != _fighter && skill.useOnSide == SkillCore.SideName.Self) return $"{skill.name} is for the fighter itself.";
        if (isEnemy && target.IsHasBuff(Buff.BuffType.Stealth)) return "Nobody can aim at a fighter in stealth.";
        return GetNeed(skill, target) is { Length: > 0 } need ? need : SayWhomItReaches(skill, target);
    }

    /// <summary>"Crescent Kick only reaches who stands in front or second." A second line says what reaches this target: another skill, another place or a team-mate.</summary>
    string SayWhomItReaches(SkillCore.Skill skill, Character target)
    {
        var (fighter, name) = (_fighter!, FighterWords.NameOf(target));
        var text = $"{skill.name} only reaches who stands {string.Join(" or ", PlaceNames.Where((_, place) => skill.IsSkillTargetable(place) > 0))}.";
        if (_player!.GetOfferedSkills(fighter).Find(other => other.useOnSide == skill.useOnSide && GetRefusal(other).Length == 0 && Reaches(other)) is { } here) return $"{text}\n{here.name} reaches {name}.";
        if (target.side == fighter.side) return text;
        foreach (var mate in _player.GetSwapPartners(fighter))
            if (FreeBlow(fighter, mate.positionInTeam) is { } there) return $"{text}\n{there.name} works {PlaceNames[mate.positionInTeam]} and reaches {name}: MOVE there.";
        foreach (var mate in _player.fighterList)
            if (mate != fighter && FreeBlow(mate, mate.positionInTeam) is { } blow) return $"{text}\n{FighterWords.NameOf(mate)}'s {blow.name} reaches {name}.";
        return $"{text}\n{name} moves up when somebody in front falls.";

        bool Reaches(SkillCore.Skill other) => other.IsSkillTargetable(target.positionInTeam) > 0;

        SkillCore.Skill? FreeBlow(Character striker, int place) =>
            striker.skillList.Find(other => other is { maxDamage: > 0, magnitue4: <= 0 } && other.IsPositionCanUseSkill(place) && !other.IsUsedUp(striker.skillUseCount) && Reaches(other));
    }

    // Aiming

    /// <summary>The target that is aimed at.</summary>
    public Character? Aimed => _aimed;

    /// <summary>All targets that are hit together with the marked one.</summary>
    public List<Character>? Together => _aimed is not null && _group.Contains(_aimed) ? _group : null;

    /// <summary>The targets that another skill would hit if it was chosen now: the marked one, if possible.</summary>
    public List<Character> FindMeant(SkillCore.Skill skill)
    {
        var aim = Aim.Of(_fighter!, skill);
        var reached = aim.Singles.Where(target => GetNeed(skill, target).Length == 0).Concat(aim.Group).OrderBy(static target => Math.Abs(target.positionInTeam)).ToList();
        if (skill.Lists(Buff.BuffType.Heal)) return reached;
        var marked = IsPreview ? _aimedBefore : _aimed;
        var meant = reached.Find(target => target == marked) ?? reached.Find(target => target == _struck) ?? reached.FirstOrDefault();
        return meant is null ? [] : aim.Group.Contains(meant) ? aim.Group : [meant];
    }

    public void AimNext(int step)
    {
        if (_aimed is not { } aimed) return;
        var ordered = _targets.OrderBy(target => world.Seen(target.Position).X).ToList();
        _aimed = ordered[(ordered.IndexOf(aimed) + step + ordered.Count) % ordered.Count];
    }

    /// <summary>Carries the choice out on this fighter, or on the whole group that is hit together.</summary>
    public void Confirm(Character target)
    {
        if (_player is not { } player || _fighter is not { } fighter) return;
        if (IsMoving)
        {
            player.SwapFighterToPosition(fighter, target.positionInTeam);
            return;
        }
        if (Skill is not { } skill) return;
        fighter.Core.log?.SaveLog("SelectTargetToAttack");
        var aim = Aim.Of(fighter, skill);
        var refusal = player.UseSkill(fighter, skill, aim.Group.Contains(target) ? aim.Group : [target]);
        if (refusal.Length > 0) Refuse(refusal);
        else if (target.side != fighter.side && skill.maxDamage > 0) _struck = target;
    }

    /// <summary>Hover aims, a click strikes, and holding the button opens the details.</summary>
    /// <param name="isFree">No widget is between the mouse and the field.</param>
    /// <param name="sought">The fighter whose face in the turn order is under the mouse. It can be held as well.</param>
    public void Listen(float seconds, bool isFree, Character? sought)
    {
        _markTime += seconds;
        var found = isFree ? world.FighterAt(game.Input.Position, _targets) : null;
        Pointed = found;
        // Only a moved mouse aims. If the camera moves a fighter under it, that doesn't count.
        if (found is not null && found != _aimed && game.Input.HasMoved && _targets.Contains(found))
        {
            _aimed = found;
            game.Sound.PlaySFX("Button_Hover");
        }
        var touched = found ?? sought;
        if (game.Input.WasPressed) (_pressed, _held) = (touched, 0);
        // Leaving the fighter, or opening a window, cancels the click.
        if (_pressed != touched) _pressed = null;
        if (_pressed is not { } pressed) return;
        _held += seconds;
        if (_held < HoldTime && !game.Input.WasReleased) return;
        _pressed = null;
        if (_held >= HoldTime) new FighterDetail(game, pressed) { IsMirrored = !world.IsOwn(pressed), Look = world.Cast.Of(pressed) }.Open();
        else if (_player is null || found is null) return;
        else if (_targets.Contains(pressed)) Confirm(pressed);
        else
        {
            Refuse(GetAimRefusal(pressed));
            world.Find(pressed)?.Refuse();
        }
    }

    // Marks

    /// <summary>Marks the possible targets of the current choice.</summary>
    void ShowChosen()
    {
        var aimed = IsPreview ? _aimedBefore : _aimed;
        IsPreview = false;
        if (IsMoving)
        {
            var partners = _player!.GetSwapPartners(_fighter!);
            ShowMarks(partners, [], ally: true);
        }
        else if (Skill is { } skill) ShowTargets(skill);
        else ClearMarks();
        if (aimed is not null && _targets.Contains(aimed)) _aimed = aimed;
    }

    /// <summary>Marks all possible targets of a skill. Those that it hits together are marked together.</summary>
    void ShowTargets(SkillCore.Skill skill)
    {
        var aim = Aim.Of(_fighter!, skill);
        ShowMarks([.. aim.Singles.Where(target => GetNeed(skill, target).Length == 0), .. aim.Group], aim.Group, skill.useOnSide != SkillCore.SideName.Enemy);
        _hidden.AddRange(Aim.Of(_fighter!, skill, seesStealth: true).Singles.Except(aim.Singles));
        if (!_marksAllies && skill.maxDamage > 0)
            foreach (var target in _targets) _losses[target] = skill.skillProcess.Foresee(_fighter!, target);
        foreach (var brought in skill.ListedIcons)
            if (brought.Target != Buff.BuffTargetType.Self && BuffKind.Of(brought.Type) is { Glyph: { } glyph } kind && game.Ui.BuffGlyphs($"{glyph}") is { } sign)
                _brought.Add((brought.Type, sign, brought.Turns > 1 && kind.Expire != Buff.BuffEvent.None ? new($"{brought.Turns}", BattleText.Count) : null));
        foreach (var target in _marksAllies ? [] : _targets)
            if (_brought.Exists(one => target.ForeseeBuff(one.Type) < 100))
                _chances[target] = [.. _brought.Select(one => new TextLayout($"{target.ForeseeBuff(one.Type)}%", BattleText.Count))];
        _aimed = FindBetterTarget(skill) ?? _aimed;
    }

    /// <summary>A target that suits the skill better than the enemy who was attacked before; null if that one is right.</summary>
    Character? FindBetterTarget(SkillCore.Skill skill)
    {
        if (_marksAllies) return skill.Lists(Buff.BuffType.Heal) ? _targets.MinBy(static mate => mate.HP / (float)mate.maxHP) : null;
        // Whoever stands longest suffers most from a skill without damage.
        if (skill.maxDamage <= 0) return _targets.MaxBy(static enemy => enemy.HP);
        // Another attack would use up the mark that a team-mate's combination needs.
        if (_aimed is null || skill.skillProcess.isTeamCombo || Advice.FindCombination(_player!, _fighter!) is not var (mate, combination) || !IsMarked(_aimed)) return null;
        return _targets.Find(enemy => !IsMarked(enemy));

        bool IsMarked(Character enemy) => combination.skillProcess.IsUseable(mate, [enemy]).Length == 0;
    }

    void ShowMarks(List<Character> targets, List<Character> group, bool ally)
    {
        ClearMarks();
        _targets.AddRange(targets.Where(target => world.Find(target) is not { Elsewhere: not null }).OrderBy(target => Math.Abs(target.positionInTeam)));
        _group.AddRange(group);
        _marksAllies = ally;
        // Players mostly go on with the enemy they have attacked before.
        _aimed = _struck is not null && _targets.Contains(_struck) ? _struck : _targets.FirstOrDefault();
    }

    void ClearMarks()
    {
        _targets.Clear();
        _group.Clear();
        _hidden.Clear();
        _losses.Clear();
        _brought.Clear();
        _chances.Clear();
        _aimed = null;
    }

    /// <summary>Draws rings at the feet and arrows above the heads of possible targets. A chain connects those hit together, and a sign bars those in stealth.</summary>
    public void Draw(SpriteBatch sprites)
    {
        if (_player is null) return;
        var color = _marksAllies ? AllyColor : EnemyColor;
        var arrow = _marksAllies ? AllyArrow : EnemyArrow;
        sprites.Begin(samplerState: SamplerState.LinearClamp, transformMatrix: Canvas.Transform);
        var together = _aimed is not null && _group.Contains(_aimed);
        var bob = 10 * MathF.Sin(_markTime * 7);
        DrawChain(sprites, together ? color : color * .6f, together ? bob : 0);
        foreach (var target in _targets)
        {
            if (world.Find(target) is not { } body) continue;
            var isAimed = target == _aimed || together && _group.Contains(target);
            var isAdvised = target == Advised && !isAimed && !IsPreview;
            if (IsGuided && !isAimed) continue;
            world.Rings.Add((body, color * (isAimed ? 1 : .55f), isAimed ? 1.08f + .05f * MathF.Sin(_markTime * 8) : .95f));
            var isBright = isAimed || isAdvised;
            // Words above a fighter stay readable. Its ring is mark enough.
            if (body is { HasWords: false, IsSpeaking: false })
                sprites.Draw(isAdvised ? AdvisedArrow : arrow, Over(body) + new Vector2(0, isBright ? bob : 0), null, isBright ? Color.White : Unaimed, 0, new Vector2(55, 82), isBright ? .82f : .56f, SpriteEffects.None, 0);
            if (!isAimed || IsGuided) continue;
            body.Foreseen = _losses.GetValueOrDefault(target);
            DrawBrought(sprites, target, Over(body) + new Vector2(SignsLeft, bob - (together ? SignsOverChain : SignsUp)));
        }
        foreach (var target in _hidden)
            if (world.Find(target) is { } body) sprites.Draw(Bar, Over(body), null, Palette.Red, 0, new Vector2(36, 66), 1, SpriteEffects.None, 0);
        sprites.End();
    }

    /// <summary>Draws the icons of the buffs that the target gets, for how many turns, and the chance if the target resists.</summary>
    void DrawBrought(SpriteBatch sprites, Character target, Vector2 place)
    {
        var chances = _chances.GetValueOrDefault(target);
        for (var number = 0; number < _brought.Count; number++)
        {
            var (_, sign, count) = _brought[number];
            chances?[number].Draw(_letters ??= new(sprites), place + new Vector2((SignSize - chances[number].Size.X) / 2, -chances[number].Size.Y));
            sprites.Draw(sign, new Rectangle((int)place.X, (int)place.Y, SignSize, SignSize), Color.White);
            count?.Draw(_letters ??= new(sprites), place + new Vector2(SignSize + 2 - count.Size.X, SignSize + 8 - count.Size.Y));
            place.X += SignSize;
        }
    }

    /// <summary>The place where the arrow of a target ends.</summary>
    Vector2 Over(FighterBody body) =>
        new(body.Head.X, Math.Max(body.Place.Top - 26, Math.Max(HighestArrow, world.Ceiling + (body.Fighter == _aimed ? LargeArrow : SmallArrow))));

    void DrawChain(SpriteBatch sprites, Color color, float bob)
    {
        var picture = Link;
        for (var i = 1; i < _group.Count; i++)
        {
            if (world.Find(_group[i - 1]) is not { } one || world.Find(_group[i]) is not { } other) continue;
            // Speech bubbles stay readable.
            if (one.IsSpeaking || other.IsSpeaking) continue;
            // Between the arrows, at half their height.
            var (from, way) = (Over(one) + new Vector2(0, bob - 30), Over(other) - Over(one));
            var (length, turn) = (way.Length(), MathF.Atan2(way.Y, way.X));
            var last = (int)((length - 2 * LinkRoom) / LinkStep);
            for (var link = 0; link <= last; link++)
                sprites.Draw(picture, from + way * (.5f + (link - last / 2f) * LinkStep / length), null, color, turn, new Vector2(24, 14), 1, SpriteEffects.None, 0);
        }
    }

    Texture2D EnemyArrow => game.Pictures.Get("mark enemy", 110, 100, static canvas => DrawArrow(canvas, EnemyColor));

    Texture2D AdvisedArrow => game.Pictures.Get("mark advised", 110, 100, static canvas => DrawArrow(canvas, Palette.Gold));

    Texture2D AllyArrow => game.Pictures.Get("mark ally", 110, 100, static canvas => DrawArrow(canvas, AllyColor));

    /// <summary>The pale edge makes the arrow visible before any background.</summary>
    static void DrawArrow(SKCanvas canvas, Color color)
    {
        canvas.Translate(10, 10);
        using var shape = SKPath.ParseSvgPathData("M10 8 L80 8 L45 72 Z");
        using var paint = new SKPaint { IsAntialias = true, Style = SKPaintStyle.StrokeAndFill, StrokeJoin = SKStrokeJoin.Round };
        foreach (var (layer, width) in ((Color, int)[])[(Palette.Paper, 20), (Palette.Ink, 11), (color, 0)])
        {
            (paint.Color, paint.StrokeWidth) = (Frames.Skia(layer), width);
            if (width == 0) paint.Style = SKPaintStyle.Fill;
            canvas.DrawPath(shape, paint);
        }
    }

    Texture2D Link => game.Pictures.Get("mark link", 48, 28, static canvas =>
    {
        using var paint = new SKPaint { IsAntialias = true, Color = Frames.Skia(Palette.Ink), Style = SKPaintStyle.Stroke, StrokeWidth = 11 };
        canvas.DrawRoundRect(7, 7, 34, 14, 7, 7, paint);
        (paint.Color, paint.StrokeWidth) = (SKColors.White, 6);
        canvas.DrawRoundRect(7, 7, 34, 14, 7, 7, paint);
    });

    Texture2D Bar => game.Pictures.Get("mark bar", 72, 72, static canvas =>
    {
        using var paint = new SKPaint { IsAntialias = true, Color = Frames.Skia(Palette.Ink), Style = SKPaintStyle.Stroke, StrokeWidth = 17 };
        Draw();
        (paint.Color, paint.StrokeWidth) = (SKColors.White, 9);
        Draw();

        void Draw()
        {
            canvas.DrawCircle(36, 36, 25, paint);
            canvas.DrawLine(18, 18, 54, 54, paint);
        }
    });
}
