// Builds the app for the browser and serves it together with a local school, on one port.
import { demoAccounts } from '../school/records/accounts';
import { startSchool } from '../school/server';
import { build } from './build';
import { getPort, stop } from './command';

const folder = process.env.ORVIA_BUILD || 'dist/web';

async function start() {
  const port = await getPort('npm start');
  console.log('Building the app…');
  await build('web', folder);
  await startSchool({ port, app: folder, control: process.env.SCHOOL_CONTROL === '1' });
  console.log(`\nOrvia is ready: http://localhost:${port}\n\n${demoAccounts()}\n\nStop it with Ctrl+C.`);
}

start().catch(stop);
