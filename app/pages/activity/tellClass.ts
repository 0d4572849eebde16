import { tellUnreachable } from '#/feedback/toast';
import { inTurn } from '#/flows/inTurn';
import { type Answer, isClearlyRefused } from '#/net/answer';
import { HomeApi } from '#/net/api';
import { soonerIfBack } from '#/net/line';
import { quietly, showRefusal } from '#/net/request';
import { aWhile } from '#/platform/wait';
import { session } from '#/session/session';

/**
 * What a class is told goes out one after the other: the last rating has to hold, and none may come late and cover what
 * the class has gone on to.
 */
export const tellClass = <Answer>(course_id: string, tell: () => Promise<Answer>) => inTurn(`class ${course_id}`, tell);

/**
 * The same for what must not stay unsaid: it is sent until an answer comes, which changes nothing where the class knows it
 * already, or until something newer has taken its place. Others are told their things meanwhile.
 */
async function surelyTellClass<Data>(course_id: string, isNewest: () => boolean, tell: () => Promise<Answer<Data>>) {
  const isWanted = () => isNewest() && session.isLogin;
  for (let failures = 0; isWanted(); ) {
    const answer = await tellClass(course_id, async () => (isWanted() ? quietly(tell) : undefined));
    if (answer?.success) return answer;
    if (isClearlyRefused(answer)) {
      showRefusal(answer.code, answer.message);
      return answer;
    }
    failures++;
    if (failures === 2) tellUnreachable();
    // The first time only the answer was lost, perhaps.
    if (failures > 1) await new Promise<void>((resolve) => void soonerIfBack(aWhile(failures - 1), resolve));
  }
}

/** of each person whom the user rates, the last stars */
const ratings = new Map<string, object>();
/** Gives stars. Newer ones for `whom` take their place. */
export function rateInClass<Data>(course_id: string, whom: string, rate: () => Promise<Answer<Data>>) {
  const mine = {};
  ratings.set(whom, mine);
  return surelyTellClass(course_id, () => ratings.get(whom) === mine, rate);
}

/** Counts how often somebody was picked or put away: a late request may not put away who came after. */
let picks = 0;
/** Shows the class whom the teacher has picked. */
export const showPick = <Data>(course_id: string, pick: () => Promise<Answer<Data>>) =>
  tellClass(course_id, async () => {
    const answer = await pick();
    if (answer?.success) picks++;
    return answer;
  });
/** Takes that from the class. A lost request would leave it on every phone. */
export function hidePick(place: { group_id: string; course_id: string }) {
  const mine = ++picks;
  return surelyTellClass(
    place.course_id,
    () => mine === picks,
    () => HomeApi.closePickStudent(place),
  );
}
