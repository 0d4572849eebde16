/*
 * Prepares a run for students or for groups: each tab loads its candidates on start, turns them
 * into one common shape and puts them in the pool. A filled pool makes the tab render `way.Run` in
 * place of its start page, and `leave` empties it again. The tab itself stays mounted throughout,
 * so the state of `usePick`, stars included, survives from one run to the next.
 */
import { useEffect, useLayoutEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { colors, sizes } from '#/assets/theme';
import { CheckCircleItem, ClassButton, Title, useSubmit } from '#/components';
import { getActiveMembers, getSubGroups } from '#/domain/classroomPeople';
import { asCandidate, type Candidate, groupAsCandidate, inRandomOrder, RANDOM_ORDER } from '#/domain/classroomPick';
import type { LiveClass, Subgroup, SubgroupSchema } from '#/domain/records';
import { toast_info } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { type ApiResponse, mapData } from '#/net/response';
import { readState } from '#/session/session';
import type { RootState } from '#/state';
import { ClassNames } from '../ClassNames';
import { SchemaList } from './SchemaList';
import { Stage, StagePicture } from './Stage';
import { usePick } from './usePick';
import type { Way } from './ways';

type TabProps = { way: Way; item: LiveClass; class_ids: string[]; setRunning: (isRunning: boolean) => void };

/** The candidates while picking is under way. An effect calls `setRunning`, so that a tab that was left meanwhile doesn't. */
function usePool({ way, setRunning }: TabProps) {
  const [pool, setPool] = useState<Candidate[]>();
  // An empty array counts as running, too; only undefined means that the start page shows.
  const isRunning = pool !== undefined;
  useLayoutEffect(() => setRunning(isRunning), [isRunning, setRunning]);
  return {
    pool,
    /** In a random order, the `previous` candidates keep their numbers. */
    fill: (all: Candidate[], previous?: Candidate[]) =>
      setPool(way.kind === RANDOM_ORDER ? inRandomOrder(all, previous) : all),
    leave: () => setPool(undefined),
  };
}

/** Picks students of the teaching classes that take part. */
export function StudentTab(props: TabProps) {
  const { way, item, class_ids } = props;
  const [isOnline, setOnline] = useState(false);
  const { pool, fill, leave } = usePool(props);
  const pick = usePick(item, way.kind);
  const { busy, submit } = useSubmit();

  // Loads afresh for each start and each refresh, since who is online changes during a class. A
  // failure passes through `mapData` as it is.
  const load = () =>
    mapData(HomeApi.queryCourseOnlineUsers({ course_id: item.id }), (users) =>
      getActiveMembers(users, [], class_ids, isOnline).map(asCandidate),
    );
  const start = async () => {
    const answer = await load();
    if (!answer?.success) return;
    // The online filter has its own text, so an empty result is then refused. Otherwise a way
    // without `emptyText` starts with an empty pool, which can be filled by a refresh.
    const emptyText = isOnline ? '课堂中没有在线成员' : way.emptyText;
    if (emptyText && !answer.data.length) toast_info(emptyText);
    else fill(answer.data);
  };
  const refresh = async () => {
    const answer = await load();
    // Passing the current pool lets students keep their numbers when others join. With the online
    // filter, a random order is drawn anew.
    if (answer?.success) fill(answer.data, isOnline ? undefined : pool);
    // The pager needs the answer, too, to tell whether the refresh worked.
    return answer;
  };

  if (pool) return <way.Run pick={pick} pool={pool} class_ids={class_ids} refresh={refresh} leave={leave} />;
  return (
    <>
      <ClassNames class_ids={class_ids} />
      <Stage
        hasTabs
        bottom={
          <>
            <CheckCircleItem
              size={24}
              checked={isOnline}
              color={colors.WHITE}
              checkColor={colors.MIDDLEGREEN}
              style={styles.online}
              onPress={setOnline}
            >
              <Title title="仅选在线学生" style={styles.word} />
            </CheckCircleItem>
            <ClassButton text={way.start} busy={busy} onPress={() => submit(start)} />
          </>
        }
      >
        <StagePicture source={way.picture} />
      </Stage>
    </>
  );
}

/** From the store, or from the server if they could not be loaded with the course. */
async function loadGroups(schema?: SubgroupSchema): Promise<ApiResponse<Subgroup[]>> {
  // A course without schemas counts as one without groups: `start` then says so in a toast, and no
  // request is sent.
  if (!schema) return { success: true, data: [] };
  const data = getSubGroups(
    schema,
    readState(({ home }) => home.subgroupList),
  );
  return data ? { success: true, data } : HomeApi.querySubgroupGroup({ subgroup_schemas_id: schema.id });
}

/** Picks groups of one of the course's schemas. */
export function GroupTab(props: TabProps) {
  const { way, item, class_ids } = props;
  const schemas = useSelector(({ home }: RootState) => home.subgroupSchemaList);
  // Undefined if the store has no schemas yet; the effect below then chooses the first one, but
  // leaves a choice that was already made.
  const [schema, setSchema] = useState(schemas[0]);
  // They may still be loading when the tab opens.
  useEffect(() => setSchema((previous) => previous ?? schemas[0]), [schemas]);
  const { pool, fill, leave } = usePool(props);
  const pick = usePick(item, way.kind, schema);
  const { busy, submit } = useSubmit();

  const start = async () => {
    const answer = await loadGroups(schema);
    if (!answer?.success) return;
    const all = answer.data;
    // Drops groups known to be empty, but keeps those without a count: of the counts 0, 3 and
    // undefined, the last two stay.
    const filled = all.filter(({ actual_member_counts }) => actual_member_counts !== 0);
    if (!all.length) toast_info('当前分组方案没有小组');
    else if (!filled.length) toast_info('当前分组方案没有成员');
    else fill(filled.map(groupAsCandidate));
  };

  // No `refresh` here, so a list of groups can't be reloaded during a run.
  if (pool) return <way.Run pick={pick} pool={pool} class_ids={class_ids} leave={leave} />;
  return (
    <>
      <SchemaList
        group_id={item.group_id}
        chosen={schema?.id}
        onChoose={(chosen) => {
          // `pick` outlives a run, so it has to be reset together with the schema whose groups it
          // was used for.
          setSchema(chosen);
          pick.reset();
        }}
      />
      <ClassButton text={way.startGroups ?? way.start} busy={busy} onPress={() => submit(start)} />
    </>
  );
}

const styles = StyleSheet.create({
  online: { alignSelf: 'center', height: sizes.Touch, marginBottom: 12 },
  word: { fontSize: 18, lineHeight: 26, color: colors.WHITE },
});
