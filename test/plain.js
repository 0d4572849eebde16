// Killed at its end: a worker that frees its memory first takes longer than Jest waits.
if (process.connected) process.once('exit', () => process.kill(process.pid, 'SIGKILL'));

/** The environment of tests that need neither a phone nor a school. */
module.exports = require('jest-environment-node').TestEnvironment;
