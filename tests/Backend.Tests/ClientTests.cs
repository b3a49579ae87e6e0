/*
 * Tests the client side of the backend: delivery of replies, sessions and their renewal, linked
 * identities, display names and injected faults. Calls on a Session return tasks that finish only
 * while the client is pumped; backend.Get takes such a task and returns its reply, and the first
 * test pumps by hand to observe the order. Time is simulated, so a session ends when a test moves
 * backend.UtcNow forward. The last test swaps the embedded backend for an HTTP transport with a
 * fake message handler and expects the same client behaviour.
 */
using System.Net;
using System.Text;
using Tolerance.Backend.Server;
using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Tests;

public sealed class ClientTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so accounts, clock and planned
    /// faults don't leak from one test to the next.
    /// </summary>
    private readonly TestBackend backend = new();

    public void Dispose() => backend.Dispose();

    [Fact]
    public void Responses_arrive_in_later_frames_and_in_order()
    {
        Session player = backend.LogIn();
        // Without latency, a Pump of zero time is enough to deliver whatever is waiting.
        backend.Faults.Latency = 0;
        var order = new List<string>();
        async Task Ask(string name)
        {
            await player.GetUserData();
            order.Add(name);
            // This request is made while Pump is delivering the first reply. It must wait for the
            // next Pump, or a handler that keeps asking could hold one frame forever.
            if (name == "first") _ = Ask("asked in an answer");
        }
        _ = Ask("first");
        _ = Ask("second");
        Assert.Empty(order);
        backend.Client.Pump(0);
        Assert.Equal(["first", "second"], order);
        backend.Client.Pump(0);
        Assert.Equal(3, order.Count);
    }

    [Fact]
    public void Concurrent_sessions_see_only_each_other_s_public_data()
    {
        Session ann = backend.LogIn("ann"), bob = backend.LogIn("bob");
        Assert.NotEqual(ann.PlayFabId, bob.PlayFabId);
        backend.Get(ann.UpdateUserData(new() { ["Rack_0"] = "{}", ["Old"] = "1" }));
        // A null value deletes its key, so this call publishes PVPEvent and removes Old in one
        // step. Rack_0 keeps the default permission.
        backend.Get(ann.UpdateUserData(new() { ["PVPEvent"] = "{\"a\":\"b\"}", ["Old"] = null }, UserDataPermission.Public));

        Assert.Equal(["PVPEvent"], backend.Get(bob.GetUserData(ann.PlayFabId)).Result!.Data.Keys);
        // Asking for a private key by name doesn't reveal it: Rack_0 is left out of the answer
        // without an error, and Single would throw if it were there.
        Assert.Equal("{\"a\":\"b\"}", backend.Get(bob.GetUserData(ann.PlayFabId, "PVPEvent", "Rack_0")).Result!.Data.Single().Value.Value);
        Assert.Equal(["PVPEvent", "Rack_0"], backend.Get(ann.GetUserData()).Result!.Data.Keys.Order());

        Session annAgain = backend.LogIn("ann");
        Assert.False(annAgain.NewlyCreated);
        Assert.True(backend.Get(ann.GetUserData()).Succeeded); // the older ticket stays valid

        // The login gets one code and no callback for further ones, which leaves this session
        // nothing to renew itself with.
        Session cat = backend.Get(backend.Client.LoginWithGooglePlayGamesServices(backend.Backend.SignIns.Issue(new("cat", "Cat")), true)).Result!;
        backend.UtcNow += TimeSpan.FromHours(25);
        // Both reads start before either is answered, so the two requests meet the ended session
        // together. Each must come back with PVPEvent and Rack_0.
        Task<Reply<GetUserDataResult>>[] reads = [ann.GetUserData(), ann.GetUserData()];
        Assert.All(reads, read => Assert.Equal(2, backend.Get(read).Result!.Data.Count)); // renewed automatically
        Assert.True(backend.Get(cat.GetUserData()).Error!.SessionEnded); // its auth code was single-use
    }

    [Fact]
    public void A_session_that_could_not_be_renewed_is_renewed_at_the_next_try()
    {
        string? Code() => backend.Backend.SignIns.Issue(new("cat", "Cat"));
        bool away = false;
        // The callback supplies a fresh code for renewal; null says that none can be had at the
        // moment.
        Session cat = backend.Get(backend.Client.LoginWithGooglePlayGamesServices(Code()!, true, () => Task.FromResult(away ? null : Code()))).Result!;
        backend.UtcNow += TimeSpan.FromHours(25);
        away = true;
        Assert.True(backend.Get(cat.GetUserData()).Error!.SessionEnded);
        away = false;
        // The earlier failure must not stick to the session: the callback is asked again and the
        // same Session object works on.
        Assert.True(backend.Get(cat.GetUserData()).Succeeded);
    }

    [Fact]
    public void Identities_open_one_account_each()
    {
        string Code(string who) => backend.Backend.SignIns.Issue(new(who, who));
        Assert.Equal(BackendErrorCode.AccountNotFound, backend.Get(backend.Client.LoginWithCustomID("nobody", createAccount: false)).Error!.Code);

        Session ann = backend.LogIn("ann"), bob = backend.LogIn("bob");
        // Linking uses the code up, so the login with the same code below is refused although the
        // identity behind it is known. The later steps issue a fresh code each time for that
        // reason.
        string code = Code("ann@test");
        Assert.True(backend.Get(ann.LinkGooglePlayGamesServicesAccount(code)).Succeeded);
        Assert.Equal(BackendErrorCode.InvalidGooglePlayGamesServerAuthCode,
            backend.Get(backend.Client.LoginWithGooglePlayGamesServices(code, true)).Error!.Code);
        // An account takes one Google identity and an identity belongs to one account, hence two
        // different errors: ann already has a link, while bob asks for an identity that ann holds.
        Assert.Equal(BackendErrorCode.AccountAlreadyLinked, backend.Get(ann.LinkGooglePlayGamesServicesAccount(Code("other"))).Error!.Code);
        Assert.Equal(BackendErrorCode.LinkedAccountAlreadyClaimed, backend.Get(bob.LinkGooglePlayGamesServicesAccount(Code("ann@test"))).Error!.Code);
        Assert.Equal(ann.PlayFabId, backend.Get(backend.Client.LoginWithGooglePlayGamesServices(Code("ann@test"), false)).Result!.PlayFabId);

        Assert.Equal(BackendErrorCode.CustomIdNotLinked, backend.Get(ann.UnlinkCustomID("bob")).Error!.Code);
        Assert.True(backend.Get(ann.UnlinkCustomID("ann")).Succeeded);
        // Once unlinked, the custom ID is free, and logging in with it opens a new account instead
        // of the old one.
        Assert.True(backend.LogIn("ann").NewlyCreated);
    }

    [Fact]
    public void Names_are_unique_and_decent()
    {
        Session ann = backend.LogIn("ann"), bob = backend.LogIn("bob");
        // Gives null on success, so the same helper serves both outcomes.
        BackendErrorCode? Rename(Session who, string name) => backend.Get(who.UpdateUserTitleDisplayName(name)).Error?.Code;
        // The surrounding spaces are trimmed before the name is stored, and the comparison for
        // uniqueness ignores case, as bob's attempt shows.
        Assert.Null(Rename(ann, " Quiet Otter "));
        Assert.Equal("Quiet Otter", backend.Get(bob.GetPlayerProfile(ann.PlayFabId)).Result!.PlayerProfile!.DisplayName);
        Assert.Equal(BackendErrorCode.NameNotAvailable, Rename(bob, "quiet otter"));
        Assert.Equal(BackendErrorCode.InvalidParams, Rename(bob, "Al"));
        Assert.Equal(BackendErrorCode.InvalidParams, Rename(bob, "Tab\tbed"));
        Assert.Equal(BackendErrorCode.ProfaneDisplayName, Rename(bob, "MisterSh1t"));
    }

    /// <summary>
    /// The true rows hide a word behind dots, repeated letters, digits or an accent. The false rows
    /// guard against overreach, as in Scunthorpe, where the letters merely occur inside a harmless
    /// word.
    /// </summary>
    [Theory]
    [InlineData("f.u.c.k you", true), InlineData("FUUUCK", true), InlineData("BigA55", true), InlineData("b1tch", true), InlineData("Enculé", true)]
    [InlineData("Scunthorpe", false), InlineData("Bassoon Class", false), InlineData("Cockpit Dickens", false), InlineData("Sussex", false),
        InlineData("as is 455", false), InlineData("", false)]
    public void Banned_words_are_found_through_their_disguises(string text, bool banned) => Assert.Equal(banned, ProfanityFilter.Contains(text));

    [Fact]
    public void Injected_faults_surface_as_ordinary_errors()
    {
        Session player = backend.LogIn();
        backend.Faults.Plan("GetUserData", FaultKind.Refuse, BackendErrorCode.InternalServerError);
        Assert.Equal(BackendErrorCode.InternalServerError, backend.Get(player.GetUserData()).Error!.Code);

        // The server carries out this write and only the answer is lost, so the client sees an
        // error although Kept is stored. The read below relies on that.
        backend.Faults.Plan("UpdateUserData", FaultKind.LoseResponse);
        Assert.Equal(BackendErrorCode.ConnectionError, backend.Get(player.UpdateUserData(new() { ["Kept"] = "yes" })).Error!.Code);
        // The update of two keys fails as a whole. Afterwards Kept must still be "yes", and Single
        // would throw if Torn had been saved.
        backend.Faults.FailingWrite = 1;
        Assert.False(backend.Get(player.UpdateUserData(new() { ["Torn"] = "1", ["Kept"] = "no" })).Succeeded);
        Assert.Equal("yes", backend.Get(player.GetUserData()).Result!.Data.Single().Value.Value);

        // Throttled requests are retried automatically, with backoff.
        backend.Faults.Plan("GetUserData", FaultKind.Refuse, BackendErrorCode.DataUpdateRateExceeded, times: 3);
        // The client has to outlast three refusals within one call; a lower limit on its retries
        // would break this.
        Assert.True(backend.Get(player.GetUserData()).Succeeded);
    }

    /// <summary>
    /// An unknown member in a good answer is ignored, and a well-formed error keeps its code. A
    /// body that isn't JSON, an empty one and no answer at all become ConnectionError.
    /// </summary>
    [Theory]
    [InlineData(200, """{"code":200,"status":"OK","data":{"PlayFabId":"AB12","SessionTicket":"t","NewlyCreated":true,"Unknown":[1]}}""", null)]
    [InlineData(400, """{"code":400,"status":"BadRequest","error":"AccountNotFound","errorCode":1001,"errorMessage":"User not found","errorDetails":{"CustomId":["unknown"]}}""", BackendErrorCode.AccountNotFound)]
    [InlineData(502, "<html>Bad Gateway</html>", BackendErrorCode.ConnectionError)]
    [InlineData(200, "", BackendErrorCode.ConnectionError)]
    [InlineData(0, "", BackendErrorCode.ConnectionError)]
    public async Task A_hosted_title_is_reached_by_the_same_client(int status, string body, BackendErrorCode? expected)
    {
        var service = new FakeService { Status = status, Body = body };
        using var client = new BackendClient(new HttpTransport("AB123", service), "AB123");
        Task<Reply<Session>> login = client.LoginWithCustomID("device", createAccount: true);
        // The reply reaches the task only through Pump, so awaiting login without this loop would
        // never end.
        Assert.True(SpinWait.SpinUntil(() => { client.Pump(0.01); return login.IsCompleted; }, TimeSpan.FromSeconds(20)));

        Reply<Session> reply = await login;
        Assert.Equal(expected, reply.Error?.Code);
        Assert.Equal(expected is null ? "AB12" : null, reply.Result?.PlayFabId);
        Assert.Equal("https://ab123.playfabapi.com/Client/LoginWithCustomID", service.Address);
        // This compares raw text, so the order of the members in the request matters too.
        Assert.Equal("""{"CustomId":"device","TitleId":"AB123","CreateAccount":true}""", service.Sent);
    }

    private sealed class FakeService : HttpMessageHandler
    {
        /// <summary>
        /// Zero stands for no answer at all: SendAsync then throws.
        /// </summary>
        public int Status { get; init; }
        public string Body { get; init; } = "";
        public string? Address { get; private set; }
        public string? Sent { get; private set; }

        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellation)
        {
            // The request is recorded before the failure, so address and body can be checked in
            // the case without an answer too.
            Address = request.RequestUri!.ToString();
            Sent = await request.Content!.ReadAsStringAsync(cancellation);
            if (Status == 0) throw new HttpRequestException("no route");
            return new((HttpStatusCode)Status) { Content = new StringContent(Body, Encoding.UTF8, "application/json") };
        }
    }
}
