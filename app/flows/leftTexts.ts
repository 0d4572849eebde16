// Tells of what the school refuses.
import './refusals';
import { theDesk } from './saving';

/** Opening the desk sends what is still on it. Hardly any start needs that: browsers load this file only then. */
export const sendLeftTexts = () => void theDesk();
