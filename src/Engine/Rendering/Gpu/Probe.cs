namespace Tolerance.Engine.Gpu;
internal static unsafe class Probe {
 static readonly Dictionary<string,double> best=[]; static TimeSpan last; static readonly bool on=Environment.GetEnvironmentVariable("PROBE")!=null;
 public static void Start(){ if(!on)return; Gl.Finish(); last=System.Diagnostics.Process.GetCurrentProcess().TotalProcessorTime; t=System.Diagnostics.Stopwatch.GetTimestamp(); }
 static long t; static readonly Dictionary<string,List<double>> wall=[];
 public static void Mark(string n){ if(!on)return; Gl.Finish(); var c=System.Diagnostics.Process.GetCurrentProcess().TotalProcessorTime; var ms=(c-last).TotalMilliseconds; var w=System.Diagnostics.Stopwatch.GetElapsedTime(t).TotalMilliseconds; if(!wall.TryGetValue(n,out var l)) wall[n]=l=[]; l.Add(w); best[n]=Math.Min(best.GetValueOrDefault(n,1e9),ms); Start(); }
 public static void Print(){ if(!on)return; foreach(var (n,l) in wall){ l.Sort(); Console.WriteLine($"{n,-12} best {l[0]:0.0} median {l[l.Count/2]:0.0} wall, mincpu {best[n]:0.0}"); } }
}
