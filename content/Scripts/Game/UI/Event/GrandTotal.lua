return require("Game/UI/Event/EventPath").extend { id = require("Game/Lobby/Events").TOTAL }
