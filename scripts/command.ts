// Shared by the commands of package.json: finding a free port, and ending all child processes.
import { type SpawnOptions, spawn } from 'node:child_process';
import { type AddressInfo, createServer } from 'node:net';
import { setPriority } from 'node:os';

/** The port if nobody uses it; any free one for 0. */
export const freePort = (preferred = 0) =>
  new Promise<number>((resolve, reject) => {
    const probe = createServer().on('error', reject);
    probe.listen(preferred, () => {
      const { port } = probe.address() as AddressInfo;
      probe.close(() => resolve(port));
    });
  });

/** The port that PORT names, or 8080. */
export async function getPort(command: string) {
  const port = process.env.PORT || '8080';
  return freePort(Number(port)).catch(async ({ code }) => {
    const reason =
      code === 'ERR_SOCKET_BAD_PORT' ? `${port} is no port, which is a number up to 65535` : `Port ${port} is not free`;
    throw new Error(`${reason}. Choose another one: PORT=${await freePort()} ${command}`);
  });
}

/** For a command that has failed: prints the message without a stack, and exits with an error code. */
export function stop(error: Error) {
  console.error(error.message);
  process.exit(1);
}

/** Starts another Node process, which ends with this one at the latest. */
export function run(args: string[], options: SpawnOptions) {
  const child = spawn(process.execPath, args, options);
  const end = () => child.kill();
  process.once('exit', end);
  return child.once('close', () => process.off('exit', end));
}
type Work = SpawnOptions & {
  /** runs with a lower CPU priority */
  isLowPriority?: boolean;
};

/** Runs it to its end and returns its exit code and output. */
export async function outcome(args: string[], { isLowPriority = false, ...options }: Work = {}) {
  const child = run(args, { ...options, stdio: ['ignore', 'pipe', 'pipe'] });
  // A third of the usual CPU share: with less, tests would time out.
  if (isLowPriority && child.pid) setPriority(child.pid, 5);
  let output = '';
  for (const stream of [child.stdout, child.stderr]) stream?.on('data', (text) => (output += text));
  const status = await new Promise((resolve) => child.on('close', resolve));
  return { status, output };
}
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => process.exit(1));

// npm exits without forwarding its signal: so this process ends once its parent has gone.
const { ppid } = process;
if (process.env.npm_lifecycle_event) setInterval(() => process.ppid !== ppid && process.exit(1), 500).unref();
