// Builds the app for the browser and serves it together with a school, on one port.
import { mkdirSync } from 'node:fs';
import { demoAccounts } from '../school/records/accounts';
import { startSchool } from '../school/server';
import { build } from './build';
import { freePort, stop } from './port';

const port = Number(process.env.PORT || 8080);
const folder = process.env.ORVIA_BUILD || 'dist/web';

async function start() {
  await freePort(port);
  mkdirSync(folder, { recursive: true });
  const school = await startSchool({ port, app: folder, control: process.env.SCHOOL_CONTROL === '1' });
  console.log('Building the app…');
  await build('web', folder);
  console.log(`\nOrvia is ready: http://localhost:${school.port}\n\n${demoAccounts()}\n\nStop it with Ctrl+C.`);
}

start().catch(stop);
