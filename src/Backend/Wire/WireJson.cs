using System.Text.Json;
using System.Text.Json.Serialization;

namespace Tolerance.Backend.Wire;

/// <summary>The wire's JSON: member names as they stand in the types, absent values left out.</summary>
[JsonSourceGenerationOptions(DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull, NumberHandling = JsonNumberHandling.AllowReadingFromString)]
[JsonSerializable(typeof(Dictionary<string, string>))]
[JsonSerializable(typeof(JsonElement))]
[JsonSerializable(typeof(CatalogItem))]
[JsonSerializable(typeof(ExecuteCloudScriptRequest))]
[JsonSerializable(typeof(ExecuteCloudScriptResult))]
[JsonSerializable(typeof(ItemInstance))]
[JsonSerializable(typeof(List<ItemInstance>))]
public sealed partial class WireJson : JsonSerializerContext;
