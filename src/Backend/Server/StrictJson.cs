/*
 * Deserializes a body, then walks the result with the serializer's own type metadata to find
 * nulls.
 */
using System.Text.Json.Serialization.Metadata;

namespace Tolerance.Backend.Server;

/// <summary>Deserializes requests and rejects nulls in non-nullable members, naming the member in the error.</summary>
internal static class StrictJson
{
    public static T Read<T>(byte[] body, JsonTypeInfo<T> typeInfo)
    {
        // A body holding the JSON literal null deserializes to null and is rejected here.
        T request = JsonSerializer.Deserialize(body, typeInfo) ?? throw new JsonException("The body is empty");
        Check(request, typeInfo, "");
        return request;
    }

    private static void Check(object value, JsonTypeInfo typeInfo, string path)
    {
        foreach (JsonPropertyInfo member in typeInfo.Properties)
        {
            object? inner = member.Get?.Invoke(value);
            if (inner is null && !member.IsGetNullable) throw new JsonException($"{path}{member.Name} must not be null");
            // A string is also enumerable, as characters, so it is excluded by name.
            if (inner is not System.Collections.IEnumerable list || inner is string or System.Collections.IDictionary) continue;
            foreach (object? entry in list)
            {
                if (entry is null) throw new JsonException($"{path}{member.Name} must not hold a null");
                // Looks up the entry's runtime type; strings and numbers are not of Object kind
                // and end the descent. A null Name in an Items entry is reported as "Items.Name".
                if (typeInfo.Options.TryGetTypeInfo(entry.GetType(), out JsonTypeInfo? own) && own.Kind == JsonTypeInfoKind.Object)
                    Check(entry, own, $"{member.Name}.");
            }
        }
    }
}
