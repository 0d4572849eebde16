import type { Service } from '../service';
import { courseCountService, courseService } from './courses';
import { signInService, tokenService } from './signIn';
import { staticFiles } from './static';

export const services: Service[] = [staticFiles, signInService, tokenService, courseService, courseCountService];
