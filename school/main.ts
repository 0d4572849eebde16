// The school by itself, without the app: for development, and for phones.
import { getPort, stop } from '../scripts/command';
import { startSchool } from './server';

getPort('npm run school')
  .then((port) => startSchool({ port, control: process.env.SCHOOL_CONTROL === '1' }))
  .then(({ port }) => {
    // Behind `npm run dev` there is one address to know: the app's.
    if (!process.env.SCHOOL_ORIGIN) console.log(`The school answers at http://localhost:${port}`);
  })
  .catch(stop);
