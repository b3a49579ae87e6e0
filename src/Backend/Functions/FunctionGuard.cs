using Tolerance.Backend.Server;

namespace Tolerance.Backend.Functions;

/// <summary>Wraps every cloud function: a "playerID" argument must be the caller's, and a "requestId" makes the call idempotent.</summary>
internal static class FunctionGuard
{
    public static CloudFunction Around(string name, CloudFunction function) => context =>
    {
        context.Arguments.Claims("playerID", context.Player);
        return RepeatedCalls.Once(context.Player, name, context.Arguments.OptionalText("requestId"), () => function(context));
    };
}
