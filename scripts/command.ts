// What the commands of package.json share: a port of their own, and an end that leaves nothing running.
import { type SpawnOptions, spawn } from 'node:child_process';
import { type AddressInfo, createServer } from 'node:net';
import { setPriority } from 'node:os';

/** The port if nobody uses it; any free one for 0. */
export const freePort = (wanted = 0) =>
  new Promise<number>((resolve, reject) => {
    const probe = createServer().on('error', reject);
    probe.listen(wanted, () => {
      const { port } = probe.address() as AddressInfo;
      probe.close(() => resolve(port));
    });
  });

/** The port that PORT names, or 8080. */
export async function askedPort(command: string) {
  const asked = process.env.PORT || '8080';
  return freePort(Number(asked)).catch(async ({ code }) => {
    const reason =
      code === 'ERR_SOCKET_BAD_PORT'
        ? `${asked} is no port, which is a number up to 65535`
        : `Port ${asked} is not free`;
    throw new Error(`${reason}. Choose another one: PORT=${await freePort()} ${command}`);
  });
}

/** For the end of a command: one sentence instead of a stack, and an exit code that tells. */
export function stop(error: Error) {
  console.error(error.message);
  process.exit(1);
}

/** Starts another Node program, which ends with this one at the latest. */
export function run(args: string[], options: SpawnOptions) {
  const child = spawn(process.execPath, args, options);
  const end = () => child.kill();
  process.once('exit', end);
  return child.once('close', () => process.off('exit', end));
}
type Work = SpawnOptions & {
  /** leaves the processors to others as long as they need them */
  givesWay?: boolean;
};

/** The same to its end: how it went, and what it said. */
export async function outcome(args: string[], { givesWay = false, ...options }: Work = {}) {
  const child = run(args, { ...options, stdio: ['ignore', 'pipe', 'pipe'] });
  // A third of the usual share: with less, tests would wait in vain.
  if (givesWay && child.pid) setPriority(child.pid, 5);
  let output = '';
  for (const stream of [child.stdout, child.stderr]) stream?.on('data', (text) => (output += text));
  const status = await new Promise((resolve) => child.on('close', resolve));
  return { status, output };
}
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => process.exit(1));

// npm ends without passing on the signal that it got.
const { ppid } = process;
if (process.env.npm_lifecycle_event) setInterval(() => process.ppid !== ppid && process.exit(1), 500).unref();
