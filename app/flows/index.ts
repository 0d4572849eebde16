import { keyFlows } from './auth/keys';
import { signInFlows } from './auth/signIn';
import { courseListFlows } from './home/courseLists';

/** Everything that waits for actions, from the start of the app to its end. */
export const flows = () => [...signInFlows(), ...keyFlows(), ...courseListFlows()];
