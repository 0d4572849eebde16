// Builds the app for the browser and serves it together with a school, on one port.
import { mkdirSync } from 'node:fs';
import { demoAccounts } from '../school/records/accounts';
import { startSchool } from '../school/server';
import { build } from './build';

const port = Number(process.env.PORT || 8080);
const folder = process.env.ORVIA_BUILD || 'dist/web';

async function start() {
  mkdirSync(folder, { recursive: true });
  const school = await startSchool({ port, app: folder, control: process.env.SCHOOL_CONTROL === '1' });
  console.log('Building the app…');
  await build('web', folder);
  console.log(`\nOrvia is ready: http://localhost:${school.port}\n\n${demoAccounts()}\n\nStop it with Ctrl+C.`);
}

start().catch((error) => {
  const taken = error.code === 'EADDRINUSE';
  console.error(taken ? `Port ${port} is in use. Choose another one: PORT=${port + 1} npm start` : error.message);
  process.exit(1);
});
