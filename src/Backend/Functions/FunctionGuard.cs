using Tolerance.Backend.Server;

namespace Tolerance.Backend.Functions;

/// <summary>What holds for every function: a "playerID" in the arguments must be the caller's own, and a "requestId" makes it count once.</summary>
internal static class FunctionGuard
{
    public static CloudFunction Around(string name, CloudFunction function) => context =>
    {
        context.Arguments.Claims("playerID", context.Player);
        return RepeatedCalls.Once(context.Player, name, context.Arguments.OptionalText("requestId"), () => function(context));
    };
}
