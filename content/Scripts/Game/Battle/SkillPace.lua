-- Characters whose skills would take too long at the usual speed, and how many times faster they run.
return { [103] = 1.7, [104] = 1.5, [112] = 1.5, [114] = 2.4, [117] = 1.4, [120] = 1.4, [127] = 2.1, [129] = 1.5 }
