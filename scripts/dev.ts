// The app with hot reload in the browser, and a local school that restarts when its code changes, at one address.
import { demoAccounts } from '../school/records/accounts';
import { freePort, getPort, run, stop } from './command';
import { watchPages } from './portrait';

async function dev() {
  const port = String(await getPort('npm run dev'));
  const schoolPort = String(await freePort());
  // With CI set, the bundler turns hot reload off.
  const { CI, ...inherited } = process.env;
  const env = {
    ...inherited,
    SCHOOL_ORIGIN: `http://localhost:${schoolPort}`,
    BROWSER: 'none',
    EXPO_OFFLINE: '1',
    EXPO_NO_TELEMETRY: '1',
  };
  await watchPages();
  const school = ['node_modules/tsx/dist/cli.mjs', 'watch', 'school/main.ts'];
  run(school, { stdio: 'inherit', env: { ...env, PORT: schoolPort } });
  const app = run(['node_modules/expo/bin/cli', 'start', '--web', '--port', port], { stdio: 'inherit', env });
  console.log(`http://localhost:${port}\n\n${demoAccounts()}\n`);
  app.on('close', (status) => process.exit(status ?? 0));
}

dev().catch(stop);
