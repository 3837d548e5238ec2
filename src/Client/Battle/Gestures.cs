using Dorvane.Art.Figures;
using Dorvane.Client.Battle.Bodies;

namespace Dorvane.Client.Battle;

/// <summary>What fighters do besides acting: they threaten, spar, rejoice, and come and go. It never interrupts a fighter who acts or lies on the floor.</summary>
public static class Gestures
{
    extension(FighterBody body)
    {
        bool IsFree => body is { IsActing: false, IsDown: false, HasLeft: false };

        /// <summary>Taunts the enemies.</summary>
        public void Threaten()
        {
            if (body.IsFree && body.Figure.Pose != FigurePose.Taunt) body.Figure.Animation.Play(FigurePose.Taunt);
        }

        /// <summary>Strikes at the air, to keep warm.</summary>
        public void Spar()
        {
            if (body.IsFree) body.Striker.Strike(body.Striker.CommonBlow, FighterBody.SparTime, FighterBody.SparTime);
        }

        /// <summary>Steps up to the opponent, so that their fists meet.</summary>
        public void Greet()
        {
            if (!body.IsFree) return;
            body.Posture.Push(-230);
            body.Spar();
        }

        /// <summary>Lets the fighter lose its weapon with the blow that <see cref="StrikeInVain"/> begins.</summary>
        public void PrepareToStrikeInVain() => body.Weapon.PrepareToLose(body.Striker.CommonBlow);

        /// <summary>Steps up to strike, and only then notices its empty or bound hands.</summary>
        public void StrikeInVain()
        {
            body.Greet();
            body.World.After(FighterBody.SparTime, () =>
            {
                body.Posture.Refuse();
                body.Texts.Speak(body.Figure.Look.IsArmed ? "Huh? Where's my weapon?!" : "Huh? My hands are tied!");
                body.World.Game.Sound.PlaySFX("GAME_MISS");
            });
        }

        public void Bow()
        {
            if (body.IsFree) body.Posture.Bow(FighterBody.BowTime);
        }

        /// <summary>Jumps once: a team-mate has struck a great blow.</summary>
        public void Rejoice()
        {
            if (body.IsFree) body.Mood.Rejoice();
        }

        /// <summary>Shrinks back at a blow against a team-mate.</summary>
        public void Flinch()
        {
            if (body.IsFree) body.Posture.Push(26, .07f);
        }

        /// <summary>Gives ground and looks at its leader, who has fallen.</summary>
        public void ShrinkBack(FighterBody leader)
        {
            if (!body.IsFree) return;
            if ((leader.Ground.X - body.Ground.X) * body.Away > 0) body.LookBack();
            body.Posture.Push(150, .14f);
            body.World.Films.Play("dust", body);
        }

        /// <summary>Turns round for a moment, because something is behind it.</summary>
        public void LookBack()
        {
            if (body.IsFree) body.Posture.LookBack(1.5f);
        }

        /// <summary>Hops because the floor shakes.</summary>
        public void Toss(float height)
        {
            if (body.IsDown || body.HasLeft) return;
            body.Posture.Squash = .1f;
            body.Posture.Hop(height);
            body.World.Films.Play("dust", body);
        }

        /// <summary>Shows a word above the fighter that is neither gain nor harm.</summary>
        public void Tell(string text) => body.Texts.Popup(text, BattleText.Trait);

        /// <summary>Storms onto the field, and threatens the others there.</summary>
        public void BreakIn()
        {
            body.Footing.Elsewhere = null;
            body.Figure.Animation.Play(FigurePose.Walk);
            body.World.After(Footing.CrossingTime, body.Threaten);
        }

        /// <summary>Gets up from where the fighter has fallen, with a new body and no HP yet. The old body disappears.</summary>
        /// <param name="after">How long it lies there before.</param>
        public void RiseFrom(FighterBody fallen, float after)
        {
            body.Fall.LieLike(fallen.Fall, after);
            body.Footing.Place(fallen.Ground);
            body.Bars.Clear();
            fallen.HasLeft = true;
            fallen.Picture.Vanish();
            body.World.Films.Stop(fallen);
        }
    }
}
