/*
 * Defines how JSON tables become records. TableFormat holds the strict options and the root types
 * for the System.Text.Json source generator, while PairConverter reads records written as
 * two-element arrays: it checks the shape and leaves the meaning of the elements to the record's
 * own From.
 */
namespace Tolerance;

/// <summary>Base of every table's root object.</summary>
public abstract record Table
{
    /// <summary>A remark for the designers who edit the file.</summary>
    public string? About { get; init; }
}

/// <summary>A record serialized as a two-element array.</summary>
public interface IPair<TSelf> where TSelf : IPair<TSelf>
{
    /// <summary>
    /// An implementation may let the exceptions of the JsonElement getters escape, because
    /// PairConverter translates them.
    /// </summary>
    static abstract TSelf From(JsonElement first, JsonElement second);
}

public sealed class PairConverter<T> : JsonConverter<T> where T : IPair<T>
{
    public override T Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
    {
        // ParseValue consumes the whole value and leaves the reader on its last token, where the
        // serializer expects a converter to stop.
        JsonElement pair = JsonElement.ParseValue(ref reader);
        if (pair.ValueKind != JsonValueKind.Array || pair.GetArrayLength() != 2) throw new JsonException("Expected an array of two values");
        // GetInt32, for example, throws InvalidOperationException on a string and FormatException
        // on 1.5. As a JsonException the failure counts as bad JSON, and the serializer can add
        // the path to it.
        try { return T.From(pair[0], pair[1]); }
        catch (Exception e) when (e is InvalidOperationException or FormatException) { throw new JsonException(e.Message, e); }
    }

    public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) =>
        throw new NotSupportedException("Tables are read-only");
}

/// <summary>Strict on purpose: a misspelt, missing or duplicate member is an error with its JSON path.</summary>
[JsonSourceGenerationOptions(
    PropertyNameCaseInsensitive = true,
    UseStringEnumConverter = true,
    UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
    RespectNullableAnnotations = true,
    RespectRequiredConstructorParameters = true,
    AllowDuplicateProperties = false,
    GenerationMode = JsonSourceGenerationMode.Metadata)]
[JsonSerializable(typeof(GunTable))]
[JsonSerializable(typeof(GunLevelTable))]
[JsonSerializable(typeof(EngagementTable))]
[JsonSerializable(typeof(PartKit))]
[JsonSerializable(typeof(SharedPartTable))]
[JsonSerializable(typeof(CamoTable))]
[JsonSerializable(typeof(ReticleTable))]
[JsonSerializable(typeof(CrateTable))]
[JsonSerializable(typeof(ExchangeTable))]
[JsonSerializable(typeof(FeaturedTable))]
[JsonSerializable(typeof(MedalTable))]
[JsonSerializable(typeof(LuckyBoxDataAsset))]
[JsonSerializable(typeof(RackTable))]
[JsonSerializable(typeof(WalletTable))]
[JsonSerializable(typeof(ProfileTable))]
[JsonSerializable(typeof(CalendarTable))]
[JsonSerializable(typeof(MissionTable))]
[JsonSerializable(typeof(AchievementsList))]
[JsonSerializable(typeof(TextTable))]
[JsonSerializable(typeof(ContestTable))]
[JsonSerializable(typeof(WeeklyEventTable))]
[JsonSerializable(typeof(DuelTable))]
[JsonSerializable(typeof(PopulationTable))]
internal sealed partial class TableFormat : JsonSerializerContext;
