// The app with hot reload in the browser, and a school that starts again when its code changes: one address for both.
import { spawn } from 'node:child_process';
import { demoAccounts } from '../school/records/accounts';
import { freePort, stop } from './port';

const port = Number(process.env.PORT || 8080);

async function dev() {
  await freePort(port, 'npm run dev');
  const schoolPort = String(await freePort());
  const school = spawn(process.execPath, ['node_modules/tsx/dist/cli.mjs', 'watch', 'school/main.ts'], {
    stdio: 'inherit',
    env: { ...process.env, PORT: schoolPort, SCHOOL_CONTROL: '1' },
  });
  console.log(`http://localhost:${port}\n\n${demoAccounts()}\n`);
  // With CI set, the bundler does without hot reload.
  const { CI, ...env } = process.env;
  const app = spawn(process.execPath, ['node_modules/expo/bin/cli', 'start', '--web', '--port', String(port)], {
    stdio: 'inherit',
    env: { ...env, SCHOOL_ORIGIN: `http://localhost:${schoolPort}`, BROWSER: 'none' },
  });
  app.on('close', (status) => {
    school.kill();
    process.exit(status ?? 0);
  });
}

dev().catch(stop);
