/*
 * Trades an identity token for an access token at one endpoint, then posts that token to a second
 * endpoint to end the sign-in. Revoke runs the two requests in order over one HttpClient, and
 * sends the second only if the first yields a token. Post turns refusals and network failures into
 * null, which reaches the caller of Revoke as false.
 */
using System.Text.Json;

namespace Tolerance.Game.Online;

/// <summary>
/// Revokes the Apple sign-in of a deleted account. Does nothing unless both endpoints are configured. Tokens and response bodies are never logged.
/// </summary>
public sealed class AppleTokens(OnlineSettings settings, HttpMessageHandler? handler = null)
{
    /// <summary>Exchanges the identity token for one that can be revoked, and revokes it. False if that did not work.</summary>
    public async Task<bool> Revoke(string identityToken)
    {
        if (settings.appleTokenEndpoint.Length == 0 || settings.appleRevokeEndpoint.Length == 0) return false;
        // The 15 seconds apply to each request, so both steps together can take about 30.
        using var http = new HttpClient(handler ?? new SocketsHttpHandler()) { Timeout = TimeSpan.FromSeconds(15) };
        return await GetAppleRefreshToken(http, identityToken) is { } token && await RevokeUserToken(http, identityToken, token);
    }

    private async Task<string?> GetAppleRefreshToken(HttpClient http, string identityToken) =>
        ReadAccessToken(await Post(http, settings.appleTokenEndpoint, new()
        {
            ["client_id"] = settings.bundleIdentifier, ["client_secret"] = identityToken, ["grant_type"] = "authorization_code",
        }));

    /// <summary>
    /// An empty body still counts as success: Post returns null only for a failure, and the
    /// answer's content is not examined here.
    /// </summary>
    private async Task<bool> RevokeUserToken(HttpClient http, string identityToken, string token) => await Post(http, settings.appleRevokeEndpoint, new()
    {
        ["client_id"] = settings.bundleIdentifier, ["client_secret"] = identityToken, ["token"] = token, ["token_type_hint"] = "",
    }) is not null;

    private static async Task<string?> Post(HttpClient http, string address, Dictionary<string, string> fields)
    {
        // Logs name just the last path segment: an address ending in /auth/revoke appears as
        // revoke.
        string name = address[(address.LastIndexOf('/') + 1)..];
        try
        {
            using var form = new FormUrlEncodedContent(fields);
            using HttpResponseMessage response = await http.PostAsync(address, form);
            if (response.IsSuccessStatusCode) Log.Info($"{name}:\nReceived: status {(int)response.StatusCode}");
            else Log.Warning($"{name}: HTTP Error: {(int)response.StatusCode}");
            return response.IsSuccessStatusCode ? await response.Content.ReadAsStringAsync() : null;
        }
        catch (Exception exception) when (exception is HttpRequestException or OperationCanceledException)
        {
            // A timeout arrives here too, as a TaskCanceledException.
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
            // Text that is not JSON, a root that is not an object and an access_token of another
            // type, such as a number, all count as no token.
            return null;
        }
    }
}
