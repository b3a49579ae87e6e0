/*
 * Turns saved builds into objects and back without letting one broken gun slot spoil its rack.
 * Read parses a whole document and reports failure through a message instead of an exception.
 * GunSlotFormat handles a single slot: it takes the slot's JSON as a unit, then parses the gun,
 * its parts and its reticle through the metadata in SavedBuildFormat.Default. If one of them
 * fails, the slot keeps its raw text in damagedText, and Write puts that text back.
 */
using System.Text.Json.Serialization.Metadata;

namespace Tolerance;

/// <summary>JSON format of saved builds: nulls are written, unknown members ignored, and missing ones keep their defaults.</summary>
[JsonSourceGenerationOptions(IncludeFields = true, GenerationMode = JsonSourceGenerationMode.Metadata)]
[JsonSerializable(typeof(GunRackData))]
[JsonSerializable(typeof(GunSlotData))]
[JsonSerializable(typeof(GunSaveData))]
[JsonSerializable(typeof(GunPartSaveData))]
[JsonSerializable(typeof(ReticleSavePack))]
internal sealed partial class SavedBuildFormat : JsonSerializerContext
{
    public static T? Read<T>(string json, JsonTypeInfo<T> type, out string problem) where T : class
    {
        // Stays in place when the text is the JSON literal null, which deserializes to null
        // without throwing.
        problem = "There is nothing saved";
        try { if (JsonSerializer.Deserialize(json, type) is { } read) { problem = ""; return read; } }
        catch (JsonException e) { problem = e.Message; }
        return null;
    }
}

/// <summary>Parses each slot separately, so that a damaged one doesn't affect the others and survives a save of its rack.</summary>
internal sealed class GunSlotFormat : JsonConverter<GunSlotData>
{
    public override GunSlotData Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
    {
        // Consumes the whole slot before its contents are examined, so the reader stands at the
        // slot's end even if parsing fails below. Broken JSON syntax throws here, outside the try,
        // and fails the entire read.
        JsonElement text = JsonElement.ParseValue(ref reader);
        var slot = new GunSlotData();
        try
        {
            if (text.ValueKind != JsonValueKind.Object) throw new JsonException("A saved gun must be a JSON object");
            // The field name is also the JSON key, so renaming the field would orphan existing
            // saves.
            if (text.TryGetProperty(nameof(slot.gunSaveData), out JsonElement gun)) slot.gunSaveData = gun.Deserialize(SavedBuildFormat.Default.GunSaveData);
            if (text.TryGetProperty(nameof(slot.gunPartData), out JsonElement parts))
                slot.gunPartData = parts.Deserialize(SavedBuildFormat.Default.GunPartSaveData);
            if (text.TryGetProperty(nameof(slot.recticleSavePack), out JsonElement reticle))
                slot.recticleSavePack = reticle.Deserialize(SavedBuildFormat.Default.ReticleSavePack);
        }
        catch (JsonException) { slot.damagedText = text.GetRawText(); }
        return slot;
    }

    public override void Write(Utf8JsonWriter writer, GunSlotData slot, JsonSerializerOptions options)
    {
        // While damagedText is set, the other fields are not written, so changes to them are lost.
        if (slot.damagedText is { } damaged) { writer.WriteRawValue(damaged); return; }
        writer.WriteStartObject();
        writer.WritePropertyName(nameof(slot.gunSaveData));
        JsonSerializer.Serialize(writer, slot.gunSaveData, SavedBuildFormat.Default.GunSaveData);
        writer.WritePropertyName(nameof(slot.gunPartData));
        JsonSerializer.Serialize(writer, slot.gunPartData, SavedBuildFormat.Default.GunPartSaveData);
        writer.WritePropertyName(nameof(slot.recticleSavePack));
        JsonSerializer.Serialize(writer, slot.recticleSavePack, SavedBuildFormat.Default.ReticleSavePack);
        writer.WriteEndObject();
    }
}
