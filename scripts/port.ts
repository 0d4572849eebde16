import { createServer } from 'node:net';

/** The port if it is free, or any free one for 0. Fails with a sentence that says what to do. */
export const freePort = (wanted = 0, command = 'npm start') =>
  new Promise<number>((resolve, reject) => {
    const probe = createServer();
    probe.on('error', () =>
      reject(new Error(`Port ${wanted} is in use. Choose another one: PORT=${wanted + 1} ${command}`)),
    );
    probe.listen(wanted, () => {
      const { port } = probe.address() as { port: number };
      probe.close(() => resolve(port));
    });
  });

/** For the end of a command: one sentence instead of a stack, and an exit code that tells. */
export function stop(error: Error) {
  console.error(error.message);
  process.exit(1);
}
