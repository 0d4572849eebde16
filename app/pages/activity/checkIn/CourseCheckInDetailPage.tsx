/*
 * Polls the students of one check-in into local state, where the teacher's corrections are merged
 * as well. A row's link runs edit, which asks for the student's present status and opens the
 * dialog; a choice there runs change, which sends it and writes the server's answer into the list.
 * load and change share changeCount, by which load drops responses that a correction has
 * overtaken. The filter works on the loaded students, without a request of its own parameters.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { Desc, Header, LinkTag, PageContainer, PagedList, SelectRow, StateTag, useQuery } from '#/components';
import { getCheckInStatus } from '#/domain/classroom';
import { inShownOrder } from '#/domain/order';
import type { CheckInStudent } from '#/domain/records';
import { toast_fail, toast_loading, toast_success, withSpinner } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import type { Routes } from '#/session/routes';
import { CheckInStatusModal } from './CheckInStatusModal';
import { CheckedInBy, StudentRow } from './StudentRow';
import { STATUSES } from './statuses';

/** No event announces students who check in. */
const POLL_MS = 5000;
/**
 * Serves as the list key and also matches students between the shown list and a new response.
 */
const idOf = ({ user_id }: CheckInStudent) => user_id;
/**
 * Has to be falsy, since the filter below tests `!filter`, and must differ from the numbers in
 * STATUSES, which start at 1.
 */
const ALL = 0;
const FILTERS = [
  { label: '全部', value: ALL },
  ...STATUSES.map(({ status }) => ({ label: getCheckInStatus(status).text, value: status })),
];

/** All students of a check-in. The teacher corrects their status. */
export default function CourseCheckInDetailPage({ route }: NativeStackScreenProps<Routes, 'courseSignDetail'>) {
  // The page that opens this one has merged group_id and course_id into the check-in; `id` is the
  // check-in's own.
  const { id: register_id, group_id, course_id } = route.params.item;
  const place = { group_id, course_id, register_id };
  // Undefined until the first successful response; the title leaves out the counts until then.
  const [students, setStudents] = useState<CheckInStudent[]>();
  // The class ids that came with the last applied response. A student whose class isn't among them
  // gets a note in place of the link for changing the status.
  const [classes, setClasses] = useState<string[]>([]);
  const [filter, setFilter] = useState(ALL);
  // Set while the dialog is open. Its status is separate from the student's row, as it is fetched
  // afresh.
  const [editing, setEditing] = useState<{ student: CheckInStudent; status?: number }>();
  /** Counts the teacher's changes: a response to an earlier request would undo them. */
  const changeCount = useRef(0);
  // Returns the answer even when it isn't applied, so that useQuery gets the outcome of each
  // request.
  const load = async (fields: typeof place) => {
    // Taken before the request starts. If it is 0 here and a correction raises the count to 1
    // meanwhile, the response is dropped; the next poll starts from 1 and is applied.
    const before = changeCount.current;
    const answer = await HomeApi.getRegisterStudent(fields);
    if (answer?.success && before === changeCount.current) {
      // The server moves corrected students to another place.
      setStudents((shown = []) => inShownOrder(answer.data.result, shown, idOf));
      setClasses(answer.data.course_class.map(({ class_id }) => class_id));
    }
    return answer;
  };
  const pager = useQuery(load, place, { pollMs: POLL_MS });
  // With filter 4 and statuses 1, 4 and 4, two of three students remain. A student without a
  // status appears under ALL only.
  const shown = students?.filter(({ register_status }) => !filter || register_status === filter) ?? [];

  const edit = async (student: CheckInStudent) => {
    // The row may be as old as the last poll, so the status to preselect is asked for now.
    const answer = await withSpinner(() =>
      HomeApi.getRegisterStudentStatus({ group_id, register_id, user_id: student.user_id }),
    );
    // Without an answer no dialog opens. A refusal still opens it, with no tile marked as current.
    if (answer) setEditing({ student, status: answer.success ? answer.data?.status : undefined });
  };
  const change = async ({ user_id }: CheckInStudent, status: number) => {
    toast_loading();
    const answer = await HomeApi.registerStatusChange({ ...place, register_user_id: user_id, status });
    // Leaves `editing` set, so the dialog stays open for another try.
    if (!answer?.success || !answer.data) return toast_fail('设置失败');
    toast_success('设置成功');
    // Raised only after success, and with no await before the list is updated, so no poll response
    // can slip in between. A failed change leaves running polls valid.
    changeCount.current++;
    const { status: register_status, register_time } = answer.data;
    // Takes status and time from the answer, not from the pressed tile. The other students keep
    // their objects, and a list that hasn't loaded stays undefined.
    setStudents((previous) =>
      previous?.map((student) =>
        student.user_id === user_id ? { ...student, register_status, register_time } : student,
      ),
    );
    setEditing(undefined);
  };

  return (
    <PageContainer>
      <Header title="本次签到列表" />
      <View style={styles.card}>
        <SelectRow
          title={`签到状态:${students ? `（${shown.length}/${students.length}）` : ''}`}
          name="签到状态"
          data={FILTERS}
          value={filter}
          onValueChange={(value) => {
            // Choosing the same filter again would otherwise trigger a needless reload.
            if (value === filter) return;
            setFilter(value);
            pager.refresh();
          }}
        />
        <PagedList
          pager={pager}
          data={shown}
          filterKey={String(filter)}
          keyExtractor={idOf}
          renderItem={({ item }) => (
            <StudentRow
              student={item}
              mark={<CheckedInBy check_type={item.check_type} />}
              control={
                <View style={styles.right}>
                  <Status status={item.register_status} />
                  {classes.includes(item.class_id ?? '') ? (
                    <LinkTag text="更改签到状态" onPress={() => void edit(item)} />
                  ) : (
                    <Desc text="已离开签到班级" style={styles.gone} />
                  )}
                </View>
              }
            />
          )}
          contentContainerStyle={styles.rows}
        />
      </View>
      {editing && (
        <CheckInStatusModal
          name={editing.student.nickname}
          status={editing.status}
          onChoose={(status) => change(editing.student, status)}
          onClose={() => setEditing(undefined)}
        />
      )}
    </PageContainer>
  );
}

/**
 * A missing status counts as 0, which STATUSES doesn't contain, so no tag is rendered.
 */
function Status({ status = 0 }: { status?: number }) {
  const { text, color } = getCheckInStatus(status);
  return STATUSES.some((entry) => entry.status === status) && <StateTag text={text} color={color} />;
}

const styles = StyleSheet.create({
  card: {
    flex: 1,
    margin: sizes.WarpRowDistance,
    borderRadius: sizes.MiddleRadius,
    backgroundColor: colors.WHITE,
    overflow: 'hidden',
  },
  right: { ...baseStyles.column_vc, alignItems: 'flex-end', gap: 8 },
  gone: { color: colors.PLACEHOLDER },
  rows: { flexGrow: 1 },
});
