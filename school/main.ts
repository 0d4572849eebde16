// The school by itself, without the app: for development, and for phones.
import { freePort, stop } from '../scripts/port';
import { startSchool } from './server';

const port = Number(process.env.PORT || 8080);

freePort(port, 'npm run school')
  .then(() => startSchool({ port, control: process.env.SCHOOL_CONTROL === '1' }))
  .then((school) => console.log(`The school answers at http://localhost:${school.port}`))
  .catch(stop);
