/*
 * Lists the automatic functions of a course with a checkbox for each, and saves a switch as soon
 * as it is made. A row takes its state from the pending change first, then from the answer to an
 * earlier save, then from the loaded list. `change` may ask for confirmation, `apply` shows the
 * new value, and `send` stores it and records the answer.
 */
import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { Desc, FailedLine, SectionCard, useQuery } from '#/components';
import { smartApplications } from '#/domain/courseSettings';
import type { Course } from '#/domain/records';
import { cancelButton, confirmButton, showAlertDialog } from '#/feedback/dialog';
import { HomeApi } from '#/net/api';
import { enqueue } from '#/net/queue';
import { CheckRow } from './CheckRow';
import { useOptimisticChanges } from './useOptimisticChanges';

/**
 * Anything other than `ON` shows as unchecked, also a type the response does not list.
 */
const ON = 2;
const OFF = 1;

/** The automatic functions that can be enabled for the course. */
export function ApplicationSection({ course }: { course: Partial<Course> }) {
  const { id: group_id = '' } = course;
  const { data, failed, retry } = useQuery(HomeApi.groupApplication, { group_id });
  const [changed, setChanged] = useState<Record<number, number | undefined>>({});
  // A newer response includes these changes, and those of other teachers.
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs for each new response
  useEffect(() => setChanged({}), [data]);
  const statusOf = (type: number) =>
    changed[type] ?? data?.find(({ application_type }) => application_type === type)?.status;
  const { pending, apply } = useOptimisticChanges<Record<number, boolean>>();

  // If the list says 1 and the user switches on, 2 is sent; an answer with status 2 puts 2 in
  // `changed`, which then hides the old 1. Without success `changed` stays as it was.
  const send = async (application_type: number, status: number) => {
    const answer = await enqueue(`applications of ${group_id}`, () =>
      HomeApi.updateGroupApplication({ group_id, application_type, status }),
    );
    if (answer?.success) setChanged((previous) => ({ ...previous, [application_type]: answer.data?.status ?? status }));
  };
  // The question is asked only when switching on. Nothing is shown as changed or sent until `save`
  // runs.
  const change = (type: number, isOn: boolean, question?: string) => {
    const save = () => void apply({ [type]: isOn }, () => send(type, isOn ? ON : OFF));
    if (isOn && question) showAlertDialog('提示', question, [confirmButton('启用', save), cancelButton()]);
    else save();
  };
  return (
    <SectionCard title="智能应用管理">
      {failed && <FailedLine onRetry={retry} />}
      {smartApplications.map(({ type, name, desc, question }) => (
        <View key={type}>
          <CheckRow
            title={name}
            checked={pending[type] ?? statusOf(type) === ON}
            disabled={!data}
            onPress={(isOn) => change(type, isOn, question)}
          />
          <Desc text={desc} />
        </View>
      ))}
    </SectionCard>
  );
}
