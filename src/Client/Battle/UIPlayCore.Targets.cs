using Dorvane.Rules.Battle;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Dorvane.Client.Battle;

// Who can be chosen, and the mouse over the battlefield.
public sealed partial class UIPlayCore
{
    readonly List<Character> _targets = [], _group = [];
    FighterCard _card = null!;
    Character? _aimed, _pointed, _pressed, _sought;
    float _held, _markTime;
    bool _marksAllies;

    /// <summary>Marks everybody the skill can reach. Those it hits together are marked together.</summary>
    void ShowTargets(SkillCore.Skill skill)
    {
        var aim = Aim.Of(_fighter!, skill);
        ShowMarks([.. aim.Singles.Where(target => GetNeed(skill, target).Length == 0), .. aim.Group], aim.Group, skill.useOnSide != SkillCore.SideName.Enemy);
    }

    /// <summary>What the skill asks of a target that this one doesn't meet.</summary>
    string GetNeed(SkillCore.Skill skill, Character target) => skill.skillProcess.IsUseable(_fighter!, [target]);

    /// <summary>Why a skill is of no use now: the fighter can't, or nobody within reach meets what it asks.</summary>
    string GetRefusal(SkillCore.Skill skill)
    {
        var refusal = _player!.GetRefusal(_fighter!, skill);
        if (refusal.Length > 0) return refusal;
        var aim = Aim.Of(_fighter!, skill);
        if (aim.Count == 0) return "There is nobody whom this reaches now.";
        var needs = aim.Singles.ConvertAll(target => GetNeed(skill, target));
        return aim.Group.Count > 0 || needs.Contains("") ? "" : needs[0];
    }

    /// <summary>Marks those whom the choice of the moment can reach.</summary>
    void ShowChosenTargets()
    {
        _isPreview = false;
        var aimed = _aimed;
        if (_isMoving)
        {
            var partners = _player!.GetSwapPartners(_fighter!);
            ShowMarks(partners, partners, ally: true);
        }
        else if (_skill is { } skill) ShowTargets(skill);
        else ClearMarks();
        if (aimed is not null && _targets.Contains(aimed)) _aimed = aimed;
    }

    /// <summary>Whom the keys act on. While the mouse only looks at another skill, the marks are that skill's.</summary>
    Character? Aimed
    {
        get
        {
            if (_isPreview) ShowChosenTargets();
            return _aimed;
        }
    }

    /// <summary>Why nobody can do to this fighter what is chosen.</summary>
    string GetAimRefusal(Character target)
    {
        if (_isMoving) return "Only a team-mate next to this fighter can change places with it.";
        if (_skill is not { } skill) return "Choose a skill first.";
        var isEnemy = target.side != _fighter!.side;
        if (isEnemy != (skill.useOnSide == SkillCore.SideName.Enemy)) return isEnemy ? $"{skill.name} is for the own team." : $"{skill.name} is for enemies.";
        if (target == _fighter && skill.useOnSide == SkillCore.SideName.AllyNotSelf) return $"{skill.name} is for the others of the team.";
        if (target != _fighter && skill.useOnSide == SkillCore.SideName.Self) return $"{skill.name} is for the fighter itself.";
        if (isEnemy && target.IsHasBuff(Buff.BuffType.Stealth)) return "Nobody can aim at a fighter in stealth.";
        return GetNeed(skill, target) is { Length: > 0 } need ? need : $"{skill.name} doesn't reach this place.";
    }

    void ShowMarks(IReadOnlyList<Character> targets, IReadOnlyList<Character> group, bool ally)
    {
        ClearMarks();
        _targets.AddRange(targets.OrderBy(target => Math.Abs(target.positionInTeam)));
        if (!_isMoving) _group.AddRange(group);
        _marksAllies = ally;
        _aimed = _targets.FirstOrDefault();
    }

    void ClearMarks()
    {
        _targets.Clear();
        _group.Clear();
        _aimed = null;
    }

    void AimNext(int step)
    {
        if (Aimed is not { } aimed) return;
        var ordered = _targets.OrderBy(target => target.Position.X).ToList();
        _aimed = ordered[(ordered.IndexOf(aimed) + step + ordered.Count) % ordered.Count];
    }

    public void ShowCard(Character? fighter, Buff? sign = null) => _card.Show(fighter is null ? null : _world.Find(fighter), sign);

    /// <summary>Hover shows who somebody is, a click chooses, and holding the button opens the details.</summary>
    void PointAtFighters(float seconds)
    {
        _markTime += seconds;
        var place = _game.Input.Position;
        var isFree = !_game.Screen.IsPointerOverWidget && !_game.Screen.HasPopup;
        var found = isFree ? _world.FighterAt(place, _targets) : null;
        if (found != _pointed)
        {
            _pointed = found;
            if (found is not null && _targets.Contains(found))
            {
                _aimed = found;
                _game.Sound.PlaySFX("Button_Hover");
            }
        }
        // The order's faces show who is who on the field.
        _sought = _game.Screen.HasPopup ? null : _order.FighterAt(place);
        var (signed, sign) = isFree ? _world.SignAt(place) : default;
        // While something is announced or somebody acts, the place over the heads belongs to that.
        if (_isActing || _actionStrip.Visible || _banner.Visible) ShowCard(null);
        else if (IsOpen && !_game.Screen.HasPopup && Enum.TryParse<Buff.BuffType>(_skillText.PointedLink, out var named))
            _card.Explain(BuffKind.Of(named), new(place.X, PlaceOf(_panel).Y));
        else ShowCard(_sought ?? signed ?? _pointed, sign);
        PressFighter(seconds);
    }

    void PressFighter(float seconds)
    {
        if (_game.Input.WasPressed) (_pressed, _held) = (_pointed, 0);
        // Whoever slides off, or opens a window, has let go.
        if (_pressed != _pointed) _pressed = null;
        if (_pressed is not { } pressed) return;
        _held += seconds;
        if (_held < SkillButton.HoldTime && !_game.Input.WasReleased) return;
        _pressed = null;
        if (_held >= SkillButton.HoldTime) new FighterDetail(_game, pressed).Open();
        else if (_player is null) return;
        else if (_targets.Contains(pressed)) Confirm(pressed);
        else Refuse(GetAimRefusal(pressed));
    }

    /// <summary>Rings at the feet and arrows over the heads.</summary>
    public void DrawMarks(SpriteBatch sprites)
    {
        _world.Rings.Clear();
        if (_sought is not null && _world.Find(_sought) is { } sought) _world.Rings.Add((sought, Palette.Paper * .8f, 1.15f));
        if (_turn is not null && _world.Find(_turn) is { } acting) _world.Rings.Add((acting, Palette.Gold, 1.05f));
        if (_player is null || _isActing) return;
        var color = _marksAllies ? new Color(110, 235, 140) : new Color(255, 96, 84);
        var arrow = _game.Pictures.Get("mark arrow", 90, 80, static canvas =>
        {
            using var shape = SKPath.ParseSvgPathData("M10 8 L80 8 L45 72 Z");
            using var paint = new SKPaint { IsAntialias = true, Color = Frames.Skia(Palette.Ink), Style = SKPaintStyle.StrokeAndFill, StrokeWidth = 12, StrokeJoin = SKStrokeJoin.Round };
            canvas.DrawPath(shape, paint);
            paint.Style = SKPaintStyle.Fill;
            paint.Color = SKColors.White;
            canvas.DrawPath(shape, paint);
        });
        sprites.Begin(samplerState: SamplerState.LinearClamp);
        var together = _aimed is not null && _group.Contains(_aimed);
        foreach (var target in _targets)
        {
            if (_world.Find(target) is not { } body) continue;
            var isAimed = target == _aimed || together && _group.Contains(target);
            _world.Rings.Add((body, color * (isAimed ? 1 : .55f), isAimed ? 1.08f + .05f * MathF.Sin(_markTime * 8) : .95f));
            var bob = isAimed ? 10 * MathF.Sin(_markTime * 7) : 0;
            sprites.Draw(arrow, new Vector2(body.Feet.X, body.Place.Top - 26 + bob), null, isAimed ? color : color * .6f, 0, new Vector2(45, 72), isAimed ? .82f : .52f, SpriteEffects.None, 0);
        }
        sprites.End();
    }
}
