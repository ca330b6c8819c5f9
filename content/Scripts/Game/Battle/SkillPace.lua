-- Characters whose skills would take too long at the usual speed, and how many times faster they run.
return { [103] = 1.5, [104] = 1.5, [114] = 2, [120] = 1.4, [127] = 1.8, [129] = 1.5 }
