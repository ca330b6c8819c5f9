-- Ended by the server's word, in the same way.
return require("Game/Battle/States/SurrenderEndState")
