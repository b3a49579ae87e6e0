using Tolerance.Backend.Server;

namespace Tolerance.Backend.Functions;

/// <summary>Wraps every cloud function: a "playerID" argument must be the caller's, and a "requestId" makes the call idempotent.</summary>
internal static class FunctionGuard
{
    public static CloudFunction Wrap(string name, CloudFunction function) => context =>
    {
        context.Arguments.RequireCaller("playerID", context.Player);
        return IdempotencyCache.Once(context.Player, name, context.Arguments.OptionalText("requestId"), () => function(context));
    };
}
