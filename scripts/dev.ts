// The app with hot reload in the browser, and a school that starts again when its code changes: one address for both.
import { demoAccounts } from '../school/records/accounts';
import { askedPort, freePort, run, stop } from './command';
import { watchPages } from './portrait';

async function dev() {
  const port = String(await askedPort('npm run dev'));
  const schoolPort = String(await freePort());
  // With CI set, the bundler does without hot reload.
  const { CI, ...given } = process.env;
  const env = {
    ...given,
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
