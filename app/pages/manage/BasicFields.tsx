/*
 * Shows the basic data of a course as rows and sends each edit separately. The stored course is
 * turned into form values by `formOf`, and pending edits are laid over them, so a row shows the
 * new value while its request runs. Choices, dates and the lock go through `change`, whereas the
 * name has its own path through `useSaveOnBlur`. Both end in `save`. A new public type must first
 * pass `checkPublicType`, and if that returns false nothing is shown or sent.
 */
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import type { CourseChange } from '#/actions/course/courses';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { AppIcon, CustomTextArea, Desc, Rows, SettingItem, Switch, Title, useQuery, useSaveOnBlur } from '#/components';
import { getCourseOriginTypeName, LOCKED, MOOC, PRIVATE, UNLOCKED } from '#/domain/courses';
import { readDate } from '#/domain/dates';
import type { Course } from '#/domain/records';
import { CREATOR } from '#/domain/roles';
import { ensure, limitText } from '#/feedback/checks';
import { toast_info } from '#/feedback/toast';
import { getTermList, queryUserSchoolInfo } from '#/flows/schools';
import { JoinTypeRow, PeriodRows, PlaceRow, PublicTypeRow } from '#/parts/course/FormRows';
import { push } from '#/session/navigation';
import { dispatchAsync, readState } from '#/session/session';
import type { RootState } from '#/state';
import { useOptimisticChanges } from './useOptimisticChanges';

/**
 * Shown as the course type, which cannot be edited here.
 */
const KINDS = {
  ordinary: { name: 'SPOC', desc: '*人数可达到500的在线课堂，支持开启课堂进行互动' },
  mooc: { name: 'MOOC', desc: '*人数可达到500的网络课程，不支持开启课堂进行互动' },
};
const LOCK = `*锁定课程后，不再接受其他人加入课程；
锁定课程后，不再允许成员自行修改姓名；
被锁定的课程无法被删除`;

/**
 * `||` also skips an empty `name`, which `??` would keep. The result is a string even if both are
 * missing.
 */
const nameOf = ({ name, site_name }: Partial<Course>) => name || site_name || '';
/**
 * Translates the names and types of the record into those of the rows. Missing dates stay
 * undefined instead of being parsed, and a course without a `lock` value counts as unlocked.
 */
const formOf = ({ start_time, end_time, ...course }: Partial<Course>) => ({
  schoolId: course.school_id ?? '',
  termCode: course.term_code ?? '',
  startDate: start_time ? readDate(start_time) : undefined,
  endDate: end_time ? readDate(end_time) : undefined,
  joinType: course.join_type,
  publicType: Number(course.public_type),
  isLocked: course.lock === LOCKED,
});

/**
 * Derived from `formOf`, so that pending changes use the same keys as the values they cover.
 */
type Form = ReturnType<typeof formOf>;

/** A course can only become private if its creator is the only member. */
const checkPublicType = (publicType: number) =>
  ensure(
    publicType !== Number(PRIVATE) || readState(({ home }) => home.courseMembers).every(({ role }) => role === CREATOR),
    '本课程已存在创建者之外的成员，无法设置为私有课程',
    toast_info,
  );

/** The schools of the user, and the terms of the chosen one. */
function useSchoolChoices(schoolId: string) {
  const userId = useSelector(({ auth }: RootState) => auth.user.userId);
  // Without a user id the parameters are undefined rather than an object with an empty id. The
  // other results of the query are passed on with the choices and spread into the row.
  const { data: schools = [], ...school } = useQuery(queryUserSchoolInfo, userId ? { userId } : undefined);
  // The chosen school decides the terms. Since `schoolId` comes from the form with its pending
  // changes, picking another school asks for its terms before the save has finished.
  const { data: terms = [], ...term } = useQuery(getTermList, schoolId ? { schoolId } : undefined);
  return {
    school: { ...school, data: schools.map((each) => ({ label: each.schoolName, value: each.schoolId })) },
    term: { ...term, data: terms.map(({ termName, termCode }) => ({ label: termName, value: termCode })) },
  };
}

/**
 * `mayChange` false disables the inputs but leaves them visible; `seesAccess` false removes the
 * rows for school, join type, public type and lock.
 */
type BasicFieldsProps = { course: Partial<Course>; mayChange: boolean; seesAccess: boolean };

/** The name, period and access rules of a course. Each field is saved on its own. */
export function BasicFields({ course, mayChange, seesAccess }: BasicFieldsProps) {
  const { id: group_id = '', key = '' } = course;
  const disabled = !mayChange;
  const { pending, apply } = useOptimisticChanges<Form>();
  const stored = useSelector(({ home }: RootState) => home.course);
  // The store is preferred because it can hold newer data. When it has no course, the copy from
  // the parent keeps the rows filled.
  const current = stored.id ? stored : course;
  // The order matters, as the later spread wins: a stored `isLocked` of true with a pending false
  // shows the switch as off.
  const form = { ...formOf(current), ...pending };
  // The result is not used here; the rows read the course from the store.
  useQuery((course) => dispatchAsync(HomeActions.getCourse(course)), { group_id });
  const { school, term } = useSchoolChoices(form.schoolId);

  // Callers cannot pass `group_id`, which is added here both beside the change and inside it.
  const save = (change: Omit<CourseChange, 'group_id'>) =>
    dispatchAsync(HomeActions.updateGroup({ group_id, updateInfo: { ...change, group_id } }));
  // Takes the value to show and the value to send separately, because they can differ: the lock is
  // shown as true but sent as `LOCKED`, and a start date is shown as a `Date` under `startDate`
  // but sent as an ISO string under `startTime`.
  const change = (shown: Partial<Form>, sent: Parameters<typeof save>[0]) => void apply(shown, () => save(sent));
  // Works for these four fields because the form and the request use the same name and value for
  // them.
  const choose = (field: 'schoolId' | 'termCode' | 'joinType' | 'publicType') => (value: string | number) =>
    change({ [field]: value }, { [field]: value });
  // `onChangeText` is taken out so that the text area can cut the text to 255 characters first.
  // Left in `nameField`, it would replace that handler, since the spread comes last.
  const { onChangeText: editName, ...nameField } = useSaveOnBlur({
    savedText: nameOf(current),
    revertsInvalid: true,
    // A name of spaces alone is refused too, as it is empty after trimming.
    validate: (name) => ensure(name.trim() !== '', '课程名称不能为空', toast_info),
    save: (siteName) => save({ siteName }),
  });
  const lock = (isLocked: boolean) => change({ isLocked }, { lock: isLocked ? LOCKED : UNLOCKED });
  // Everything that is not `MOOC`, including a missing property, is shown as SPOC.
  const kind = course.course_property === MOOC ? KINDS.mooc : KINDS.ordinary;

  return (
    <>
      <Rows>
        <SettingItem title="课程名称" isRequired arrow={false} style={styles.text}>
          <CustomTextArea
            placeholder="请输入课程名称"
            height={64}
            isDisabled={disabled}
            onChangeText={(text) => editName(limitText(text, 255, '课程名称不能超过255字'))}
            {...nameField}
          />
        </SettingItem>
        <SettingItem
          title="课程简介"
          onPress={() => push('courseDescription', { mode: mayChange ? 'edit' : 'preview' })}
        />
        <SettingItem title="封面标题" onPress={() => push('courseCardTheme')} />
      </Rows>
      <Rows>
        <SettingItem title="课程来源" arrow={false} extra={getCourseOriginTypeName(course.origin_type)} />
        {seesAccess && (
          <PlaceRow
            name="开课学校"
            placeholder="请选择"
            {...school}
            value={form.schoolId}
            disabled={disabled}
            onValueChange={choose('schoolId')}
          />
        )}
        <PlaceRow
          name="课程学期"
          placeholder="请选择"
          {...term}
          value={form.termCode}
          disabled={disabled}
          onValueChange={choose('termCode')}
        />
        <PeriodRows
          startDate={form.startDate}
          endDate={form.endDate}
          disabled={disabled}
          onChange={(field, date) =>
            change({ [field]: date }, { [field === 'startDate' ? 'startTime' : 'endTime']: date.toISOString() })
          }
        />
        <SettingItem title="课程类型" arrow={false} extra={kind.name}>
          <Desc text={kind.desc} />
        </SettingItem>
      </Rows>
      <Rows>
        {seesAccess && (
          <>
            <JoinTypeRow value={form.joinType} disabled={disabled} onValueChange={choose('joinType')} />
            <PublicTypeRow
              value={form.publicType}
              disabled={disabled}
              onValueChange={(value) => checkPublicType(value) && choose('publicType')(value)}
            />
            <SettingItem
              title="锁定状态"
              isRequired
              arrow={false}
              extra={<Switch isChecked={form.isLocked} isDisabled={disabled} onValueChange={lock} />}
            >
              <Desc text={LOCK} />
            </SettingItem>
          </>
        )}
        <SettingItem
          title="课程编号"
          onPress={() => push('courseQrcode', { item: readState(({ home }) => home.course) as Course })}
          extra={
            <View style={styles.code}>
              <AppIcon.qrcode size={sizes.BigIcon} color={colors.MIDDLEBLACK} />
              <Title title={key} style={styles.key} />
            </View>
          }
        />
      </Rows>
    </>
  );
}

const styles = StyleSheet.create({
  text: { paddingBottom: sizes.WarpRowDistance },
  code: { ...baseStyles.row_vc, gap: 6, marginRight: 10 },
  key: { color: colors.MIDDLEBLACK },
});
