// Settings of this installation. Every one may be left out.
// They are described in the README, under "Settings of an installation".
globalThis.posSettings = {};
