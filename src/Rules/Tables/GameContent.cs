using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;

namespace Dorvane.Rules.Tables;

/// <summary>
/// Skills, cards, artifacts and stones, which a server can change without a new version of the game.
/// Instances are immutable: each With… method returns a copy in which a text has replaced a whole table.
/// </summary>
public sealed record GameContent
{
    Dictionary<string, SkillCore.Skill> _skillById = [];
    Dictionary<int, Artifact> _artifactById = [];
    Dictionary<int, SpiritStone> _stoneById = [];

    GameContent() => Skills = SkillCore.BuiltIn;

    /// <summary>The content that is used until a server has sent its own.</summary>
    public static GameContent BuiltIn { get; } = new();

    /// <summary>The file of each table on a server, and how to read it. In this order, because some tables refer to earlier ones.</summary>
    public static IReadOnlyList<(string File, Func<GameContent, string, GameContent> Read)> Tables { get; } =
    [
        ("normalMove-data.csv", static (content, text) => content.WithMoves(text)),
        ("card-data.csv", static (content, text) => content.WithCards(text)),
        ("part-data.csv", static (content, text) => content.WithCardMapper(text)),
        ("artifact-data-2.csv", static (content, text) => content.WithArtifacts(text)),
        ("stone-data-2.csv", static (content, text) => content.WithStones(text)),
    ];

    /// <summary>In the order of the table. If several have the same id, the first one counts. <see cref="SkillCore.Skill.Clone"/> a skill before changing it.</summary>
    public IReadOnlyList<SkillCore.Skill> Skills
    {
        get;
        private init => (field, _skillById) = (value, value.DistinctBy(static skill => skill.ID).ToDictionary(static skill => skill.ID));
    }

    /// <summary>The skill of each body part; null until a server has sent the table.</summary>
    public IReadOnlyDictionary<int, string>? SkillOfPart { get; private init; }

    public IReadOnlyList<Card> Cards { get; private init; } = MasterCardData.defaultCards;

    /// <summary>The card of each body part.</summary>
    public IReadOnlyDictionary<int, int> CardOfPart { get; private init; } = new Dictionary<int, int>();

    public IReadOnlyList<Artifact> Artifacts
    {
        get;
        private init => (field, _artifactById) = (value, value.DistinctBy(static row => row.id).ToDictionary(static row => row.id));
    } = [];

    public IReadOnlyList<SpiritStone> Stones
    {
        get;
        private init => (field, _stoneById) = (value, value.DistinctBy(static row => row.id).ToDictionary(static row => row.id));
    } = [];

    public SkillCore.Skill? GetSkill(string id) => _skillById.GetValueOrDefault(id);
    public Artifact? GetArtifact(int item_id) => _artifactById.GetValueOrDefault(item_id);
    public SpiritStone? GetStone(int item_id) => _stoneById.GetValueOrDefault(item_id);

    /// <summary>The two cards of a class. The server's version of a card takes precedence over the built-in one.</summary>
    public List<Card> GetDefaultCards(int class_id) =>
        [.. (FighterClasses.Find(class_id)?.Cards ?? []).Select(id => Find(Cards, id) ?? Find(MasterCardData.defaultCards, id)).OfType<Card>()];

    public Card? GetCardOfPart(int part_id) => part_id != 0 && CardOfPart.TryGetValue(part_id, out var card) ? Find(Cards, card) : null;

    static Card? Find(IReadOnlyList<Card> cards, int id) => cards.FirstOrDefault(card => card.card_id == id);

    public GameContent WithSkills(IEnumerable<SkillCore.Skill> skills) => this with { Skills = [.. skills] };

    /// <summary>Sets the skills of the body parts, and the numbers of these skills.</summary>
    public GameContent WithMoves(string text)
    {
        var (moves, changed) = ContentTables.ReadMoves(text, this);
        return this with { SkillOfPart = moves, Skills = Replace(changed) };
    }

    public GameContent WithCards(string text)
    {
        var (cards, changed) = ContentTables.ReadCards(text, this);
        return this with { Cards = cards.Count > 0 ? cards : MasterCardData.defaultCards, Skills = Replace(changed) };
    }

    /// <summary>Sets the cards of the body parts.</summary>
    public GameContent WithCardMapper(string text) => this with { CardOfPart = ContentTables.ReadCardMapper(text) };

    public GameContent WithArtifacts(string text) => this with { Artifacts = ContentTables.ReadArtifacts(text) };

    public GameContent WithStones(string text) => this with { Stones = ContentTables.ReadStones(text) };

    /// <summary>The skills, with the changed ones in place of those with the same id.</summary>
    IReadOnlyList<SkillCore.Skill> Replace(Dictionary<string, SkillCore.Skill> changed) =>
        changed.Count == 0 ? Skills : [.. Skills.Select(skill => changed.GetValueOrDefault(skill.ID, skill))];
}
