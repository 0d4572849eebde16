/*
 * Lets the teacher pick teaching classes of one course and opens a live class for them. The list
 * comes from the store; the query only refreshes it, and its result arrives through `useSelector`.
 * What is chosen is worked out again on each render from the picked ids and the current list, so
 * count, ticks and request agree.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { colors, sizes } from '#/assets/theme';
import {
  BarButton,
  BottomBar,
  Desc,
  FailedLine,
  Header,
  LoadingView,
  PageContainer,
  SectionCard,
  Title,
  useQuery,
} from '#/components';
import { inOneLine, openingProblem } from '#/domain/classes';
import { toast_info, withSpinner } from '#/feedback/toast';
import { ChoiceRows } from '#/parts/choice/ChoiceRows';
import { beginClass } from '#/parts/course/liveClass';
import { replace } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';

/**
 * Each text also serves as its React key, so no two may be equal.
 */
const NOTES = [
  '注意：',
  '1.进入课堂空间后，可与学生进行互动，也可将课件同步给学生',
  '2.选择班级开启课堂后，不是所选班级的学生将无法进入课堂也无法参与互动',
];

/** Chooses the teaching classes for which a live class opens. */
export default function CourseClassOpenPage({ route }: NativeStackScreenProps<Routes, 'courseClassOpen'>) {
  const { item } = route.params;
  const classes = useSelector(({ home }: RootState) => home.courseClassList);
  /** Undefined until the teacher chooses: then all classes take part, also those that are still loading. */
  const [picked, setPicked] = useState<string[]>();
  // With classes A, B and C, an undefined `picked` gives all three. `['B', 'X']` gives only B,
  // because an unknown id becomes an empty list that `flatMap` drops. An empty array is truthy and
  // therefore means that no class is chosen, not all of them.
  const chosen = picked ? picked.flatMap((id) => classes.find(({ class_id }) => class_id === id) ?? []) : classes;
  const class_ids = chosen.map(({ class_id }) => class_id);
  // Usually loaded by the course's home already, but another teacher may have created one since.
  const { busy, failed, retry } = useQuery((fields) => dispatchAsync(HomeActions.getClassList(fields)), {
    group_id: item.id,
  });
  // The loading and failure views appear only while the store has no classes. If a refresh fails
  // with a list at hand, the list stays usable.
  const isMissing = classes.length === 0;

  // `openingProblem` judges the chosen classes, and its text is shown instead of opening anything.
  // Otherwise `beginClass` receives the course, the ids and `replace` for its navigation.
  const open = () => {
    const problem = openingProblem(chosen);
    if (problem) return toast_info(problem);
    // Of several presses the last one counts: the choice may have changed meanwhile.
    void withSpinner(() => beginClass({ item, class_ids }, replace));
  };

  // `ChoiceRows` is given `class_ids`, so before the first choice every class appears as chosen.
  // From the first `onChoose` on the selection is fixed, and a class that loads later is not added
  // by itself.
  return (
    <PageContainer>
      <Header title="开始上课" />
      <ScrollView contentContainerStyle={styles.page}>
        <SectionCard
          title="选择教学班"
          control={
            <View style={styles.count}>
              <Title title="已选" />
              <Title title={chosen.length} style={styles.number} />
              <Title title="个班级" />
            </View>
          }
        >
          <View style={styles.frame}>
            {isMissing && busy ? (
              <LoadingView />
            ) : isMissing && failed ? (
              <FailedLine onRetry={retry} />
            ) : (
              <ChoiceRows
                hasAll
                items={classes.map(({ class_id, class_name }) => ({ id: class_id, name: inOneLine(class_name) }))}
                chosen={class_ids}
                onChoose={setPicked}
              />
            )}
          </View>
        </SectionCard>
        <View>
          {NOTES.map((note) => (
            <Desc key={note} text={note} style={styles.note} />
          ))}
        </View>
      </ScrollView>
      <BottomBar>
        <BarButton text="开启课堂" onPress={open} />
      </BottomBar>
    </PageContainer>
  );
}

/**
 * `page` spaces the card and the notes with the same distance that it keeps from the edges.
 */
const styles = StyleSheet.create({
  page: { padding: sizes.WarpRowDistance, gap: sizes.WarpRowDistance },
  count: { flexDirection: 'row', gap: 4 },
  number: { fontWeight: 'bold', color: colors.BLUE },
  frame: { borderWidth: 1, borderRadius: sizes.MiddleRadius, borderColor: colors.GRAY },
  note: { color: colors.RED },
});
