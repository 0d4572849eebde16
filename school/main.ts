// The school by itself, without the app: for development, and for phones.
import { startSchool } from './server';

void startSchool({ port: Number(process.env.PORT || 8080), control: process.env.SCHOOL_CONTROL === '1' }).then(
  ({ port }) => console.log(`The school answers at http://localhost:${port}`),
);
