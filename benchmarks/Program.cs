Console.WriteLine("Tolerance");
