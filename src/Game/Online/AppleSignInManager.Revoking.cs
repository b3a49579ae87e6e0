using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Tolerance.Game.Online;

/// <summary>
/// Revokes the sign-in of a deleted account. Does nothing unless both endpoints are configured. Tokens and response bodies are never logged.
/// </summary>
public sealed partial class AppleSignInManager
{
    /// <summary>The connection to Apple; null for the default one.</summary>
    internal HttpMessageHandler? connection;

    /// <summary>Exchanges the identity token for one that can be revoked, and revokes it. False if that did not work.</summary>
    internal async Task<bool> GetAppleRefreshToken(string identityToken)
    {
        OnlineSettings settings = Backend.settings;
        if (settings.appleTokenEndpoint.Length == 0 || settings.appleRevokeEndpoint.Length == 0) return false;
        string? answer = await Post(settings.appleTokenEndpoint,
            new RefeshTokenData(settings.bundleIdentifier, identityToken, "authorization_code"), AppleJson.Default.RefeshTokenData);
        return ReadAccessToken(answer) is { } token && await RevokeUserToken(identityToken, token);
    }

    private async Task<bool> RevokeUserToken(string identityToken, string refreshingToken) => await Post(Backend.settings.appleRevokeEndpoint,
        new RevokeAppleData(Backend.settings.bundleIdentifier, identityToken, refreshingToken, ""), AppleJson.Default.RevokeAppleData) is not null;

    /// <summary>Posts a record as a form, with a field for each member.</summary>
    private async Task<string?> Post<T>(string address, T record, JsonTypeInfo<T> typeInfo)
    {
        string name = address[(address.LastIndexOf('/') + 1)..];
        try
        {
            using var http = new HttpClient(connection ?? new SocketsHttpHandler(), disposeHandler: connection is null) { Timeout = TimeSpan.FromSeconds(15) };
            using var form = new FormUrlEncodedContent(JsonSerializer.SerializeToNode(record, typeInfo)!.AsObject()
                .Select(static field => KeyValuePair.Create(field.Key, (string)field.Value!)));
            using HttpResponseMessage response = await http.PostAsync(address, form);
            if (response.IsSuccessStatusCode) Log.Info($"{name}:\nReceived: status {(int)response.StatusCode}");
            else Log.Warning($"{name}: HTTP Error: {(int)response.StatusCode}");
            return response.IsSuccessStatusCode ? await response.Content.ReadAsStringAsync() : null;
        }
        catch (Exception exception) when (exception is HttpRequestException or OperationCanceledException)
        {
            Log.Warning($"{name}: Error: {exception.Message}");
            return null;
        }
    }

    private static string? ReadAccessToken(string? answer)
    {
        if (answer is null) return null;
        try
        {
            using JsonDocument json = JsonDocument.Parse(answer);
            return json.RootElement.TryGetProperty("access_token", out JsonElement token) ? token.GetString() : null;
        }
        catch (Exception exception) when (exception is JsonException or InvalidOperationException)
        {
            return null;
        }
    }
}

/// <summary>The request for a token that can be revoked. The members are the form's fields.</summary>
internal sealed record RefeshTokenData(string client_id, string client_secret, string grant_type);

/// <summary>The request to revoke a token.</summary>
internal sealed record RevokeAppleData(string client_id, string client_secret, string token, string token_type_hint);

[JsonSerializable(typeof(RefeshTokenData))]
[JsonSerializable(typeof(RevokeAppleData))]
internal sealed partial class AppleJson : JsonSerializerContext;
