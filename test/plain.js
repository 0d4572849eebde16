// A worker that first gives back its memory, piece by piece, takes longer than the run waits for its end.
if (process.connected) process.once('exit', () => process.kill(process.pid, 'SIGKILL'));

/** The environment of tests that need neither a phone nor a school. */
module.exports = require('jest-environment-node').TestEnvironment;
