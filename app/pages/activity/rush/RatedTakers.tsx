/*
 * Lists the takers of a finished rush and lets the teacher rate them in the list or on a card.
 * Takers come from two sources, events and the server's list, and are merged on each render with
 * the class names from the store and the ratings accepted since the last load. A rating goes to
 * the server first and shows up here only after it was accepted. Rating events make the query load
 * again, which brings in stars from another device.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { colors, sizes } from '#/assets/theme';
import { ClassButton, getCourseAvatarUrl, PagedList, useBack, useQuery } from '#/components';
import { RatedFor } from '#/domain/classroomPick';
import { newerTakers, ratingIdOf, starOf } from '#/domain/classroomRush';
import { EventCode, type RushTaker } from '#/domain/records';
import { HomeApi } from '#/net/api';
import { GradeCard, RatingNote } from '#/parts/classroom/GradeCard';
import { RushHead, TakerCard, takerLines, takerName } from '#/parts/classroom/Rush';
import type { RootState } from '#/state';
import { CardOverList } from '../CardOverList';

/** The teacher may also rate on another device. */
const RATING_EVENTS = [EventCode.personRated, EventCode.ratingChanged];

type RatedTakersProps = {
  /** an answer rush, by its own id, or one theme of a task rush */
  rush: { group_id: string; course_id: string; rush_theme_id: string; theme_content?: string; places?: number };
  type: typeof RatedFor.rushAnswer | typeof RatedFor.rushTask;
  /** takers known from events, shown while the list loads */
  knownTakers?: RushTaker[];
  /** `onBack` is in progress */
  busy?: boolean;
  onBack: () => void;
};

/** Who took part in a rush that is over; the teacher rates them, in the list or one by one. */
export function RatedTakers({ rush, type, knownTakers = [], busy, onBack }: RatedTakersProps) {
  const { group_id, course_id, rush_theme_id, theme_content, places } = rush;
  const classes = useSelector(({ home }: RootState) => home.courseClassList);
  /** Ratings that the server has accepted since the list was loaded. */
  const [newRatings, setNewRatings] = useState<Record<string, number>>({});
  // Kept apart from `isRating`, so that the person stays marked in the list after the card is
  // closed.
  const [chosen, setChosen] = useState<string>();
  const [isRating, setRating] = useState(false);

  const load = async (fields: { group_id: string; course_id: string; rush_theme_id: string }) => {
    // Each accepted rating creates a new object, so comparing identities shows whether one came in
    // during the request. If none did, the local ratings are dropped and the list counts, perhaps
    // with a correction from another device. If the teacher gave 4 stars meanwhile, they are kept,
    // as the list may still lack them.
    const before = newRatings;
    const answer = await HomeApi.getRushEvaluationList(fields);
    // The response may lack ratings that were given meanwhile.
    if (answer?.success) setNewRatings((now) => (now === before ? {} : now));
    return answer;
  };
  const pager = useQuery(load, { group_id, course_id, rush_theme_id }, { group_id, staleOn: RATING_EVENTS });

  // An accepted rating goes before the star in the list. A class that isn't in the store leaves
  // the taker's own class_name in place.
  const takers = newerTakers(knownTakers, pager.data).map((taker) => ({
    ...taker,
    class_name: classes.find(({ class_id }) => class_id === taker.class_id)?.class_name ?? taker.class_name,
    star: newRatings[taker.user_id] ?? starOf(taker),
  }));
  const rate = async (taker: RushTaker, star: number) => {
    const { user_id: student_id } = taker;
    // A taker without a rating id of their own is rated under the id of the rush or theme.
    const activity_id = ratingIdOf(taker) || rush_theme_id;
    const rated = { group_id, course_id, student_id, student_name: takerName(taker), star, activity_id, type };
    const answer = await HomeApi.courseEvaluate(rated);
    // Building on the current state keeps both ratings when two answers arrive close together. The
    // star in the answer wins over the one that was sent.
    if (answer?.success) setNewRatings((now) => ({ ...now, [student_id]: answer.data?.star ?? star }));
    return Boolean(answer?.success);
  };

  // Looked up again on each render, so the card shows a new star at once, and it disappears if the
  // person is no longer among the takers.
  const person = isRating && takers.find(({ user_id }) => user_id === chosen);
  const closeCard = () => setRating(false);
  // While a card is open, back closes it; otherwise this handler is off and back is left to
  // others.
  useBack(closeCard, Boolean(person));
  const card = person && (
    <>
      <ScrollView contentContainerStyle={styles.person}>
        <GradeCard
          picture={{ uri: getCourseAvatarUrl(person.user_id) }}
          name={takerName(person)}
          lines={takerLines(person)}
          stars={person.star ?? null}
          pickStar={(star) => rate(person, star)}
        />
        <RatingNote star={person.star} />
      </ScrollView>
      <ClassButton text="返回" ghost onPress={closeCard} />
    </>
  );
  return (
    <CardOverList card={card}>
      <PagedList
        data={takers}
        pager={pager}
        color={colors.LimitGRAY}
        keyExtractor={({ user_id }) => user_id}
        ListHeaderComponent={<RushHead theme={theme_content} takers={takers} places={places} />}
        renderItem={({ item, index }) => (
          <TakerCard
            taker={item}
            place={type === RatedFor.rushAnswer ? `No.${index + 1}` : undefined}
            chosen={item.user_id === chosen}
            pickStar={(star) => rate(item, star)}
            onPress={() => {
              // The id is set along with the flag, since the card needs both to find its person.
              setChosen(item.user_id);
              setRating(true);
            }}
          />
        )}
      />
      {!person && <ClassButton text="返回" ghost busy={busy} onPress={onBack} />}
    </CardOverList>
  );
}

const styles = StyleSheet.create({
  person: { flexGrow: 1, gap: 20, padding: sizes.WarpRowDistance },
});
