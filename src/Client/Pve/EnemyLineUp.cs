using Dorvane.Art.Figures;
using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Stages;

namespace Dorvane.Client.Pve;

/// <summary>
/// The enemies of a stage: each kind once, in the order of their waves. Bosses are the largest.
/// If there are many, only those of the last wave are shown in full. Above them are the faces and names of all others.
/// Clicking an enemy shows its details, unless the enemies are secret.
/// </summary>
sealed class EnemyLineUp : Panel
{
    const int Wide = 896, High = 768, Most = 4, Plate = 46, Gap = 10;

    /// <summary>Up to this number of other enemies, their faces are large. If there are more, small ones share several rows.</summary>
    const int MostLarge = 4, Face = 76, SmallFace = 44, FaceGap = 20;

    /// <summary>The height of the enemies, which is that of the player's fighters, and how much taller a boss or a single enemy is, if there is room.</summary>
    const float Tall = 470, BossTall = 1.3f, LonelyTall = 1.45f;

    /// <summary>The smallest scale for enemies that would otherwise overlap.</summary>
    const float Smallest = .84f;

    /// <summary>The colour of secret enemies.</summary>
    static readonly Color Dark = new(40, 27, 60);

    /// <summary>The room at the sides of a name.</summary>
    const int SignEdge = 12;

    static readonly TextStyle SignStyle = TextStyles.Small with { Face = FontFace.Title, Color = Palette.Paper };

    readonly GameHost _game;
    readonly BaseStage _stage;
    readonly bool _isSecret;

    /// <param name="isSecret">The enemies are only seen as shapes, without names.</param>
    public EnemyLineUp(GameHost game, BaseStage stage, bool isSecret)
    {
        (_game, _stage, _isSecret, Width, Height) = (game, stage, isSecret, Wide, High);
        var (main, others) = Divide(stage);
        ShowMain(main, isSecret ? 0 : ShowOthers(others, stage.eventBlockList.Count - 1));
        if (isSecret) Widgets.Add(Sign("Nobody knows who else waits there.", 620).Centered().FromBottom());
    }

    /// <summary>Draws all enemies before the screen opens.</summary>
    public static Task Prepare(GameHost game, BaseStage stage, bool isSecret)
    {
        var (main, others) = Divide(stage);
        var faces = isSecret ? [] : others.Select(enemy => game.Films.PrepareFace(Cast.Introduce(stage, enemy), SizeOfFaces(others)));
        return Task.WhenAll([game.Films.Prepare((isSecret ? main : main.Concat(others)).Select(enemy => Cast.Introduce(stage, enemy))), .. faces]);
    }

    /// <summary>The enemies that are shown in full, and those with small pictures.</summary>
    static (List<StageMonster> Main, List<StageMonster> Others) Divide(BaseStage stage)
    {
        var kinds = KindsOf(stage).ToList();
        var last = stage.eventBlockList[^1].enemyList.Select(static enemy => enemy.monsterName).ToHashSet();
        var main = kinds.Count > Most ? kinds.FindAll(enemy => last.Contains(enemy.monsterName)) : kinds;
        return (main, [.. kinds.Except(main)]);
    }

    /// <summary>Each kind once, in the order of their waves. The leader of the last wave is shown as a boss.</summary>
    static IEnumerable<StageMonster> KindsOf(BaseStage stage)
    {
        var leader = Cast.FindLeader(stage);
        return stage.eventBlockList.SelectMany(static wave => wave.enemyList).GroupBy(static enemy => enemy.monsterName)
            .Select(static kind => kind.FirstOrDefault(static enemy => enemy.isBoss) ?? kind.First())
            .Select(enemy => enemy with { isBoss = enemy.isBoss || enemy.monsterID == leader });
    }

    static int SizeOfFaces(List<StageMonster> enemies) => enemies.Count > MostLarge ? SmallFace : Face;

    /// <summary>Shows the faces and names of the enemies before the last wave.</summary>
    /// <param name="waves">The number of waves before the last one.</param>
    /// <returns>The lower end of what is shown.</returns>
    int ShowOthers(List<StageMonster> enemies, int waves)
    {
        const int title = 30, edge = 8;
        if (enemies.Count == 0) return 0;
        var ui = _game.Ui;
        var when = waves switch { 1 => "WAVE 1", 2 => "WAVES 1 AND 2", _ => $"WAVES 1 TO {waves}" };
        var rows = new VerticalStackPanel { Spacing = 4 };
        var (row, used) = (new HorizontalStackPanel(), Wide);
        foreach (var enemy in enemies)
        {
            var face = Introduce(enemy, SizeOfFaces(enemies));
            var wide = face.Measure(Canvas.Bounds.Size).X + FaceGap;
            if (used + wide > Wide)
            {
                rows.Widgets.Add(row = new HorizontalStackPanel { Spacing = FaceGap });
                used = 2 * edge;
            }
            row.Widgets.Add(face);
            used += wide;
        }
        var strip = ui.Panel(ui.Frames.Strip, edge).At(0, title).FromRight().With(rows);
        strip.Padding = new(edge, edge, 2 * edge, edge);
        this.With(ui.Text($"ALSO IN {when}", TextStyles.SmallButton with { Size = 24 }).FromRight(6), strip);
        return title + strip.Measure(Canvas.Bounds.Size).Y;
    }

    /// <summary>The face and name of an enemy.</summary>
    Button Introduce(StageMonster enemy, int face) => Spot(enemy, new HorizontalStackPanel { Spacing = 6 }.With(
        new FaceView(_game, Cast.Introduce(_stage, enemy), face, mirrored: true, isRound: true),
        _game.Ui.Text(enemy.monsterName, TextStyles.Small with { Color = Palette.Paper, Size = face == Face ? TextStyles.Small.Size : 24 }).Middle()));

    /// <summary>Makes a picture or a name open the enemy's details.</summary>
    Button Spot(StageMonster enemy, Widget content)
    {
        var spot = _game.Ui.Spot(content, () => new FighterDetail(_game, Meet(enemy)) { IsMirrored = true, Look = Cast.Introduce(_stage, enemy) }.Open());
        spot.Tooltip = "Click to see what it can do";
        return spot;
    }

    /// <summary>An enemy as it enters the fight, with all that its wave adds to it.</summary>
    Character Meet(StageMonster enemy)
    {
        var wave = _stage.eventBlockList.FindIndex(wave => wave.enemyList.Exists(IsSame));
        var fight = new PlayCore(new() { Seed = _stage.Seed, Content = _game.Content, Team = [], Stage = _stage, StartAtWave = wave + 1 });
        return fight.player2.fighterList[_stage.eventBlockList[wave].enemyList.FindIndex(IsSame)];

        bool IsSame(StageMonster other) => (other.monsterName, other.HP) == (enemy.monsterName, enemy.HP);
    }

    /// <param name="enemies">The enemies to show in full.</param>
    /// <param name="top">The space above them.</param>
    void ShowMain(List<StageMonster> enemies, int top)
    {
        var floor = High - Plate - Gap;
        var figures = enemies.ConvertAll(enemy =>
        {
            var look = Cast.Introduce(_stage, enemy);
            var size = enemies.Count == 1 ? LonelyTall : enemy.isBoss ? BossTall : 1;
            var (width, height, aside) = SizeOf(look);
            return (enemy, look, width, height, aside, Size: Math.Min(size, (floor - top) / height));
        });
        // The floor is divided in proportion to the width of the enemies.
        var room = Wide / figures.Sum(static one => one.width * one.Size);
        var shrunk = Math.Clamp(room, Smallest, 1);
        // If there isn't room for the HP of all, only bosses show them.
        var tellsAll = figures.TrueForAll(one => NameWithHealth(one.enemy, (int)(one.width * one.Size * room)) != TitleOf(one.enemy));
        var left = 0f;
        foreach (var (enemy, look, width, height, aside, size) in figures)
        {
            var (wide, tall) = ((int)(width * size * room), (int)(Tall * size * shrunk));
            // Figures may cover each other a little, but the screen's edge must not cut any off.
            var middle = Math.Min(left + wide / 2f, Wide - width * size * shrunk / 2) - aside * size * shrunk;
            // Smaller enemies stand in front, so that a giant doesn't hide them.
            var view = new FighterView(_game, look, tall) { IsMirrored = true, IsShadow = _isSecret, Darkness = Dark };
            if (!_isSecret) view.Width = wide;
            Widget figure = _isSecret ? view : Spot(enemy, view);
            figure.ZIndex = -(int)(height * size);
            Widgets.Add(figure.At((int)middle - view.Width!.Value / 2, floor - tall));
            if (!_isSecret) Widgets.Add(Spot(enemy, Sign(tellsAll || enemy.isBoss ? NameWithHealth(enemy, wide) : TitleOf(enemy), wide - 8)).At((int)left + 4, floor + Gap));
            left += wide;
        }
    }

    /// <summary>The name of an enemy and its HP, if there is room for them. The same enemy has other HP in other stages, and in some waves.</summary>
    string NameWithHealth(StageMonster enemy, int wide)
    {
        var health = _stage.eventBlockList.SelectMany(static wave => wave.enemyList).Where(other => other.monsterName == enemy.monsterName).Select(static other => other.HP).ToList();
        var (least, most) = (health.Min(), health.Max());
        var told = $"{TitleOf(enemy)}  <size=24><color=quiet>{(least < most ? $"{least}-{most}" : most)} HP";
        return _game.Ui.Text(told, SignStyle with { Size = 24 }).Measure(Canvas.Bounds.Size).X > wide - 8 - SignEdge ? TitleOf(enemy) : told;
    }

    /// <summary>The name of an enemy, marked if it is a boss. Some names begin with "Boss" already.</summary>
    static string TitleOf(StageMonster enemy) =>
        !enemy.isBoss ? enemy.monsterName
        : enemy.monsterName.StartsWith("Boss ", StringComparison.Ordinal) ? $"<color=bad>{enemy.monsterName[..4]}</color>{enemy.monsterName[4..]}"
        : $"<color=bad>BOSS</color>  {enemy.monsterName}";

    /// <summary>The width and height of an enemy in the scale of the player's fighters, and how far its feet are from the middle of its picture.</summary>
    (float Width, float Height, float Aside) SizeOf(FigureLook look)
    {
        const float scale = Tall / (FigureFilm.Height * FighterView.Headroom);
        if (_game.Films.Get(look).At(FigurePose.OneFrameIdle, 0) is not { } frame) return (Tall / 2, Tall, 0);
        return (frame.Texture.Width * scale, frame.FootY * scale, (frame.FootX - frame.Texture.Width / 2f) * scale);
    }

    Panel Sign(string text, int width)
    {
        var ui = _game.Ui;
        var name = ui.Text(text, SignStyle).At(0, 3).Centered().Middle();
        // Long names get a smaller font.
        if (name.Measure(Canvas.Bounds.Size).X > width - SignEdge) name.Style = name.Style with { Size = 24 };
        return ui.Panel(ui.Frames.Strip, 6).Sized(width, Plate).With(name);
    }
}
